// The chat with its four tabs, and the mailbox: lists, reading, writing, deleting.

#include "engine/text/Keyboard.h"
#include "engine/ui/Menu.h"
#include "home/MainLayer.h"
#include "tour/Tour.h"

namespace {

// Drives the chat and then the mailbox the way a player would, by taps, typed text and pauses,
// with a named stop at each state worth a look. Typing goes to whichever field was tapped last, so
// place and text travel together. The steps lean on one another: the mailbox is opened from the
// town once the chat is closed, and the letters deleted last are the ones read earlier.
void type(Tour& tour, Point place, const std::string& text) {
    tour.game.tap(place);
    keyboard::type(text);
}

void showChat(Tour& tour) {
    tour.game.tap(stage::findTag(MainLayer::ChatButton));
    tour.game.wait(0.5f);
    tour.stop("chat-world");
    type(tour, {291, 113}, "Good evening, everybody");
    tour.stop("chat-typing");
    tour.game.tapText("Send");
    tour.game.wait(0.6f);
    tour.game.tapText("Guild");
    tour.stop("chat-guild");
    tour.game.tapText("News");
    tour.stop("chat-news");
    tour.game.tapText("Private");
    // The private tab has two fields at one height, the name at x 128 and the line at x 453, so
    // both are filled before sending.
    type(tour, {128, 113}, "Edda");
    type(tour, {453, 113}, "Not yet. Was it long?");
    tour.game.wait(0.6f);
    tour.game.tapText("Send");
    tour.game.wait(11);
    tour.stop("chat-private");
    tour.game.tapPicture("common/close.png");
}

void showMail(Tour& tour) {
    constexpr Point BackButton{1088, 592};
    // Look and delete share y 484 because they belong to the same row, the first of the inbox.
    constexpr Point FirstLook{704, 484};
    constexpr Point FirstDelete{864, 484};
    // Activating the item needs no touch, so it works wherever the town is scrolled. The cast
    // checks nothing: the tag must belong to a MenuItem that is on stage.
    static_cast<MenuItem*>(stage::findTag(MainLayer::PostOffice))->activate();
    tour.game.wait(0.5f);
    tour.stop("mail-inbox");
    tour.game.tap(FirstLook);
    tour.stop("mail-read");
    tour.game.tapText("Reply");
    tour.game.wait(0.5f);
    type(tour, {230, 411}, "Re: The harbour");
    type(tour, {230, 340},
         "Dear Edda,\nI will be there. My squires are slow risers, but the knights have promised to "
         "wake them with a horn.\n明天见!");
    tour.stop("mail-answer");
    tour.game.tapText("Send");
    tour.game.wait(0.5f);
    tour.stop("mail-sent");
    tour.game.tapText("Write");
    tour.stop("mail-write");
    // Nothing was typed into this second letter, so sending it is meant to fail, and the error is
    // announced before the stop.
    tour.game.tapText("Send");
    tour.game.wait(1);
    tour.expectError();
    tour.stop("mail-nobody-to-read-it");
    // Comes to (804, 452), written as an offset from the middle of the 1136 by 640 screen.
    tour.game.tap(Point(568 + 236, 320 + 132));
    tour.game.wait(0.5f);
    tour.game.tap(BackButton);
    tour.game.tapText("Inbox");
    tour.game.wait(0.5f);
    tour.game.tap(FirstDelete);
    tour.game.wait(0.5f);
    tour.stop("mail-deleted");
    tour.game.tapText("Clear all");
    tour.game.wait(0.6f);
    tour.stop("mail-delete-all");
    tour.game.tapText("OK");
    tour.game.wait(0.6f);
    tour.stop("mail-empty");
    tour.game.tap(BackButton);
}

}  // namespace

void tourChatMail(Tour& tour) {
    tour.game.wait(2);
    showChat(tour);
    showMail(tour);
}
