-- The stories. Each follows one hero: Rowan, who holds the bridge, Isolde, who sails against the demons, and Aurelia,
-- who lights the lantern again. The next level opens when one is won, from story to story.

INSERT INTO gs_story(story_id, name, description, card_id, pic_file, position) VALUES
    (1514001, 'The Bridge',
     'The Ash Gate has opened, and the demons march on Aldermoor. A miller''s son stands on the only bridge. '
     || 'Behind him are a village, a road and a kingdom that has not woken up yet.', 15110, 'story/aldermoor.jpg', 1),
    (1554001, 'The Corsair',
     'The harbours of Saltmarsh are burning, and the crown has no fleet left. It has to ask the woman who took it. '
     || 'Isolde will sail, but on her own terms and under her own flag.', 15520, 'story/saltmarsh.jpg', 2),
    (1564001, 'The Lantern',
     'As long as the lantern on the Spire burned, no demon crossed the pass. Now it is dark. '
     || 'Aurelia carries the last flame through the snow, to the gate itself.', 15620, 'story/spire.jpg', 3),
    (1999001, 'Hero Trials', 'Once a day the old masters test whoever dares.', 15330, 'story/ashgate.jpg', 4);

-- Chapters and the way their levels lie on the map.
CREATE TEMP TABLE chapter(chapter, story_id, number, name, description, pos_x, pos_y, image, way);
INSERT INTO chapter VALUES
    (1, 1514001, 1, 'Aldermoor',       'A village, a mill and a bridge.',             260, 180, 'aldermoor', 1),
    (2, 1514001, 2, 'The North Gate',  'Twenty years shut, and open since last night.', 380, 330, 'northgate', 2),
    (3, 1554001, 1, 'Saltmarsh',       'Where the crown''s ships used to be.',         560, 150, 'saltmarsh', 3),
    (4, 1554001, 2, 'The Broken Isles', 'Fog, reefs and an invitation to dinner.',     800, 130, 'isles',     4),
    (5, 1564001, 1, 'Lantern Spire',   'The stairs are long, and it is dark.',         700, 380, 'spire',     2),
    (6, 1564001, 2, 'The Ash Gate',    'Where they came from, they shall go.',         960, 470, 'ashgate',   3);

INSERT INTO gs_story_node(story_id, node_id, name, description, pos_x, pos_y, image, modify_time, position)
SELECT story_id, story_id * 100 + number, name, description, pos_x, pos_y, image, '0', chapter FROM chapter;

-- The tutorial points at the second level of the first way.
CREATE TEMP TABLE way(way, position, pos_x, pos_y);
INSERT INTO way VALUES
    (1, 1, 215, 400), (1, 2, 167, 241), (1, 3, 290, 150), (1, 4, 400, 265), (1, 5, 450, 435),
    (1, 6, 570, 345), (1, 7, 640, 215), (1, 8, 775, 160), (1, 9, 860, 295), (1, 10, 945, 430),
    (2, 1, 180, 400), (2, 2, 300, 295), (2, 3, 240, 165), (2, 4, 400, 155),
    (2, 5, 530, 265), (2, 6, 640, 395), (2, 7, 790, 345), (2, 8, 920, 215),
    (3, 1, 930, 170), (3, 2, 800, 270), (3, 3, 900, 400), (3, 4, 740, 445),
    (3, 5, 600, 355), (3, 6, 460, 250), (3, 7, 320, 345), (3, 8, 200, 205),
    (4, 1, 160, 300), (4, 2, 290, 420), (4, 3, 430, 355), (4, 4, 520, 215),
    (4, 5, 670, 160), (4, 6, 760, 295), (4, 7, 880, 405), (4, 8, 970, 265);

