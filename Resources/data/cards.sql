-- The cards. The kingdom of Velmora holds out against the demons who came through the Ash Gate. Whoever has fought
-- on either side can be won over as a card.
--
-- A hero rises through up to four ranks, and each rank is a card of its own grade: family 151, grade 2 is card 1512.
-- The ranks share pictures, tale and skills. The name is shown from its first blank on, so the rank comes first.

-- What a card is good for, with the values of its first rank at star 0. atk_type 8 strikes from afar.
CREATE TEMP TABLE role(role, card_type, atk_type, atk, hp, sp, description);
INSERT INTO role VALUES
    ('captain', 1, 1, 60, 520, 40, 'Leads a card group.'),
    ('mage',    1, 8, 80, 400, 36, 'Leads a card group from afar.'),
    ('guard',   2, 1, 50, 560, 26, 'Holds the front row.'),
    ('fighter', 2, 1, 76, 440, 38, 'Strikes in the front row.'),
    ('shooter', 2, 8, 90, 330, 46, 'Shoots from the front row.'),
    ('helper',  3, 8, 40, 380, 30, 'Helps from the back row.');

-- race: 1 the kingdom, 2 the demons. A rank that is missing has no card.
CREATE TEMP TABLE family(
    family, race, role, name, rank1, rank2, rank3, rank4, hero_skill, active_skill, assist_skill, info);
