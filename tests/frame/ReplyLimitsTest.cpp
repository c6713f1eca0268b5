/*
 * Checks that numbers in a server's reply are brought within bounds before the game sees them, and
 * that a reasonable reply passes unchanged. Both tests plant a reply on the test server, send a
 * request through the game's own network code and compare what arrives. The fields sit at several
 * depths and include numbers written as text.
 */
#include "frame/network/ReplyLimits.h"

#include <climits>

#include "support/ServerTest.h"

class ReplyLimitsThreads : public ServerTest {
protected:
    // MergeFrom adds to what the server has already put into the reply, so its own fields arrive
    // too. The message is captured by copy, as the handler outlives this call.
    Response receive(const Response& sent) {
        server.answer(9, 922, [sent](World&, const Request&, Response& reply) { reply.MergeFrom(sent); });
        return sendRequest(makeRequest(9, 922), false);
    }
};

TEST_F(ReplyLimitsThreads, NonsenseIsBoundedAtAnyDepth) {
    Response sent;
    sent.add_usedusercard()->set_star(INT_MAX);
    sent.add_usedusercard()->set_star(-1);
    sent.mutable_usedusercard(0)->set_atk(INT_MIN);
    sent.mutable_usedusercard(0)->set_level(INT_MAX);
    sent.mutable_usedusercard(0)->set_cardid("2147483647");
    // As an int this is -842150451, which must come out as 0, whereas atk may go down to
    // -limits::Strength.
    sent.mutable_usedusercard(1)->set_exp(static_cast<int>(0xCDCDCDCD));
    sent.add_useduserstorylevel()->set_levelstar(200000);
    sent.mutable_gameusernum()->add_listgameusernum()->set_fightingpower(INT_MAX);
    sent.mutable_battle()->add_hero1skilltargetposition(INT_MAX);
    // Thirty digits fit no integer type, yet the text must end at the same bound as the card id
    // above.
    sent.mutable_zone()->set_endtime(std::string(30, '9'));
    sent.set_knighttime(INT64_MAX);

    const Response reply = receive(sent);
    ASSERT_EQ(getResultCode(reply), 0);
    EXPECT_EQ(reply.usedusercard(0).star(), 5);
    EXPECT_EQ(reply.usedusercard(1).star(), 0);
    EXPECT_EQ(reply.usedusercard(0).atk(), -limits::Strength);
    EXPECT_EQ(reply.usedusercard(0).level(), limits::Count);
    EXPECT_EQ(reply.usedusercard(0).cardid(), "100000000");
    EXPECT_EQ(reply.usedusercard(1).exp(), 0);
    EXPECT_EQ(reply.useduserstorylevel(0).levelstar(), 3);
    EXPECT_EQ(reply.gameusernum().listgameusernum(0).fightingpower(), limits::Amount);
    EXPECT_EQ(reply.battle().hero1skilltargetposition(0), limits::Count);
    EXPECT_EQ(reply.zone().endtime(), "100000000");
    // The field counts thousandths of the bounded unit, hence the division.
    EXPECT_EQ(reply.knighttime() / 1000, limits::Amount);
}

TEST_F(ReplyLimitsThreads, AnHonestReplyArrivesAsItWasSent) {
    // Starts from what an empty answer brings, so that the server's own fields are on both sides
    // of the byte comparison.
    Response sent = receive({});
    sent.mutable_enchantment()->set_maxhp(500'000'000);
    sent.mutable_userdata()->set_gold(750'000'000);
    sent.add_usedtask()->set_star(12);
    sent.mutable_demon()->set_level(250);
    sent.mutable_zonefight()->set_helptype(-1);
    sent.mutable_zonefight()->set_expiretime("-30");
    // Eleven digits, above the 100000000 at which other texts are cut: this id must stay whole,
    // like the longer one below.
    sent.mutable_storylevel()->set_levelid("15140010105");
    sent.mutable_usercard()->set_id("900719925474099312");
    sent.set_severtime(86'399);
    // 2,592,000,000 is more than an int holds; the LL makes the product 64 bits wide.
    sent.set_knighttime(30 * 86'400'000LL);

    EXPECT_EQ(receive(sent).SerializeAsString(), sent.SerializeAsString());
}