-- Levels: the enemy's leader and the card that fills his front row, the reels to enter, and the card to be won.
-- A level that costs 6 reels shows its reward on the map. A level with a description has lines to read below.
CREATE TEMP TABLE level(chapter, position, name, image, scene, leader, front, reels, reward, description);
INSERT INTO level VALUES
    (1, 1, 'Burning Mill', 'village', 'castle', 12110, 12110, 1, NULL,
        'The mill is on fire, and something with too many teeth dances around it.'),
    (1, 2, 'The Ford', 'river', 'forestd', 12110, 12110, 1, NULL,
        'Two imps argue about who may cross first. Rowan settles it.'),
    (1, 3, 'A Wager', 'inn', 'forestd', 12610, 12110, 2, 10710, 'A duellist bets that she is faster than the hounds.'),
    (1, 4, 'Chapel Yard', 'chapel', 'forestd2', 12610, 12110, 2, NULL,
        'The bell rings, and nobody is pulling the rope.'),
    (1, 5, 'The Wounded', 'camp', 'forestd', 12610, 12610, 2, 19110,
        'A novice sings between the carts. The demons have heard her too.'),
    (1, 6, 'Hound Pack', 'forest', 'forestd2', 12611, 12610, 6, 12610, 'One hound bites. A pack thinks.'),
    (1, 7, 'The Old Road', 'road', 'hilld', 12210, 12610, 2, NULL,
        'The only way to the bridge, and it is already taken.'),
    (1, 8, 'Watch Tower', 'tower', 'hilld', 19710, 12210, 2, NULL,
        'From up there one can see the whole army. That is the trouble.'),
    (1, 9, 'Night Camp', 'camp', 'hilln', 19810, 12210, 2, NULL, 'A light in the reeds calls Rowan by his name.'),
    (1, 10, 'The Bridge', 'bridge', 'hilln', 12211, 12210, 6, 15110,
        'One bridge, one night, one man. And, luckily, you.'),

    (2, 1, 'Toll House', 'inn', 'hilld', 12111, 12110, 2, NULL,
        'Someone has been collecting tolls on the north road. In teeth.'),
    (2, 2, 'Imp Nest', 'cave', 'forestd2', 12120, 12111, 2, NULL, NULL),
    (2, 3, 'Stone Steps', 'road', 'hilld', 12211, 12120, 2, NULL, NULL),
    (2, 4, 'The Last Post', 'tower', 'castle', 12211, 12211, 6, 10410,
        'An old watchman has not been told that the gate has fallen.'),
    (2, 5, 'Broken Wall', 'ruin', 'castle', 12620, 12211, 3, NULL, NULL),
    (2, 6, 'Powder Store', 'village', 'castle', 12120, 12120, 3, NULL, NULL),
    (2, 7, 'Gate Yard', 'gate', 'castle', 19720, 12620, 3, NULL, NULL),
    (2, 8, 'Skarn', 'boss', 'castle', 12220, 12211, 6, 12210,
        'The brute who took the gate still has it, under one arm.'),

    (3, 1, 'Salt Pans', 'river', 'desert', 19811, 12120, 3, NULL,
        'Lights wander over the salt, and the boats follow them.'),
    (3, 2, 'Smugglers'' Quay', 'harbour', 'desert', 12121, 12120, 3, NULL, NULL),
    (3, 3, 'Net Loft', 'village', 'desert', 12620, 12620, 3, NULL, NULL),
    (3, 4, 'The Lighthouse', 'tower', 'hilln', 12320, 12121, 6, 10910,
        'A shepherd with a sling keeps the light, and the harpies keep the shepherd.'),
    (3, 5, 'Customs House', 'inn', 'castle', 12221, 12620, 3, NULL, NULL),
    (3, 6, 'Rope Walk', 'road', 'castle', 19721, 12221, 3, NULL, NULL),
    (3, 7, 'Harbour Chain', 'gate', 'hilln', 12320, 12221, 4, NULL, NULL),
    (3, 8, 'The Flagship', 'ship', 'hilln', 16420, 12320, 6, 15510,
        'The demons have boarded the last ship of the line. So has Isolde.'),

    (4, 1, 'Reef of Bells', 'river', 'hilln', 12321, 12320, 4, NULL,
        'Every bell on the reef is from a ship that did not hear it.'),
    (4, 2, 'Harpy Rocks', 'cave', 'hilld', 12321, 12321, 6, 12320, NULL),
    (4, 3, 'Drowned Fort', 'ruin', 'hilln', 19820, 12221, 4, NULL, NULL),
    (4, 4, 'Treasure Cave', 'cave', 'forestd2', 12222, 12222, 4, NULL,
        'The map was right about the cave and wrong about the treasure.'),
    (4, 5, 'Fog Bank', 'river', 'hilln', 12520, 19820, 4, NULL, NULL),
    (4, 6, 'Cliff Stairs', 'road', 'hilld', 12330, 12321, 4, NULL, NULL),
    (4, 7, 'Black Sails', 'ship', 'hilln', 16420, 12330, 4, NULL, NULL),
    (4, 8, 'Vesper''s Table', 'boss', 'castle', 16220, 12330, 6, 16220,
        'Dinner is served. There are more knives than guests.'),

    (5, 1, 'Pilgrims'' Way', 'road', 'hilld', 12521, 12520, 4, NULL,
        'Aurelia walks in front with the flame. Nobody has asked her to.'),
    (5, 2, 'Frost Pass', 'cave', 'hilln', 12522, 12521, 4, NULL, NULL),
    (5, 3, 'Hall of Stars', 'chapel', 'demontower', 12730, 12522, 4, NULL, NULL),
    (5, 4, 'Library Fire', 'tower', 'demontower', 12730, 12222, 6, 15220,
        'An apprentice carries books out of the flames, in order.'),
    (5, 5, 'Shade Gallery', 'ruin', 'demontower', 12731, 12730, 5, NULL, NULL),
    (5, 6, 'Crypt of Kings', 'crypt', 'demontower', 12530, 12731, 5, NULL, NULL),
    (5, 7, 'Hidden Cellar', 'cave', 'castle', 12731, 12530, 5, NULL, NULL),
    (5, 8, 'The Dark Lantern', 'boss', 'demontower', 16230, 12731, 6, 15620,
        'Above the last stair hangs the lantern, and something hangs below it.'),

    (6, 1, 'Ember Field', 'ruin', 'desert', 12622, 12122, 5, NULL,
        'The grass has burned, the stones have burned, and the air is next.'),
    (6, 2, 'Glass Plain', 'road', 'desert', 12430, 12622, 5, NULL, NULL),
    (6, 3, 'Golem Forge', 'cave', 'desert', 12431, 12430, 6, 12430, NULL),
    (6, 4, 'The Overlord', 'camp', 'desert', 16121, 12431, 5, NULL,
        'Malgrim was first through the gate, and he does not mean to be the first back.'),
    (6, 5, 'Banner Hill', 'tower', 'hilln', 16430, 12431, 5, NULL, NULL),
    (6, 6, 'Harpy Storm', 'ship', 'hilln', 12332, 12331, 5, NULL, NULL),
    (6, 7, 'The Threshold', 'gate', 'demontower', 16130, 12432, 5, NULL, NULL),
    (6, 8, 'The Hollow King', 'boss', 'demontower', 16330, 12432, 6, 16330,
        'He wears the crown of Velmora. It is older than Aurelia''s, and it remembers him.');

