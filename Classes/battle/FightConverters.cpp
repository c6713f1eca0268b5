/*
 * Each converter turns one protobuf message into a FieldMap of strings: numbers go through
 * intToString, while ids, names and other fields that are text already are copied as they stand.
 * No state is shared; a new map is built from the argument and handed back. Readers such as
 * FightEnd look values up by key, so the compiler can't tie a key to its readers, and both sides
 * must change together. A protobuf getter returns the default for an unset field, so an entry is
 * written even then, except in assembleDemonTowerFight, which leaves entries out.
 */
#include "battle/FightService.h"
#include "frame/helpers/TextHelpers.h"
#include "protocol/message.pb.h"

// What the replies tell, under the names that the screens use.

FieldMap FightService::assembleStoryFight(const protocol::StoryLevel& level) {
    // Several keys differ from the field behind them: move() becomes move_up and levelstar()
    // becomes star, so a search for the key doesn't lead to the message field. FightEnd looks up
    // some of these names: getCommonResult shows gold_up, exp, move_up and the two fragments, and
    // storyGetCard needs ucard_id together with reward_card_id.
    return {
        {"level_id", level.levelid()},
        {"story_id", level.storyid()},
        {"monster_id", level.monsterid()},
        {"card_id", level.cardid()},
        {"victory_level_id", level.victorylevelid()},
        {"failure_level_id", level.failurelevelid()},
        {"reel", intToString(level.reel())},
        {"gold_up", intToString(level.goldup())},
        {"gold_down", intToString(level.golddown())},
        {"reward_card_id", level.rewardcardid()},
        {"reward_probability", intToString(level.rewardprobability())},
        {"node_id", level.nodeid()},
        {"ucard_id", level.ucardid()},
        {"status", intToString(level.status())},
        {"move_up", intToString(level.move())},
        {"exp", intToString(level.exp())},
        {"star", intToString(level.levelstar())},
        {"power_fragment", intToString(level.powerfragment())},
        {"queen_fragment", intToString(level.queenfragment())},
    };
}

FieldMap FightService::assembleWorldFight(const protocol::Demon& demon) {
    // The reward keys follow a pattern that FightEnd::addZoneRewards relies on, as it joins a
    // prefix with find, help, max_contribute or kill. For kill it reads reward_gold_kill,
    // reward_recruit_kill and reward_recruit_kill_type, so a search for the whole key doesn't find
    // that reader. The two end times matter as numbers: FightEnd::getHelp offers a call only while
    // the matching one is zero or less.
    return {
        {"reward_recruit_id", demon.rewardrecruitid()},
        {"reward_recruit_find_type", intToString(demon.rewardrecruitfindtype())},
        {"reward_recruit_help_type", intToString(demon.rewardrecruithelptype())},
        {"reward_recruit_max_contribute_type", intToString(demon.rewardrecruitmaxcontributetype())},
        {"reward_recruit_kill_type", intToString(demon.rewardrecruitkilltype())},
        {"reward_recruit_find", intToString(demon.rewardrecruitfind())},
        {"reward_recruit_help", intToString(demon.rewardrecruithelp())},
        {"reward_recruit_max_contribute", intToString(demon.rewardrecruitmaxcontribute())},
        {"reward_recruit_kill", intToString(demon.rewardrecruitkill())},
        {"reward_gold_find", intToString(demon.rewardgoldfind())},
        {"reward_gold_help", intToString(demon.rewardgoldhelp())},
        {"reward_gold_max_contribute", intToString(demon.rewardgoldmaxcontribute())},
        {"reward_gold_kill", intToString(demon.rewardgoldkill())},
        {"world_end_time", intToString(demon.worldendtime())},
        {"guild_end_time", intToString(demon.guildendtime())},
        {"demon_level", intToString(demon.level())},
        {"exploit", intToString(demon.exploit())},
        {"exp", intToString(demon.exp())},
    };
}

FieldMap FightService::assembleAssaultFight(const protocol::Demon& demon) {
    // Built on the world fight, so a key added or renamed there changes here too. Only
    // assault_count is extra; FightEnd compares it with the player's move points before it starts
    // an assault.
    FieldMap fields = assembleWorldFight(demon);
    fields["assault_count"] = intToString(demon.assaultcount());
    return fields;
}

