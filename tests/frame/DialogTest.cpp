/*
 * Opens the dialogs, presses their buttons and checks what reaches the opener. Each callback
 * appends a word to one string, so a missing, doubled or misplaced answer shows up in a plain
 * comparison. The boxes report in different ways: some through a delegate that has to be set
 * before they open, others through a callback given to them. The balances in baseInfo decide
 * whether a price can be paid, so they are set before the box is created.
 */
#include "engine/text/Keyboard.h"
#include "frame/dialogs/CustomBox.h"
#include "frame/dialogs/CustomConfirmBoxMoney.h"
#include "frame/dialogs/CustomInputBox.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "shop/RechargeValue.h"
#include "support/GameStage.h"

class DialogTest : public GameStage {
protected:
    struct Opener : Node, MsgBaseScene, Listener<std::string> {
        void callMeBack() override { answers += "ok "; }
        void callMeBack2() override { answers += "closed "; }
        void callMeBack(std::string text) override { answers += "'" + text + "' "; }
        void chosen(int count) { answers += std::to_string(count) + " "; }
        void paid(CustomConfirmBoxMoney*) { answers += "paid "; }
        std::string answers;
    };

    template <class Box>
    Box* ask(Box* box) {
        box->m_delegate = opener.get();
        return open(box);
    }
    CustomConfirmBoxMoney* askToPay(int price, Currency currency) {
        auto* box = new CustomConfirmBoxMoney("Fight again?", "This costs", price, currency, -173);
        box->setPosition(568, 320);
        scene->addChild(box, 1);
        // Also of a box that has refused already.
        box->setConsumeCallback(opener, &Opener::paid);
        // Gives the box time to open before anything is tapped.
        stage::stepSeconds(0.5f);
        return box;
    }
    /// An impatient player.
    void tapTwice(const std::string& path) {
        // The place is looked up once, since the picture may be gone by the second tap.
        Point at = stage::centerOf(stage::findPicture(path));
        stage::tap(at);
        stage::stepFrames();
        stage::tap(at);
        stage::stepSeconds(0.5f);
        // The box has to be gone, whichever button closed it.
        EXPECT_TRUE(scene->getChildren().empty());
    }

    Ref<Opener> opener = make<Opener>();
};

TEST_F(DialogTest, AnswersOnce) {
    const struct {
        std::function<void()> show;
        const char *button, *answer;
    } cases[] = {
        {[&] { ask(new CustomMessageBox("Hello")); }, "common/close.png", "ok "},
        {[&] { ask(new CustomConfirmBox("Really?")); }, "draw/drawbtn.png", "ok "},
        {[&] { ask(new CustomConfirmBox("Really?")); }, "common/close.png", "closed "},
        {[&] { ask(new CustomInputBox("Code", "", true)); }, "draw/drawbtn.png", "'' "},
        {[&] { ask(new CustomInputBox("Code", "", true)); }, "common/close.png", ""},
        {[&] { askToPay(1, Currency::Money); }, "common/sure.png", "paid "},
        {[&] { askToPay(1, Currency::Money); }, "common/close.png", ""},
    };
    // Exactly the price that the paying cases ask for.
    baseInfo.gameUserInfo["game_money"] = "1";
    for (const auto& [show, button, answer] : cases) {
        opener->answers.clear();
        show();
        tapTwice(button);
        EXPECT_EQ(opener->answers, answer) << button;
    }

    ask(new CustomConfirmBox("Really?"));
    // The fixture lets go of the opener while the box is still open; the tap must close the box
    // all the same.
    opener = nullptr;
    tapTwice("draw/drawbtn.png");
}

TEST_F(DialogTest, InputIsAskedForAgain) {
    // The last argument decides about empty input: with false, confirming an empty field brings up
    // a notice and no answer, whereas the cases above pass true and get ''.
    CustomInputBox* box = ask(new CustomInputBox("Code", "From the news", false));
    // The box stays open after an answer, so the same text can be confirmed twice below.
    box->m_closeOnConfirm = false;
    tapPicture("draw/drawbtn.png");
    EXPECT_EQ(opener->answers, "");
    stage::stepSeconds(0.5f);
    // The notice's own button lies before the box's.
    stage::tap(Point(568 + 236, 320 + 132));
    stage::stepSeconds(0.5f);

    stage::tap({568, 350});
    keyboard::type("英雄 7");
    tapPicture("draw/drawbtn.png");
    tapPicture("draw/drawbtn.png");
    EXPECT_EQ(opener->answers, "'英雄 7' '英雄 7' ");
    EXPECT_FALSE(box->closed);
}

TEST_F(DialogTest, PaysOnlyWithWhatIsThere) {
    // One short of the price; closing this box must not report a payment, which the single "paid "
    // further down confirms.
    baseInfo.gameUserInfo["game_gold"] = "99";
    askToPay(100, Currency::Gold);
    EXPECT_FALSE(stage::findPicture("common/messagebox.png"));
    tapTwice("common/close.png");

    baseInfo.gameUserInfo["game_gold"] = "100";
    askToPay(100, Currency::Gold);
    tapTwice("common/sure.png");
    EXPECT_EQ(opener->answers, "paid ");

    baseInfo.gameUserInfo["game_money"] = "19";
    askToPay(20, Currency::Money);
    // With 19 of 20, the button that pays is replaced by one that leads to recharging, and the
    // opener hears nothing.
    EXPECT_FALSE(stage::findPicture("common/sure.png"));
    tapPicture("common/recharge.png");
    EXPECT_TRUE(stage::find<RechargeValue>());
    EXPECT_EQ(opener->answers, "paid ");
}

// The count stays between 0 and the smaller of the maximum and what the budget buys. For 30 each
// out of 100 that is 3, so a third plus from 1 is refused with a notice, while max stops at 3
// silently. At a price of 0 only the maximum counts, hence 7.
TEST_F(DialogTest, QuantityKeepsToTheBudget) {
    const struct {
        int max, price, budget, initial;
        /// + plus, - minus, M max
        const char* presses;
        int count;
        // Whether the notice about the budget appears. At the maximum it depends on what is left:
        // 3 by 30 leaves 10 of 100 and brings none, 2 by 50 leaves nothing and brings it.
        bool shortfall;
    } cases[] = {
        {10, 30, 100, 1, "++", 3, false}, {10, 30, 100, 1, "+++", 3, true}, {10, 30, 100, 1, "M", 3, false},
        {10, 30, 100, 1, "--", 0, false}, {10, 50, 50, 1, "M", 1, false},   {10, 50, 50, 1, "+", 1, true},
        {3, 30, 100, 3, "+", 3, false},   {2, 50, 100, 2, "+", 2, true},    {5, 30, 250, 1, "M", 5, false},
        {20, 30, 250, 1, "M", 8, false},  {7, 0, 250, 1, "M", 7, false},
    };
    for (const auto& [max, price, budget, initial, presses, count, shortfall] : cases) {
        opener->answers.clear();
        auto* box = new CustomBox(max, price, budget, initial, Currency::Gold, -150);
        box->setCallBack(opener, &Opener::chosen);
        open(box);
        for (char press : std::string(presses))
            tapPicture(press == '+' ? "store/plus.png" : press == '-' ? "store/minus.png" : "store/max.png");
        EXPECT_EQ(stage::findPicture("anounce/background.png") != nullptr, shortfall) << presses;
        // Gives a notice time to go before the box is confirmed, as tapTwice expects an empty
        // scene.
        stage::stepSeconds(2);
        tapTwice("button/btn.png");
        EXPECT_EQ(opener->answers, std::to_string(count) + " ") << budget << " by " << price << presses;
    }
}