INSERT INTO family VALUES
    -- Leaders of the kingdom
    (151, 1, 'captain', 'Rowan', 'Squire', 'Knight', 'Captain', 'Marshal', 50, 44, 71,
        'A miller''s son who held the bridge of Aldermoor alone for one night. He has led others ever since.'),
    (152, 1, 'mage', 'Elara', NULL, 'Apprentice', 'Magister', 'Archmage', 51, 12, 74,
        'Reads the stars over the Lantern Spire. She saw the Ash Gate open three days before it did.'),
    (153, 1, 'captain', 'Bram', 'Miner', 'Warden', 'Thane', 'King', 20, 18, 70,
        'The dwarves of Deepholm dug in, then dug out. Bram''s shield still has the cook''s initials on it.'),
    (154, 1, 'mage', 'Sylvane', NULL, 'Scout', 'Keeper', 'Elder', 31, 13, 65,
        'Keeper of the Elderwood. She asks the trees first, and they are never in a hurry.'),
    (155, 1, 'captain', 'Isolde', 'Sailor', 'Corsair', 'Commodore', 'Admiral', 47, 11, 72,
        'Took seventeen ships from the crown and gave them back with one condition: that she sails in front.'),
    (156, 1, 'mage', 'Aurelia', NULL, 'Princess', 'Regent', 'Queen', 6, 1, 60,
        'Crowned in a cellar by candlelight. Where her lantern burns, the kingdom stands.'),

    -- Front row of the kingdom
    (101, 1, 'shooter', 'Tamsin', 'Poacher', 'Ranger', 'Pathfinder', NULL, 0, 2, 72,
        'Hunted the king''s deer until the demons did. Now she hunts demons, and the deer are grateful.'),
    (102, 1, 'fighter', 'Osric', 'Recruit', 'Halberdier', 'Champion', NULL, 0, 4, 71,
        'His halberd is a hand longer than allowed. Nobody has come close enough to complain.'),
    (103, 1, 'fighter', 'Linnea', NULL, 'Dancer', 'Bladedancer', 'Swordmistress', 0, 54, 72,
        'Danced at court with bells on her wrists. The bells are gone, the steps are the same.'),
    (104, 1, 'guard', 'Garrick', 'Watchman', 'Sergeant', 'Shieldmaster', NULL, 0, 14, 70,
        'Twenty years at the north gate of Aldermoor. It has never been opened without his leave.'),
    (105, 1, 'guard', 'Doran', NULL, 'Smith', 'Hammerer', 'Forgemaster', 0, 45, 73,
        'Knows where every suit of armour breaks, because he made half of them.'),
    (106, 1, 'shooter', 'Kestrel', NULL, 'Falconer', 'Skywatcher', 'Stormrider', 0, 8, 64,
        'Nobody knows which of the two gives the orders, he or the falcon.'),
    (107, 1, 'fighter', 'Wren', 'Duellist', 'Swordswoman', 'Blademaster', 'Legend', 0, 62, 71,
        'Small, quick, and never late. She has fought forty duels and apologised after every one.'),
    (108, 1, 'shooter', 'Ysolt', NULL, NULL, 'Frostmage', 'Winterlady', 0, 40, 41,
        'Came down from the ice of Hollin with one bag. It was full of snow and never melts.'),
    (109, 1, 'shooter', 'Finn', 'Shepherd', 'Marksman', NULL, NULL, 0, 10, 64,
        'Kept wolves from his sheep with a sling. The longbow, he says, is just less work.'),

    -- Back row of the kingdom
    (191, 1, 'helper', 'Mira', 'Novice', 'Sister', 'Abbess', 'Saint', 0, 21, 60,
        'Sings to the wounded. Those who hear her twice tend to be careless in battle.'),
    (192, 1, 'helper', 'Alaric', 'Drummer', 'Minstrel', 'Bard', NULL, 0, 21, 61,
        'Knows one hundred songs about heroes and keeps one verse free in each.'),
    (193, 1, 'helper', 'Hesper', NULL, 'Alchemist', 'Firebrewer', 'Grandmaster', 0, 22, 63,
        'Has eyebrows on feast days only. Do not shake her flasks.'),
    (194, 1, 'helper', 'Tobin', 'Tinker', 'Engineer', 'Siegemaster', NULL, 0, 22, 64,
        'Built the crossbow towers of Deepholm from mine carts, a church bell and two clocks.'),
    (195, 1, 'helper', 'Nerys', NULL, 'Druid', 'Rootspeaker', NULL, 0, 21, 65,
        'Plants a seed wherever she fights. By now you could follow her through the whole war.'),
    (196, 1, 'helper', 'Neve', NULL, NULL, 'Icewitch', 'Snowqueen', 0, 21, 41,
        'Ysolt''s younger sister. One freezes things, the other cannot leave them whole.'),

    -- Leaders of the demons
    (161, 2, 'captain', 'Malgrim', NULL, 'Warlord', 'Tyrant', 'Overlord', 48, 16, 73,
        'First through the Ash Gate, and sure that all who came after him are late.'),
    (162, 2, 'mage', 'Vesper', NULL, 'Lady', 'Countess', 'Duchess', 42, 37, 66,
        'Invites her enemies to dinner before the battle. It saves her the battle.'),
    (163, 2, 'mage', 'Morvane', NULL, NULL, 'Whisperer', 'Hollowking', 26, 17, 67,
        'Was a king of Velmora once. The gate promised him that he would never die, and kept its word.'),
    (164, 2, 'captain', 'Grimhild', NULL, 'Raider', 'Siegelord', NULL, 25, 19, 74,
        'Carries the banner of every army that ran from her. It has become heavy.'),

    -- Front row of the demons
    (121, 2, 'shooter', 'Gnash', 'Imp', 'Firebrat', NULL, NULL, 0, 3, 73,
        'Bites first, asks later, forgets the answer.'),
    (122, 2, 'guard', 'Skarn', 'Brute', 'Crusher', 'Mountain', NULL, 0, 5, 70,
        'Was told to hold the bridge. He is still holding it, under one arm.'),
    (123, 2, 'fighter', 'Vexa', NULL, 'Harpy', 'Stormharpy', NULL, 0, 7, 72,
        'Nests on the highest towers and throws down whoever built them.'),
    (124, 2, 'guard', 'Molok', NULL, NULL, 'Golem', 'Colossus', 0, 23, 70,
        'Black glass from the floor of the Ash Gate. It remembers being a city.'),
    (125, 2, 'shooter', 'Rime', NULL, 'Wraith', 'Frostwraith', NULL, 0, 36, 66,
        'What the winter left behind on the pass of Hollin, and what the pass would like to lose.'),
    (126, 2, 'fighter', 'Cinder', 'Hound', 'Hellhound', NULL, NULL, 0, 9, 71,
        'Follows the smell of smoke. Where there is none, it brings its own.'),
    (127, 2, 'fighter', 'Nyx', NULL, NULL, 'Shade', 'Nightshade', 0, 15, 73,
        'You will not see her. That is the whole tale.'),

    -- Back row of the demons
    (197, 2, 'helper', 'Hexa', 'Hag', 'Witch', 'Nightwitch', NULL, 0, 22, 66,
        'Sells curses by the dozen. The thirteenth is free and meant for the buyer.'),
    (198, 2, 'helper', 'Murk', 'Wisp', 'Ghost', NULL, NULL, 0, 21, 67,
        'A light in the marsh that wants company.');

