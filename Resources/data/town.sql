-- The elf at the player's side, what is said in passing, and the pages of the help browser.

INSERT INTO gs_elves(elves_id, name, description) VALUES
    (1, 'Lumi',
     'Fell out of the lantern when it went dark, and has been looking for a place to sit ever since. '
     || 'Yours will do. She lends the front row her strength.');

INSERT INTO gs_help(id, img_path, help_title) VALUES
    (1, 'composite/help/mainsence.jpg', 'The Town'),
    (2, 'composite/help/cardgroup.jpg', 'Card Groups'),
    (3, 'composite/help/fight.jpg', 'Battles'),
    (4, 'composite/help/train.jpg', 'Training'),
    (5, 'composite/help/draw.jpg', 'Recruitment'),
    (6, 'composite/help/zone.jpg', 'The World Map'),
    (7, 'composite/help/opera.jpg', 'The Stories');

-- Types 0 and 1 are said at home, 1 seldom. The others are advice after a lost battle: 5 for beginners and in the
-- stories, 3 on the world map, 8 in the arena, 10 in the hero trials, 14 in the demon tower.
INSERT INTO gs_topic(type, card_id, content) VALUES
    (0, NULL, 'The smith says good morning. He says it to his anvil, but he means you.'),
    (0, NULL, 'Tamsin has brought venison. Please do not ask whose.'),
    (0, NULL, 'Someone has fed the falcon. Someone is missing a glove.'),
    (0, NULL, 'The recruiting office is open. It always is, the door burned down.'),
    (0, NULL, 'Cards that stand in a group are never used up in training.'),
    (0, NULL, 'Have you looked at your tasks today? The reward will not fetch itself.'),
    (0, NULL, 'Alaric is looking for a word that rhymes with commander.'),
    (0, NULL, 'It smells of Hesper''s kitchen. Stay away from the windows.'),
    (1, NULL, 'If you keep standing here, the pigeons will start to like you.'),
    (1, NULL, 'I can count to a thousand. Shall I? One. Two...'),
    (1, NULL, 'Are you asleep? The demons are not.'),

    (5, NULL, 'A leader fights better with friends: fill all three places of the front row.'),
    (5, NULL, 'Your cards can learn. Visit the training hall and raise their levels.'),
    (5, NULL, 'Put a helper behind your strongest fighter. Mira''s song has saved many.'),
    (5, NULL, 'A hero at the highest level can be raised by a star.'),
    (3, NULL, 'Ask for help on the world map: others may join your fight.'),
    (3, NULL, 'Strong demons wander. Pick one of your own size first.'),
    (3, NULL, 'Call on the gods before a hard fight: they make your cards stronger.'),
    (8, NULL, 'Look at your opponent''s group before you challenge. The front row decides.'),
    (8, NULL, 'Equipment counts in the arena too. Does your group wear any?'),
    (10, NULL, 'The masters know one answer to every group. Come back with another one.'),
    (10, NULL, 'Skills win trials. Train the skill that you use most.'),
    (14, NULL, 'Each floor has its own guard. Change your group before you climb on.'),
    (14, NULL, 'A well-fed elf lends more strength. She likes Star Apples.');
