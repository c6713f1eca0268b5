-- Finds what does not fit together in demo.db: every line it prints is a fault.

-- Names without a thing
SELECT 'card ' || card_id || ' has unknown skill ' || skill
FROM (SELECT card_id, hero_skill AS skill FROM gs_card UNION ALL SELECT card_id, active_skill FROM gs_card
      UNION ALL SELECT card_id, assist_skill FROM gs_card)
WHERE skill != 0 AND skill NOT IN (SELECT skill_id FROM gs_skill);

SELECT thing || ' names unknown card ' || card_id
FROM (SELECT 'story ' || story_id AS thing, card_id FROM gs_story
      UNION ALL SELECT 'level ' || level_id, monster_id FROM gs_story_level
      UNION ALL SELECT 'level ' || level_id, card_id FROM gs_story_level
      UNION ALL SELECT 'level ' || level_id, reward_card_id FROM gs_story_level
      UNION ALL SELECT 'line ' || data_id, card_id FROM gs_story_data
      UNION ALL SELECT 'task ' || task_id, card_id FROM gs_task
      UNION ALL SELECT 'topic', card_id FROM gs_topic
      UNION ALL SELECT 'card info', card_id * 10 FROM gs_card_info
      UNION ALL SELECT 'the game', column1 FROM (VALUES
          (10010), (10020), (10030), (10040), (10710), (15110), (15111), (15112), (15231), (15640), (19110)))
WHERE card_id IS NOT NULL AND card_id NOT IN (SELECT card_id FROM gs_card);

SELECT 'level ' || level_id || ' leads to unknown level ' || next
FROM (SELECT level_id, victory_level_id AS next FROM gs_story_level
      UNION ALL SELECT level_id, failure_level_id FROM gs_story_level)
WHERE next IS NOT NULL AND next NOT IN (SELECT level_id FROM gs_story_level);

SELECT 'level ' || level_id || ' lies in no node of its story' FROM gs_story_level l
WHERE story_id != 1999001
  AND NOT EXISTS (SELECT 1 FROM gs_story_node n WHERE n.node_id = l.node_id AND n.story_id = l.story_id);

SELECT 'node ' || node_id || ' lies in no story, or has no level' FROM gs_story_node n
WHERE story_id NOT IN (SELECT story_id FROM gs_story) OR node_id NOT IN (SELECT node_id FROM gs_story_level);

SELECT 'line ' || data_id || ' belongs to no level of its story' FROM gs_story_data d
WHERE NOT EXISTS (SELECT 1 FROM gs_story_level l WHERE l.level_id = d.level_id AND l.story_id = d.story_id);

SELECT 'card info ' || card_id || ' names no story' FROM gs_card_info
WHERE (card_from IN (5, 6)) != IFNULL(from_id IN (SELECT story_id FROM gs_story), 0);

-- Things that are incomplete
SELECT 'card ' || (card_id / 10) || ' lacks a star, its grade or its tale' FROM gs_card
GROUP BY card_id / 10
HAVING COUNT(DISTINCT star) != 6 OR SUM(star != card_id % 10) OR SUM(color_level != card_id / 10 % 10)
    OR card_id / 10 NOT IN (SELECT card_id FROM gs_card_info);

-- A new star or rank begins at level 1. It has to overtake about half-way, and to end stronger.
WITH grown AS (SELECT *, atk + atk_up * max_grade / 10 AS most_atk, hp + hp_up * max_grade / 10 AS most_hp,
                      sp + sp_up * max_grade / 10 AS most_sp, hp + hp_up * max_grade * 6 / 100 AS soon_hp
               FROM gs_card WHERE card_type != 4)
SELECT 'card ' || next.card_id || ' overtakes ' || card.card_id || ' before it late or never'
FROM grown card JOIN grown next ON next.card_id = CASE WHEN card.star <= card.color_level THEN card.card_id + 1
                                                       WHEN card.star = card.color_level + 1
                                                       THEN (card.card_id / 10 + 1) * 10 END
WHERE next.soon_hp <= card.most_hp OR next.most_atk <= card.most_atk OR next.most_sp <= card.most_sp;

SELECT 'skill ' || skill_id || ' goes on in the rounds as ' || (skill_id + 1000) || ', which is missing' FROM gs_skill
WHERE step = 1 AND skill_id < 1000 AND skill_id + 1000 NOT IN (SELECT skill_id FROM gs_skill);

SELECT 'skill ' || skill_id || ' does not explain itself with two numbers'
FROM (SELECT skill_id, explain AS text FROM gs_skill UNION ALL SELECT skill_id, explain2 FROM gs_skill)
WHERE REPLACE(text, '%%', '') NOT LIKE '%\%d%\%d%' ESCAPE '\'
   OR LENGTH(REPLACE(text, '%%', '')) - LENGTH(REPLACE(REPLACE(text, '%%', ''), '%', '')) != 2;

SELECT 'level ' || level_id || ' has a description without lines, or lines without a description' FROM gs_story_level
WHERE (description IS NOT NULL) != (level_id IN (SELECT level_id FROM gs_story_data));

SELECT 'price ' || type || ' skips a step' FROM gs_consume GROUP BY type HAVING MIN(num) != 1 OR MAX(num) != COUNT(*);