/// Only what there is to win.
FieldMap FightService::assembleDemonTowerFight(const protocol::DemonTowerLevel& level) {
    FieldMap fields;
    // Values of zero or less get no entry at all, unlike in the other converters. With a money of
    // 0 and a goldup of 120 the map holds gold_up as "120" and no money key, so a reader must take
    // a missing key as nothing won.
    const auto add = [&fields](const char* key, int value) {
        if (value > 0) fields[key] = intToString(value);
    };
    // This number serves as a picture name: FightEnd::getCommonResult puts it between task/ and
    // .png for the fruit_num entry, so 2 leads to task/2.png.
    add("elves_fruit", level.elves_fruit());
    add("fruit_num", level.fruit_num());
    add("gold_up", level.goldup());
    add("money", level.money());
    add("power_fragment", level.power_fragment());
    add("queen_fragment", level.queen_fragment());
    return fields;
}

FieldMap FightService::assembleViewNum(const protocol::ArenaPkUserList& opponent) {
    return {{"level", intToString(opponent.difficultylevel())}, {"viewNum", intToString(opponent.viewnum())}};
}

FieldMap FightService::assembleEnchantment(const protocol::Enchantment& boss) {
    // start_time is passed on unconverted because the message already holds it as text, whereas
    // world_end_time above is a number made into text.
    return {
        {"enchantment_id", boss.enchantmentid()},
        {"enchantment_level", intToString(boss.enchantmentlevel())},
        {"population", intToString(boss.population())},
        {"max_population", intToString(boss.maxpopulation())},
        {"boss_id", boss.bossid()},
        {"boss_address", boss.bossaddress()},
        {"hp", intToString(boss.hp())},
        {"max_hp", intToString(boss.maxhp())},
        {"boss_name", boss.bossname()},
        {"pos_x", intToString(boss.posx())},
        {"pos_y", intToString(boss.posy())},
        {"from_state", intToString(boss.fromstate())},
        {"start_time", boss.starttime()},
    };
}

FieldMap FightService::assembleZone(const protocol::Zone& zone) {
    // The numbered keys run from 1 to 5 in both groups, beside an unnumbered one that is copied
    // from its own field and not summed up here. previouszoneid() goes out as pre_zoneid.
    return {
        {"zone_id", zone.zoneid()},
        {"enchantment_id", zone.enchantmentid()},
        {"pos_x", intToString(zone.posx())},
        {"pos_y", intToString(zone.posy())},
        {"demon_count", intToString(zone.demoncount())},
        {"demon_count_1", intToString(zone.demoncount1())},
        {"demon_count_2", intToString(zone.demoncount2())},
        {"demon_count_3", intToString(zone.demoncount3())},
        {"demon_count_4", intToString(zone.demoncount4())},
        {"demon_count_5", intToString(zone.demoncount5())},
        {"left_count", intToString(zone.leftcount())},
        {"left_count_1", intToString(zone.leftcount1())},
        {"left_count_2", intToString(zone.leftcount2())},
        {"left_count_3", intToString(zone.leftcount3())},
        {"left_count_4", intToString(zone.leftcount4())},
        {"left_count_5", intToString(zone.leftcount5())},
        {"start_time", zone.starttime()},
        {"end_time", zone.endtime()},
        {"zone_num", intToString(zone.zonenum())},
        {"area_flag", intToString(zone.areaflag())},
        {"pre_zoneid", zone.previouszoneid()},
    };
}

FieldMap FightService::assembleReward(const protocol::EventUserReward& reward) {
    // These keys are in camel case, and caradType is spelled just so; whoever reads the map must
    // use the same spelling. The card's id is text in the message, its type and count are numbers.
    return {
        {"gold", intToString(reward.rewardgold())},          {"money", intToString(reward.rewardmoney())},
        {"caradType", intToString(reward.rewardcardtype())}, {"cardId", reward.rewardcardid()},
        {"cardCount", intToString(reward.cardcount())},      {"zoneNum", intToString(reward.zonenum())},
    };
}

FieldMap FightService::assembleGameUser(const protocol::GameUser& player) {
    // assemblRank below reads the same message under other names: username() is filed under
    // user_name here and under username there, and the title comes from exploittitle() here but
    // from title() there. The two maps can't stand in for each other.
    return {
        {"rank", intToString(player.rank())},
        {"card_id", player.cardid()},
        {"kill_count", intToString(player.killcount())},
        {"help_count", intToString(player.helpcount())},
        {"exploit_point", intToString(player.exploitpoint())},
        {"user_name", player.username()},
        {"sex", player.sex()},
        {"user_id", player.userid()},
        {"exploit_title", player.exploittitle()},
    };
}

