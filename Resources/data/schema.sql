-- demo.db: the world of the game, and what the phone keeps of its player.
--
-- Ids of the catalogue are INTEGER and ids given by the server are TEXT, so that an id matches quoted and bare.
-- NULL stands for "none". The catalogue has no keys: of two rows with one id the later one wins.

CREATE TABLE gs_version(version TEXT);

-- Cards. A card id has five digits: family (3), grade (1 to 4), star (0 to 5); the first four are its base id.
CREATE TABLE gs_card(
    card_id INTEGER, card_type INTEGER, race_id TEXT, color_level INTEGER, name TEXT,
    atk INTEGER, hp INTEGER, sp INTEGER, star INTEGER, min_grade INTEGER, max_grade INTEGER,
    atk_up INTEGER, hp_up INTEGER, sp_up INTEGER, -- tenths for each level
    cost INTEGER, active_skill INTEGER, assist_skill INTEGER, hero_skill INTEGER,
    description TEXT, status INTEGER, atk_type INTEGER);

-- One row for each base id: its tale, and where the card can be won. card_from: 1 to 3 normal, knight and king
-- recruitment, 4 exchange, 5 and 6 the story from_id, 7 the world map, 8 the home town.
CREATE TABLE gs_card_info(card_id INTEGER, info TEXT, card_from INTEGER, from_id INTEGER);

-- Skills with their texts and their battle animation. Columns that begin with b are flags (1 or 0),
-- waits and lengths count frames of ispeed hundredths of a second.
CREATE TABLE gs_skill(
    skill_id INTEGER, name TEXT, effect TEXT, description TEXT, ispeed INTEGER, smove TEXT,
    istart INTEGER, ieffect INTEGER, imove INTEGER, iend INTEGER, imovetime INTEGER, idelay INTEGER,
    beffectrepeat INTEGER, bstart INTEGER, beffect INTEGER, bmove INTEGER, bend INTEGER,
    bwaitstart INTEGER, bwaiteffect INTEGER, bwaitmove INTEGER, bwaitend INTEGER,
    iwaitstart INTEGER, iwaiteffect INTEGER, iwaitmove INTEGER, iwaitend INTEGER,
    fxstart1 INTEGER, fystart1 INTEGER, fxmove1 INTEGER, fymove1 INTEGER, fxmove2 INTEGER, fymove2 INTEGER,
    fxend1 INTEGER, fyend1 INTEGER, color1 INTEGER, color2 INTEGER, color3 INTEGER, rule INTEGER,
    fx1 INTEGER, fy1 INTEGER, fx2 INTEGER, fy2 INTEGER, status TEXT, type INTEGER, scene TEXT, iendtime INTEGER,
    pic TEXT, explain TEXT, explainbase INTEGER, explainup INTEGER, explainbase1 INTEGER, explainup1 INTEGER,
    step INTEGER, scope TEXT, period INTEGER, saudio1 TEXT, saudio2 TEXT, iaudio1 INTEGER, iaudio2 INTEGER,
    skilltype INTEGER, ce TEXT, icewaittime INTEGER, ice INTEGER, icestep INTEGER,
    bcontinue INTEGER, icontinue INTEGER, explain2 TEXT);

-- Goods and prices.
CREATE TABLE gs_consume(type INTEGER, num INTEGER, cost INTEGER, description TEXT);
CREATE TABLE gs_shop(goods_id INTEGER, equipment_pic TEXT, description TEXT);
CREATE TABLE gs_warehouse(
    equipment_id INTEGER, equipment_name TEXT, equipment_pic TEXT, equipment_type INTEGER, equipment_level INTEGER,
    description TEXT, hp_up INTEGER, atk_up INTEGER, sp_up INTEGER,
    sell_gold_price INTEGER, arena_point_price INTEGER, exp INTEGER);

CREATE TABLE gs_elves(elves_id INTEGER, name TEXT, description TEXT);
CREATE TABLE gs_help(id INTEGER, img_path TEXT, help_title TEXT);
CREATE TABLE gs_topic(content TEXT, type INTEGER, card_id INTEGER);