-- The ranks of all families, one row for each card. Where it can be won follows from its rank, later from the stories.
CREATE TEMP TABLE base(card_id, grade, race, role, name, hero_skill, active_skill, assist_skill, info, card_from);
INSERT INTO base
SELECT family * 10 + grade, grade, race, role, title || ' ' || name, hero_skill, active_skill, assist_skill, info,
       CASE WHEN race = 2 THEN 7 ELSE MIN(grade, 3) END
FROM (SELECT *, 1 AS grade, rank1 AS title FROM family
      UNION ALL SELECT *, 2, rank2 FROM family
      UNION ALL SELECT *, 3, rank3 FROM family
      UNION ALL SELECT *, 4, rank4 FROM family)
WHERE title IS NOT NULL;

-- Each star and each rank adds 15 %, and begins again at level 1; the levels up to the highest bring two fifths. So a
-- new star or rank overtakes the card before it about half-way.
INSERT INTO gs_card(
    card_id, card_type, race_id, color_level, name, atk, hp, sp, star, min_grade, max_grade, atk_up, hp_up, sp_up,
    cost, active_skill, assist_skill, hero_skill, description, status, atk_type)
SELECT card_id * 10 + star, r.card_type, b.race, grade, name,
       r.atk * growth / 100, r.hp * growth / 100, r.sp * growth / 100,
       star, 1, highest,
       r.atk * growth / highest / 25, r.hp * growth / highest / 25, r.sp * growth / highest / 25,
       4 * grade + star, active_skill, assist_skill, hero_skill, r.description, 1, r.atk_type
FROM (SELECT *, 5 * grade * (grade + 1) + 10 * star AS highest,
             CAST(100 * POW(1.15, (grade - 1) * (grade + 4) / 2 + star) AS INTEGER) AS growth
      FROM base, (SELECT 0 AS star UNION SELECT 1 UNION SELECT 2 UNION SELECT 3 UNION SELECT 4 UNION SELECT 5)) b
JOIN role r USING (role);

INSERT INTO gs_card_info(card_id, info, card_from, from_id)
SELECT card_id, info, card_from, NULL FROM base;

-- What cards are trained with. They cannot fight and cost no place in a group. Lists leave the first
-- word of their names out, as they do a rank.
CREATE TEMP TABLE material(card_id, name, hero_skill, info, card_from);
INSERT INTO material VALUES
    (1001, 'Ancient Skill Scroll', 10001, 'Raises one skill of any card. Exchanged for power fragments.', 4),
    (1002, 'Royal Skill Seal', 0, 'Put beside a Skill Scroll, it adds 20% to the chance of success.', 8),
    (1003, 'Fallen Star Tear', 0,
        'Raises any card that has learned all it can by one star. Exchanged for queen fragments.', 4),
    (1004, 'Shining Star Dust', 0, 'Put beside a Star Tear, it makes success more likely.', 8);

INSERT INTO gs_card(
    card_id, card_type, race_id, color_level, name, atk, hp, sp, star, min_grade, max_grade, atk_up, hp_up, sp_up,
    cost, active_skill, assist_skill, hero_skill, description, status, atk_type)
SELECT card_id * 10 + star, 4, 1, card_id % 10, name, 0, 0, 0, star, 1, 1, 0, 0, 0, 0, 0, 0, hero_skill, info, 1, 1
FROM material, (SELECT 0 AS star UNION SELECT 1 UNION SELECT 2 UNION SELECT 3 UNION SELECT 4 UNION SELECT 5);

INSERT INTO gs_card_info(card_id, info, card_from, from_id)
SELECT card_id, info, card_from, NULL FROM material;

DROP TABLE material;
DROP TABLE base;
DROP TABLE family;
DROP TABLE role;