SELECT 'task ' || task_id || ' gives vouchers that recruit nobody' FROM gs_task
WHERE normal % 100 OR knight % 100 OR king % 10;

SELECT 'task ' || task_id || ' leads nowhere, or gives a card that it does not name' FROM gs_task
WHERE seek NOT BETWEEN 1 AND 10 OR (reward_type = 4) != (card_id IS NOT NULL);

SELECT 'task ' || task_id || ' promises a place in the card groups, but none opens then' FROM gs_task
WHERE reward_type = 1 AND (task_type != 1 OR param NOT IN (3, 5, 10));

SELECT 'task ' || task_id || ' asks for a floor above the tower''s ninth' FROM gs_task WHERE task_type = 7 AND param > 9;

SELECT thing || ' is missing'
FROM (SELECT 'skill ' || column1 AS thing, column1 IN (SELECT skill_id FROM gs_skill) AS there
      FROM (VALUES (40), (1006), (1026), (1037), (1042), (1048), (10001), (11001), (11008))
      UNION ALL SELECT 'level ' || column1, column1 IN (SELECT level_id FROM gs_story_level)
      FROM (VALUES (15140010101), (15140010105), (15140010107), (15140010108), (15540010101), (15640010101))
      UNION ALL SELECT 'the first level''s line', 15140010101 IN (SELECT level_id FROM gs_story_data)
      UNION ALL SELECT 'item ' || column1, column1 IN (SELECT equipment_id FROM gs_warehouse)
      FROM (VALUES (501), (502), (503), (701), (702), (703), (704), (705), (706))
      UNION ALL SELECT 'task ' || column1, column1 IN (SELECT task_id FROM gs_task) FROM (VALUES (136), (137))
      UNION ALL SELECT 'topic of kind ' || column1, column1 IN (SELECT type FROM gs_topic WHERE card_id IS NULL)
      FROM (VALUES (0), (1), (3), (5), (8), (10), (14))
      UNION ALL SELECT 'trial of type ' || column1,
                       column1 IN (SELECT type FROM gs_story_level WHERE story_id = 1999001)
      FROM (VALUES (1), (2), (3), (4)))
WHERE NOT there;

-- Things that are there twice
SELECT thing || ' is there twice'
FROM (SELECT 'card ' || card_id AS thing FROM gs_card UNION ALL SELECT 'card info ' || card_id FROM gs_card_info
      UNION ALL SELECT 'skill ' || skill_id FROM gs_skill UNION ALL SELECT 'item ' || equipment_id FROM gs_warehouse
      UNION ALL SELECT 'story ' || story_id FROM gs_story UNION ALL SELECT 'node ' || node_id FROM gs_story_node
      UNION ALL SELECT 'level ' || level_id FROM gs_story_level UNION ALL SELECT 'line ' || data_id FROM gs_story_data
      UNION ALL SELECT 'task ' || task_id FROM gs_task UNION ALL SELECT 'goods ' || goods_id FROM gs_shop)
GROUP BY thing HAVING COUNT(*) > 1;

-- Pictures: pictures.tsv lists all that the rows name.
.mode tabs
.import --schema temp pictures.tsv picture

CREATE TEMP VIEW named(path) AS
    SELECT pic FROM gs_skill
    UNION SELECT scene FROM gs_skill WHERE scene IS NOT NULL
    UNION SELECT 'effects/' || effect || '/start/0000{1..' || istart || '}.png' FROM gs_skill WHERE bstart
    UNION SELECT 'effects/' || effect || '/' || smove || '/0000{1..' || imove || '}.png' FROM gs_skill WHERE bmove
    UNION SELECT 'effects/' || effect || '/end/0000{1..' || iend || '}.png' FROM gs_skill WHERE bend
    UNION SELECT 'effects/' || effect || '/continue/0000{1..' || icontinue || '}.png' FROM gs_skill WHERE bcontinue
    UNION SELECT 'effects/' || ce || '/0000{1..' || ice || '}.png' FROM gs_skill WHERE ce IS NOT NULL
    UNION SELECT printf('cards/%d/%02d/{', card_id / 10000, card_id / 100 % 100) || MIN(color_level) || '..'
                 || MAX(color_level) || '}/' || file
          FROM gs_card, (SELECT 'card.jpg' AS file UNION SELECT 'body.png' UNION SELECT 'head.png')
          GROUP BY card_id / 100, file
    UNION SELECT 'elves/' || elves_id || '/face.png' FROM gs_elves
    UNION SELECT equipment_pic || '.png' FROM gs_warehouse
    UNION SELECT equipment_pic FROM gs_shop
    UNION SELECT img_path FROM gs_help
    UNION SELECT pic_file FROM gs_story
    UNION SELECT 'story/' || image || '.jpg' FROM gs_story_node
    UNION SELECT 'bg/image/' || image || '.png' FROM gs_story_level
    UNION SELECT 'bg/image/' || image || 'down.png' FROM gs_story_level WHERE story_id = 1999001
    UNION SELECT scene FROM gs_story_level
    UNION SELECT scene FROM gs_story_data WHERE scene IS NOT NULL;

SELECT 'data/pictures.tsv lacks ' || path FROM named WHERE path NOT IN (SELECT path FROM picture);
SELECT 'data/pictures.tsv lists ' || path || ', which nothing names' FROM picture WHERE path NOT IN (SELECT path FROM named);