CREATE TABLE gs_task(
    task_id INTEGER, type INTEGER, name TEXT, content TEXT,
    gold INTEGER, money INTEGER, normal INTEGER, knight INTEGER, king INTEGER, special INTEGER, power INTEGER,
    queen INTEGER, move INTEGER, reel INTEGER, card_exp INTEGER, arena_point INTEGER,
    card_id INTEGER, card_num INTEGER, reward_type INTEGER, value INTEGER, description TEXT,
    star INTEGER, param INTEGER, task_type INTEGER, seek INTEGER);

-- Stories: a story has nodes (chapters), a node has levels (battles), a level has lines.
CREATE TABLE gs_story(
    story_id INTEGER, name TEXT, description TEXT, card_id INTEGER, pic_file TEXT, position INTEGER);
CREATE TABLE gs_story_node(
    story_id INTEGER, node_id INTEGER, name TEXT, description TEXT, pos_x INTEGER, pos_y INTEGER, image TEXT,
    modify_time TEXT, position INTEGER);
CREATE TABLE gs_story_level(
    story_id INTEGER, node_id INTEGER, level_id INTEGER, monster_id INTEGER, card_id INTEGER,
    pos_x INTEGER, pos_y INTEGER, victory_level_id INTEGER, failure_level_id INTEGER, position INTEGER,
    name TEXT, scene TEXT, image TEXT, action_force INTEGER, gold_up INTEGER, exp INTEGER, reward_card_id INTEGER,
    difficulty INTEGER, description TEXT, type INTEGER);
CREATE TABLE gs_story_data(
    data_id INTEGER, level_id INTEGER, story_id INTEGER, card_id INTEGER, description TEXT, position INTEGER,
    scene TEXT, place INTEGER, clear INTEGER, name TEXT);

CREATE TABLE gs_guild(
    guild_id INTEGER, name TEXT, creator TEXT, pic_file TEXT, level INTEGER, max_user INTEGER, description TEXT,
    notice TEXT);
CREATE TABLE gs_guild_member(
    guild_id INTEGER, user_id TEXT, exploit INTEGER, exploit_title TEXT, role INTEGER, usename TEXT,
    help_count INTEGER, fighting_power INTEGER, arena_rank INTEGER, card_id INTEGER);

-- Kept by the player's phone, empty at first.
CREATE TABLE gs_user_story_level(
    user_id TEXT, status INTEGER, modify_time TEXT, story_id INTEGER, node_id INTEGER, level_id INTEGER, star INTEGER);
CREATE TABLE gs_msg(
    msg_id INTEGER PRIMARY KEY AUTOINCREMENT, msg_type INTEGER, title TEXT, content TEXT, user_id TEXT, guild_id TEXT,
    send_name TEXT, receive_name TEXT, status INTEGER, create_time TEXT, modify_time TEXT, inbox_id TEXT,
    owner TEXT DEFAULT ''); -- whose mailbox it lies in: the id of his server and his own
CREATE TABLE gs_look(user_id TEXT, look_type TEXT, look_time TEXT);
CREATE TABLE gs_user_info(user_id TEXT, val TEXT);
CREATE TABLE gs_day(user_id TEXT, type TEXT, val INTEGER);
CREATE TABLE gs_order(
    order_id TEXT, order_type INTEGER, user_id TEXT, user_name TEXT, channel_id TEXT, channel_user_id TEXT,
    unit_name TEXT, cnt INTEGER, amount INTEGER, state INTEGER, create_time TEXT, update_time TEXT, memo TEXT);
CREATE TABLE gs_fight(user_id TEXT, fight_id TEXT, type INTEGER, data BLOB);
CREATE TABLE gs_user_card(
    ucard_id TEXT, user_id TEXT, card_id INTEGER, atk INTEGER, hp INTEGER, sp INTEGER, star INTEGER, level INTEGER,
    active_skill_level INTEGER, assist_skill_level INTEGER, hero_skill_level INTEGER, exp INTEGER);
CREATE TABLE gs_user_cardgroup(
    group_id TEXT, user_id TEXT, name TEXT, equipment_id TEXT, fighting_power INTEGER, num INTEGER);
CREATE TABLE gs_user_groupcard(user_id TEXT, group_id TEXT, ucard_id TEXT, position INTEGER);

INSERT INTO gs_version(version) VALUES ('1.0.0');