FieldMap FightService::assembleDemon(const protocol::ZoneFight& demon) {
    // The level is filed under level here, while assembleWorldFight uses demon_level, so code
    // written for one map doesn't find it in the other.
    return {
        {"card_id", demon.cardid()},
        {"fight_id", demon.fightid()},
        {"demon_id", demon.demonid()},
        {"name", demon.name()},
        {"zone_id", demon.zoneid()},
        {"zone_num", intToString(demon.zonenum())},
        {"level", intToString(demon.level())},
        {"help_type", intToString(demon.helptype())},
        {"damage", intToString(demon.damage())},
        {"hp", intToString(demon.hp())},
        {"residue_hp", intToString(demon.residuehp())},
        {"fight_count", intToString(demon.fightcount())},
        {"status", intToString(demon.status())},
        {"expire_time", demon.expiretime()},
    };
}

FieldMap FightService::assembleZoneHelpUser(const protocol::ZoneHelpUser& call) {
    // This map and assembleDemonsUserInfo are two cuts of the same message: this one has the ids,
    // hp and times of the fight, that one adds isfind and iskill. Both file username() under
    // use_name, without an r.
    return {
        {"help_id", call.helpid()},
        {"fight_id", call.fightid()},
        {"help_user_id", call.helpuserid()},
        {"help_guild_id", call.helpguildid()},
        {"joined", intToString(call.joined())},
        {"join_times", intToString(call.jointimes())},
        {"damage", intToString(call.damage())},
        {"help_type", intToString(call.helptype())},
        {"demon_id", call.demonid()},
        {"zone_id", call.zoneid()},
        {"residue_hp", intToString(call.residuehp())},
        {"status", intToString(call.status())},
        {"find_time", call.findtime()},
        {"expire_time", call.expiretime()},
        {"level", intToString(call.level())},
        {"card_id", call.cardid()},
        {"zone_num", intToString(call.zonenum())},
        {"hp", intToString(call.hp())},
        {"use_name", call.username()},
        {"help_count", intToString(call.helpcount())},
        {"exploit_point", intToString(call.exploitpoint())},
        {"fighting_power", intToString(call.fightingpower())},
        {"exploit_title", call.exploittitle()},
        {"count_id", call.countid()},
    };
}

FieldMap FightService::assembleDemonsUserInfo(const protocol::ZoneHelpUser& helper) {
    return {
        {"use_name", helper.username()},
        {"card_id", helper.cardid()},
        {"fighting_power", intToString(helper.fightingpower())},
        {"exploit_point", intToString(helper.exploitpoint())},
        {"help_count", intToString(helper.helpcount())},
        {"isfind", intToString(helper.isfind())},
        {"iskill", intToString(helper.iskill())},
        {"damage", intToString(helper.damage())},
        {"join_times", intToString(helper.jointimes())},
        {"exploit_title", helper.exploittitle()},
    };
}

FieldMap FightService::assemblRank(const protocol::GameUser& player) {
    return {
        {"damage", intToString(player.damage())}, {"times", intToString(player.fighttime())},
        {"username", player.username()},          {"card_id", player.cardid()},
        {"guildname", player.guildname()},        {"title", player.title()},
        {"rank", intToString(player.rank())},
    };
}

FieldMap FightService::assembleZoneRewardRule(const protocol::ZoneRewardRule& rule) {
    // Nothing here checks the types or drops rewards of 0, so the reader has to sort out which of
    // the card, gold and money entries count.
    return {
        {"rule_id", rule.ruleid()},
        {"value", intToString(rule.value())},
        {"zone_id", rule.zoneid()},
        {"reward_type", intToString(rule.rewardtype())},
        {"rule_type", intToString(rule.ruletype())},
        {"reward_card_type", intToString(rule.rewardcardtype())},
        {"reward_card_id", rule.rewardcardid()},
        {"reward_gold", intToString(rule.rewardgold())},
        {"reward_money", intToString(rule.rewardmoney())},
        {"card_count", intToString(rule.cardcount())},
    };
}
