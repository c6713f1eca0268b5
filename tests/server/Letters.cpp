/*
 * Answers what the game asks about chat and mail, from three things in the world: the lines not
 * heard yet, the letters in the inbox and the count of free lines. Writing prepares an answer for
 * later: `say` leaves one in the chat for a private line, `post` puts one into the inbox. `listen`
 * then hands the chat lines over and forgets them, while letters stay until they are burnt or the
 * inbox is cleared. The two functions at the end build lists of sample lines and letters.
 */
#include <algorithm>

#include "server/GameServer.h"

// Chat and mail. Whoever the player writes to answers.

namespace {

// Counts on from 2: Everybody is 3, Guild 4 and Private 5.
enum ChatType { Notice = 2, Everybody, Guild, Private };
enum ErrorCode { EmptyInbox = 105, MailIsGone = 1205 };

// Takes over the whole line, its type included, and swaps the names; the callers replace the text.
protocol::Msg answerTo(const protocol::Msg& line) {
    protocol::Msg answer = line;
    answer.set_sendname(line.receivename());
    answer.set_receivename(line.sendname());
    return answer;
}

void say(World& world, const Request& request, Response& reply) {
    const protocol::Msg& line = request.msg();
    *reply.add_usedmsg() = line;
    // Lines to everybody use up the free ones; the state of the reply tells what is left.
    if (line.msgtype() == Everybody) --world.freeLines;
    if (line.msgtype() == Private) {
        // Goes into the chat and not into this reply, so the game reads it at its next 1209.
        world.chat.push_back(answerTo(line));
        world.chat.back().set_content("I will think about it.");
    }
    reply.set_state(world.freeLines);
}

void listen(World& world, const Request&, Response& reply) {
    for (const protocol::Msg& line : world.chat) *reply.add_usedmsg() = line;
    // A second request brings just what has come in since.
    world.chat.clear();
    reply.set_state(world.freeLines);
}

void post(World& world, const Request& request, Response&) {
    protocol::Msg answer = answerTo(request.msg());
    int last = 0;
    // One above the highest number is next: 1 to 6 give 7, an empty inbox gives 1. Ids must begin
    // with a number, or `std::stoi` throws.
    for (const protocol::Msg& mail : world.inbox) last = std::max(last, std::stoi(mail.msgid()));
    answer.set_msgid(std::to_string(last + 1));
    answer.set_title("Re: " + request.msg().title());
    answer.set_content("Thank you for your letter! You wrote:\r\n" + request.msg().content());
    // The newest lies on top.
    world.inbox.insert(world.inbox.begin(), answer);
}

void openInbox(World& world, const Request&, Response& reply) {
    // An empty inbox is refused, while `listen` answers an empty chat without a refusal.
    if (world.inbox.empty()) return refuse(reply, EmptyInbox);
    for (const protocol::Msg& mail : world.inbox) *reply.add_usedmsg() = mail;
}

void burn(World& world, const Request& request, Response& reply) {
    const auto isMeant = [&](const protocol::Msg& mail) { return mail.msgid() == request.msg().msgid(); };
    // `erase_if` tells how many letters went; 0 means that the letter was burnt before or is
    // unknown.
    if (std::erase_if(world.inbox, isMeant) == 0) refuse(reply, MailIsGone);
}

const Command commands[] = {
    {9, 1208, say},
    {9, 1209, listen},
    {12, 1202, post},
    {12, 1204, openInbox},
    {12, 1205, burn},
    {12, 1206, [](World& world, const Request&, Response&) { world.inbox.clear(); }},
    {12, 1207,
     [](World& world, const Request&, Response& reply) { reply.mutable_msg()->set_value(int(world.inbox.size())); }},
};

}  // namespace

std::vector<protocol::Msg> World::makeChat() {
    const struct {
        int type;
        const char *name, *text;
    } lines[] = {
        {Notice, "",
         "The servers rest on Tuesday from six to seven in the morning. Please bring your heroes home in time."},
        {Everybody, "Rowan", "Anyone for the tower?"},
        {Everybody, "林间风", "新手求带,谢谢大家!"},
        {Everybody, "Edda", "Which floor?"},
        {Everybody, "Rowan", "The third. It won't fall"},
        {Everybody, "林间风", "世界首领什么时候出现?我们公会想一起去打。"},
        {Everybody, "Bran", "At nine, as always"},
        {Everybody, "Sunniva", "Elf fruit for gold!"},
        {Everybody, "Old_Tormund", "We had no elves once"},
        {Everybody, "Edda", "Here we go again"},
        {Everybody, "Bernard_1234", "My first S card!"},
        {Everybody, "Sunniva", "Congratulations!"},
        {Everybody, "Rowan", "Show us"},
        {Guild, "Edda", "The harbour is ours"},
        {Guild, "Bran", "Well fought, all of you"},
        {Guild, "石头", "晚上九点公会战,大家不要迟到,记得换卡组。"},
        {Private, "Edda", "Did you get my letter?"},
    };
    std::vector<protocol::Msg> chat;
    for (const auto& [type, name, text] : lines) {
        protocol::Msg& line = chat.emplace_back();
        line.set_msgtype(type);
        line.set_sendname(name);
        line.set_content(text);
    }
    return chat;
}

std::vector<protocol::Msg> World::makeInbox() {
    const struct {
        const char *name, *title, *text;
    } mails[] = {
        {"Edda", "The harbour at dawn",
         "Dear friend,\r\n\r\nthe guild meets at the harbour before the sun is up. Bring your fastest heroes, and "
         "leave "
         "the big ones at home: the boats are small.\r\n\r\nYours, Edda"},
        {"林间风", "谢谢你的帮助", "昨天的恶魔塔多亏了你。下次换我来帮忙!"},
        {"Bernard_1234", "The S card you would never trade", "Would you?"},
        {"Rowan", "Arena", "You took my place. I will be back."},
        {"Sunniva", "Fruit", "I have forty pieces of elf fruit left over."},
        {"Bran", "Tomorrow", "Call me."},
    };
    std::vector<protocol::Msg> inbox;
    for (const auto& [name, title, text] : mails) {
        protocol::Msg& mail = inbox.emplace_back();
        // The new letter is counted already, so the ids run from "1" to "6".
        mail.set_msgid(std::to_string(inbox.size()));
        mail.set_sendname(name);
        mail.set_receivename("Velma");
        mail.set_title(title);
        mail.set_content(text);
    }
    return inbox;
}
