/*
 * Puts a yes-or-no question over the running scene and hands the answer to its callback on a new
 * thread. `ask` first closes a question that still waits with "no", then adds the new dialog. A
 * button or the scene's end leads to `send`, which passes on the first answer and drops later
 * ones. `open` points weakly at the waiting dialog, and `answers` counts callbacks that have not
 * yet returned.
 */
#include "platform/ChannelDialog.h"

#include <atomic>
#include <climits>
#include <thread>
#include <utility>

#include "engine/draw/Shapes.h"
#include "engine/stage/Director.h"
#include "engine/text/Label.h"
#include "engine/ui/Menu.h"

static constexpr const char* Font = "fz.ttf";
/// Before anything that the game itself registers.
static constexpr int TouchPriority = INT_MIN / 2;

static Weak<ChannelDialog> open;
static std::atomic<int> answers = 0;

static void tell(ChannelDialog::Answered answered, bool yes) {
    // Counted before the thread starts, so that no answer is under way uncounted; it drops only
    // after the callback has returned.
    ++answers;
    std::thread([answered = std::move(answered), yes] {
        answered(yes);
        --answers;
    }).detach();
}

/// Needs no picture file, so that the dialog works whatever pictures the game has.
static Sprite* makePlate(int width, int height, Color color) {
    const uint8_t pixel[] = {color.r, color.g, color.b, 255};
    // Four bytes a pixel, red first: a plate of 180 by 60 takes 43200, and `i % 4` picks the
    // channel.
    std::vector<uint8_t> pixels(width * height * 4);
    for (size_t i = 0; i < pixels.size(); ++i) pixels[i] = pixel[i % 4];
    return Sprite::create(Texture::fromPixels(width, height, std::move(pixels)));
}

static MenuItem* makeButton(const std::string& caption, Point position, Object* target, Method<Node*> method) {
    MenuItem* button = MenuItem::create(makePlate(180, 60, {70, 110, 160}), makePlate(180, 60, {50, 80, 120}), nullptr,
                                        target, method);
    Label* label = Label::create(caption, Font, 24);
    label->setPosition(90, 30);
    button->addChild(label, 1);
    button->setPosition(position);
    return button;
}

void ChannelDialog::ask(const std::string& question, const std::string& yes, const std::string& no, Answered answered) {
    // Has to come first: `send` clears `open`, which would wipe out the new dialog if it were
    // already entered there.
    if (open) open->answer(false);
    Scene* scene = Director::get().getRunningScene();
    if (!scene) {
        // Without a scene there is nothing to show the question on, yet the caller still gets its
        // one answer.
        tell(std::move(answered), false);
        return;
    }
    auto* dialog = new ChannelDialog(question, yes, no, std::move(answered));
    dialog->autorelease();
    open = dialog;
    scene->addChild(dialog, INT_MAX);
}

ChannelDialog* ChannelDialog::getOpen() {
    return open;
}

int ChannelDialog::getAnswerCount() {
    return answers;
}

ChannelDialog::ChannelDialog(const std::string& question, const std::string& yes, const std::string& no,
                             Answered answered)
    : question(question), answered(std::move(answered)) {
    coversStage = true;
    const Size design = Director::get().getDesignSize();
    const Point centre(design.width / 2, design.height / 2);
    addChild(ColorLayer::create(Color::Black, 160, design));

    Sprite* plate = makePlate(560, 260, {40, 44, 52});
    plate->setPosition(centre);
    addChild(plate);
    Label* label = Label::create(question, Font, 30);
    label->setPosition(centre + Point(0, 50));
    addChild(label);

    Menu* menu = Menu::create({makeButton(yes, {-120, -60}, this, &ChannelDialog::pressYes),
                               makeButton(no, {120, -60}, this, &ChannelDialog::pressNo)});
    // One step ahead of the dialog, which takes every touch and would otherwise keep them from its
    // own buttons.
    menu->setTouchPriority(TouchPriority - 1);
    addChild(menu);
}

void ChannelDialog::answer(bool yes) {
    // Goes before the removal, since onExit sends "no" when no answer has gone out yet.
    send(yes);
    removeFromParent();
}

void ChannelDialog::onEnter() {
    Layer::onEnter();
    registerTouch(TouchPriority, true);
}

void ChannelDialog::onExit() {
    send(false);
    unregisterTouch();
    Layer::onExit();
}

void ChannelDialog::send(bool yes) {
    if (!answered) return;
    open = nullptr;
    // The exchange empties `answered`, which is what makes a second call return at the top.
    tell(std::exchange(answered, nullptr), yes);
}