INSERT INTO gs_story_level(
    story_id, node_id, level_id, monster_id, card_id, pos_x, pos_y, victory_level_id, failure_level_id, position, name,
    scene, image, action_force, gold_up, exp, reward_card_id, difficulty, description, type)
SELECT
    story_id, level_id / 100, level_id, front, leader, pos_x, pos_y,
    LEAD(level_id) OVER (ORDER BY difficulty), NULL, position, name,
    'battle/bg/' || scene || '.jpg', image, reels, 80 + 20 * difficulty, 8 + 2 * difficulty, reward, difficulty,
    description, NULL
FROM (SELECT l.*, c.story_id, (c.story_id * 100 + c.number) * 100 + l.position AS level_id, w.pos_x, w.pos_y,
             ROW_NUMBER() OVER (ORDER BY chapter, l.position) AS difficulty
      FROM level l JOIN chapter c USING (chapter) JOIN way w ON w.way = c.way AND w.position = l.position);

-- The hero trials stand outside the map. A type above 1 opens with the player's exploits.
INSERT INTO gs_story_level(
    story_id, node_id, level_id, monster_id, card_id, pos_x, pos_y, position, name, scene, image, action_force,
    gold_up, exp, difficulty, type)
SELECT 1999001, 199900101, 19990010100 + column1, column4, column3, 0, 0, column1, column2,
       'battle/bg/arena.jpg', 'trial' || column1, 0, 1000 * column1, 40 * column1, 15 * column1, column1
