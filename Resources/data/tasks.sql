-- The tasks. type: 1 daily, 2 arena, 3 main line. seek tells where a task is done: 1 world map, 2 calls for help,
-- 3 hero trials, 4 arena, 5 stories, 6 training, 7 recruitment, 8 elf, 9 demon tower, 10 shop.

-- Daily tasks give points (value); a hundred of them earn the day's gift.
INSERT INTO gs_task(
    task_id, type, name, content, gold, money, normal, knight, king, special, power, queen, move, reel, card_exp,
    arena_point, reward_type, value, description, star, param, task_type, seek)
SELECT column1, 1, column2, column3, column4, 0, 0, 0, 0, 0, 0, 0, column5, column6, column7, 0, 0, column8, column3,
       1, column9, 20 + column1, column1
FROM (VALUES
    (1, 'Patrol',        'Win three battles on the world map.',           300, 0, 0,   0, 15, 3),
    (2, 'Good Neighbour', 'Answer a call for help on the world map.',     300, 0, 0,   0, 15, 1),
    (3, 'Old Masters',   'Pass a hero trial.',                            500, 0, 0,   0, 10, 1),
    (4, 'Challenger',    'Fight three times in the arena.',               300, 0, 0,   0, 15, 3),
    (5, 'Tales of Old',  'Win three battles in the stories.',             300, 5, 0,   0, 15, 3),
    (6, 'Practice',      'Train a card.',                                   0, 0, 0, 500, 10, 1),
    (7, 'New Faces',     'Recruit a card.',                               300, 0, 0,   0, 10, 1),
    (8, 'Elf Breakfast', 'Feed your elf.',                                300, 0, 0,   0, 10, 1),
    (9, 'Climber',       'Pass three floors of the demon tower.',           0, 0, 2,   0, 15, 3),
    (10, 'Shopping',     'Buy something in the shop.',                    300, 0, 0,   0, 10, 1));

-- Lines of tasks that follow one another. The goal is the first one times the step, or grows by its square (steep).
-- In the text, %d is the goal. Line 16 counts anew after each reward.
CREATE TEMP TABLE line(first_id, task_type, type, seek, name, content, steps, first_goal, steep, gold, card_exp, reel);
INSERT INTO line VALUES
    (101, 1, 3, 5, 'Rising Star', 'Reach level %d.',                            8, 5, 0, 500, 0, 0),
    (111, 2, 3, 5, 'Storyteller', 'Win %d levels in the stories.',         6, 8, 0, 400, 300, 2),
    (121, 3, 3, 7, 'Full Banner', 'Own %d different cards.',                    6, 10, 0, 300, 500, 0),
    (131, 9, 3, 6, 'Drillmaster', 'Train your cards %d times.',             5, 3, 1, 200, 600, 0),
    (141, 7, 3, 9, 'Stair Climber', 'Pass floor %d of the demon tower.',    3, 3, 0, 600, 0, 1),
    (151, 8, 3, 8, 'Well Fed', 'Raise your elf to level %d.',                   5, 5, 0, 500, 0, 0),
    (161, 16, 3, 1, 'Demon Hunter', 'Win %d more battles on the world map.',    6, 5, 1, 500, 300, 0),
    (201, 4, 2, 4, 'Arena Name', 'Win %d fights in the arena.',           6, 3, 1, 400, 0, 0);

WITH RECURSIVE step(first_id, star) AS (
    SELECT first_id, 1 FROM line
    UNION ALL SELECT first_id, star + 1 FROM step JOIN line USING (first_id) WHERE star < steps)
INSERT INTO gs_task(
    task_id, type, name, content, gold, money, normal, knight, king, special, power, queen, move, reel, card_exp,
    arena_point, reward_type, value, description, star, param, task_type, seek)
SELECT first_id + star - 1, type, name, printf(content, goal), gold * star,
       CASE WHEN star > 3 THEN 20 ELSE 0 END, 0, 100 * (star = 3), 10 * (star = 6), 0, 0, 0, 0, reel * star,
       card_exp * star, CASE type WHEN 2 THEN 50 * star ELSE 0 END, 0, goal, name, star, goal, task_type, seek
FROM (SELECT line.*, step.star, first_goal * star * CASE steep WHEN 1 THEN star ELSE 1 END AS goal
      FROM step JOIN line USING (first_id));

DROP TABLE line;

-- Two lessons in training. Each is paid at once, with the material that raises Rowan further.
INSERT INTO gs_task(
    task_id, type, name, content, gold, money, normal, knight, king, special, power, queen, move, reel, card_exp,
    arena_point, card_id, card_num, reward_type, value, description, star, param, task_type, seek)
SELECT column1, 3, column2, column3, 2000, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, column4, 1, 4, 1, column2, 1, 1, column5, 6
FROM (VALUES
    (136, 'First Lesson',  'Raise Rowan to his highest level.',                15110, 5),
    (137, 'Second Lesson', 'Raise Rowan with two stars to his highest level.', 10030, 6));

-- One task is finished early, so that the lesson about tasks does not hold up those that wait for later levels.
UPDATE gs_task SET content = 'Win 4 levels in the stories.', value = 4, param = 4 WHERE task_id = 111;

-- Some steps reward a card, a place in the deck or more room instead.
UPDATE gs_task SET reward_type = 4, card_id = 10720, card_num = 1 WHERE task_id = 113;
UPDATE gs_task SET reward_type = 1 WHERE task_id = 102;
UPDATE gs_task SET reward_type = 2 WHERE task_id = 123;
UPDATE gs_task SET reward_type = 3 WHERE task_id = 106;