FROM (VALUES
    (1, 'Arms', 15311, 10411), (2, 'Wits', 15422, 10832), (3, 'Fire', 16132, 12432), (4, 'Shadow', 16333, 12740));

-- A card that a story gives is looked for there.
UPDATE gs_card_info SET card_from = 5, from_id = reward.story_id
FROM (SELECT reward_card_id / 10 AS card_id, MIN(story_id) AS story_id FROM gs_story_level
      WHERE reward_card_id IS NOT NULL GROUP BY 1) AS reward
WHERE reward.card_id = gs_card_info.card_id;

-- Who speaks, with which face and from which side (0 left, 1 right, 2 middle). Lumi and strangers have no face.
CREATE TEMP TABLE speaker(name, card_id, place);
INSERT INTO speaker VALUES
    ('Rowan', 15110, 0), ('Isolde', 15510, 0), ('Aurelia', 15620, 0),
    ('Wren', 10710, 1), ('Mira', 19110, 1), ('Garrick', 10410, 1), ('Finn', 10910, 1), ('Elara', 15220, 1),
    ('Gnash', 12110, 1), ('Cinder', 12610, 1), ('Skarn', 12210, 1), ('Hexa', 19710, 1), ('Murk', 19810, 2),
    ('Vexa', 12320, 1), ('Grimhild', 16420, 1), ('Vesper', 16220, 1), ('Malgrim', 16120, 1), ('Morvane', 16330, 2);

-- What is said before a battle. A line may change the background; clear takes away first: 1 the card on the left,
-- 2 the background, 3 both. Without a speaker it is told; 'player' is the player.
CREATE TEMP TABLE line(chapter, level, scene, clear, speaker, text);
INSERT INTO line VALUES
    (1, 1, 'bg/firecity.jpg', NULL, NULL,
        'The Ash Gate has opened, and its road leads to a village with one mill and one bridge.'),
    (1, 1, 'story/aldermoor.jpg', NULL, 'Rowan',
        'You there! You look like someone who knows what to do. Please say that you know what to do.'),
    (1, 1, NULL, NULL, 'player', 'Keep your shield up and stay beside me.'),
    (1, 1, NULL, NULL, 'Gnash', 'Fresh flour! Fresh fire! Fresh farm boy!'),
    (1, 1, NULL, NULL, 'Rowan', 'That was my father''s mill. Now I am angry.'),

    (1, 2, 'battle/bg/forestd.jpg', NULL, 'Rowan',
        'The villagers are over the ford. If the imps follow them, it was all for nothing.'),
    (1, 2, NULL, NULL, 'Gnash', 'I go first! I am the bigger one!'),
    (1, 2, NULL, NULL, 'player', 'Then you fall first.'),

    (1, 3, 'battle/bg/forestd.jpg', NULL, 'Wren', 'Ten silver that I am faster than those hounds.'),
    (1, 3, NULL, NULL, 'Rowan', 'Nobody has ten silver. Nobody here has a roof.'),
    (1, 3, NULL, NULL, 'Wren',
        'Then I will take a place in your front row instead. Sorry, by the way. I always say it before.'),

    (1, 4, 'battle/bg/forestd2.jpg', NULL, NULL,
        'The chapel bell of Aldermoor has not rung since the old priest died.'),
    (1, 4, NULL, NULL, 'Rowan', 'It is ringing now.'),
    (1, 4, NULL, NULL, 'Cinder', 'Grrr.'),
    (1, 4, NULL, NULL, 'player', 'It has the rope in its mouth. Good dog. Bad dog. Fight!'),

    (1, 5, 'battle/bg/forestd.jpg', NULL, 'Mira', 'Whoever can walk, carry. Whoever cannot walk, sing along.'),
    (1, 5, NULL, NULL, 'Rowan', 'Sister, you have to leave. They can hear you for a mile.'),
    (1, 5, NULL, NULL, 'Mira',
        'I am only a novice. And the wounded can hear me too. I stay, and you had better stand in front.'),

    (1, 6, 'battle/bg/forestd2.jpg', NULL, 'Rowan', 'They are not running at us. They are running around us.'),
    (1, 6, NULL, NULL, 'player', 'A pack has one head. Find it.'),
    (1, 6, NULL, NULL, 'Cinder', 'Owooooo!'),
    (1, 6, NULL, NULL, 'Rowan', 'Found it.'),

    (1, 7, 'battle/bg/hilld.jpg', NULL, 'Skarn', 'Road is mine. Hill is mine. You are small.'),
    (1, 7, NULL, NULL, 'Rowan', 'He is as tall as our barn.'),
    (1, 7, NULL, NULL, 'player', 'And you have climbed that barn since you were six.'),

    (1, 8, 'battle/bg/hilld.jpg', NULL, 'Hexa', 'Curses, fresh curses! A cough for two coins, a limp for three.'),
    (1, 8, NULL, NULL, 'Rowan', 'From the tower I could count them. I stopped at four hundred.'),
    (1, 8, NULL, NULL, 'player', 'Then we need a narrow place.'),
    (1, 8, NULL, NULL, 'Rowan', 'There is only one. My father built it.'),

    (1, 9, 'battle/bg/hilln.jpg', NULL, 'Murk', 'Rowan... Rowan... it is warm here, in the reeds...'),
    (1, 9, NULL, NULL, 'Rowan', 'It knows my name.'),
    (1, 9, NULL, NULL, 'player', 'Everybody will, by tomorrow. Do not look at it.'),

    (1, 10, 'battle/bg/hilln.jpg', NULL, NULL,
        'Midnight. On one side of the bridge stand four hundred demons, on the other a miller''s son.'),
    (1, 10, NULL, NULL, 'Skarn', 'Barn boy. Go home.'),
    (1, 10, NULL, NULL, 'Rowan', 'You burned it.'),
    (1, 10, NULL, 1, 'player', 'Front row, close up! Not one of them crosses before the sun does.'),

    (2, 1, 'story/northgate.jpg', NULL, 'Rowan', 'We held the bridge. So where do they all come from?'),
    (2, 1, NULL, NULL, 'player', 'From the north gate. It must be open.'),
    (2, 1, NULL, NULL, 'Gnash', 'Toll! Toll! Two teeth for a cart, one for a walker!'),

    (2, 4, 'battle/bg/castle.jpg', NULL, 'Garrick', 'Halt. The gate is shut.'),
    (2, 4, NULL, NULL, 'Rowan', 'Sir, the gate is lying behind you. In three pieces.'),
    (2, 4, NULL, NULL, 'Garrick', 'Without my leave? I have stood here for twenty years. Lend me a shield, boy.'),

    (2, 8, 'battle/bg/castle.jpg', NULL, 'Skarn', 'Barn boy! Look. I have a gate now.'),
    (2, 8, NULL, NULL, 'Rowan', 'Give it back.'),
    (2, 8, NULL, NULL, 'Skarn', 'Where one stone went, a mountain follows. Malgrim says you will all be ash.'),
    (2, 8, NULL, NULL, 'player', 'Then we shall ask Malgrim. After you.'),

    (3, 1, 'story/saltmarsh.jpg', NULL, NULL, 'The roads are held. But the demons have learned what a ship is.'),
    (3, 1, NULL, NULL, 'Isolde', 'So the crown sends you to beg for its own ships. I like you already.'),
    (3, 1, NULL, NULL, 'player', 'I beg for nothing. I bring you someone to fight.'),
    (3, 1, NULL, NULL, 'Isolde', 'Now I like you even more. Mind the lights, they lie.'),

    (3, 4, 'battle/bg/hilln.jpg', NULL, 'Finn', 'Duck!'),
    (3, 4, NULL, NULL, 'Isolde', 'Since when do shepherds keep lighthouses?'),
    (3, 4, NULL, NULL, 'Finn', 'Since the keeper flew away. Well, he was carried. Here they come again!'),

    (3, 8, 'battle/bg/hilln.jpg', NULL, 'Grimhild', 'Another flag for my back. Yours is black? I have no black one.'),
    (3, 8, NULL, NULL, 'Isolde', 'That ship was mine before it was yours, and it was stolen before it was mine.'),
    (3, 8, NULL, NULL, 'player', 'All of you can explain that to the harbour master. Board!'),

    (4, 1, 'story/isles.jpg', NULL, 'Isolde', 'Hear the bells? Each one hung on a ship. Steer where it is quiet.'),
    (4, 1, NULL, NULL, 'player', 'It is quiet nowhere.'),
    (4, 1, NULL, NULL, 'Vexa', 'Ding, dong, little boat!'),

    (4, 4, 'battle/bg/forestd2.jpg', NULL, 'Isolde',
        'Here is the cross on the map, here is the cave, and here should be a chest.'),
    (4, 4, NULL, NULL, 'Skarn', 'Chest was good. Tasted of gold.'),
    (4, 4, NULL, NULL, 'Isolde', 'That was the pay for my crew. Now you owe forty sailors, brute.'),

    (4, 8, 'battle/bg/castle.jpg', NULL, 'Vesper', 'Do sit down. I have put you next to the poison.'),
    (4, 8, NULL, NULL, 'Isolde', 'How kind. I brought my own knife.'),
    (4, 8, NULL, NULL, 'Vesper', 'The lantern on the Spire is out, my dears. While you fished, we blew. Shall we eat?'),
    (4, 8, 'story/spire.jpg', 3, 'player', 'The lantern... We must get to the mountains. But first, this dinner ends.'),

    (5, 1, 'story/spire.jpg', NULL, 'Aurelia',
        'One flame is left. It fits into a storm lamp, and the lamp fits into my hand.'),
    (5, 1, NULL, NULL, 'player', 'Your Highness, an army could carry it.'),
    (5, 1, NULL, NULL, 'Aurelia', 'An army casts a long shadow. Walk beside me, commander, and mind the wind.'),

    (5, 4, 'battle/bg/demontower.jpg', NULL, 'Elara', 'Not that shelf! Astronomy first, then the cookery books.'),
    (5, 4, NULL, NULL, 'Aurelia', 'The roof is burning, apprentice.'),
    (5, 4, NULL, NULL, 'Elara',
        'Which is why we do it in order. Page ninety says how to light the lantern. If those shades let us read it.'),

    (5, 8, 'battle/bg/demontower.jpg', NULL, 'Vesper', 'You again. You left before the dessert.'),
    (5, 8, NULL, NULL, 'Aurelia', 'Step away from my lantern.'),
    (5, 8, NULL, 2, 'Vesper',
        'Yours? A crown from a cellar and a candle in a jar. Very well, little queen. Light it, if you can reach it.'),

    (6, 1, 'story/ashgate.jpg', NULL, NULL,
        'The lantern burns. For the first time the demons have to look behind them.'),
    (6, 1, NULL, NULL, 'Aurelia', 'They will not leave as long as the gate stands open. So we go where nobody goes.'),
    (6, 1, NULL, NULL, 'player', 'Everyone who held a bridge, a ship or a stair is with us.'),

    (6, 4, 'battle/bg/desert.jpg', NULL, 'Malgrim',
        'Late! All of you, late! I was here first, and I shall be here last.'),
    (6, 4, NULL, NULL, 'Rowan', 'I have come from Aldermoor to tell you something. It is about a mill.'),
    (6, 4, NULL, NULL, 'Malgrim', 'I do not remember any mill.'),
    (6, 4, NULL, NULL, 'Rowan', 'You will.'),

    (6, 8, 'battle/bg/demontower.jpg', NULL, 'Morvane',
        'I built your Spire, child. I lit your lantern. And the gate gave me for ever to regret it.'),
    (6, 8, NULL, NULL, 'Aurelia', 'Then come home, grandfather''s grandfather. It is late, and the light is on.'),
    (6, 8, NULL, NULL, 'Morvane', 'I cannot pass the threshold while I wear the crown. And I cannot take it off.'),
    (6, 8, NULL, NULL, 'player', 'Then we shall help you with that. For Velmora!');

INSERT INTO gs_story_data(data_id, level_id, story_id, card_id, description, position, scene, place, clear, name)
SELECT l.rowid, (c.story_id * 100 + c.number) * 100 + l.level, c.story_id, s.card_id, l.text,
       ROW_NUMBER() OVER (PARTITION BY l.chapter, l.level ORDER BY l.rowid), l.scene, s.place, l.clear, l.speaker
FROM line l JOIN chapter c USING (chapter) LEFT JOIN speaker s ON s.name = l.speaker;

DROP TABLE line;
DROP TABLE speaker;
DROP TABLE level;
DROP TABLE way;
DROP TABLE chapter;
