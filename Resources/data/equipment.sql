-- What lies in the store: vouchers to recruit with (type 0), equipment for a card group (1) and fruit for the elf (2).
-- The pictures are numbered from 1 in their folder.
--
-- Equipment belongs to the class that its last two digits name: 1 protects, 2 strikes, 3 is quick, 4 does some of each.
-- The higher the id, the better; players see only their best piece of each class.

CREATE TEMP TABLE item(id, name, type, level, description, hp, atk, sp, gold, arena_point, exp);
INSERT INTO item VALUES
    (501, 'Moon Berry',    2, 0, 'Sweet and small. The elf eats it whole.', 0, 0, 0, 100, NULL, 10),
    (502, 'Sun Pear',      2, 0, 'Warm to the touch, even at night.',       0, 0, 0, 500, NULL, 50),
    (503, 'Star Apple',    2, 0, 'Grows once a year on the oldest tree of the Elderwood.', 0, 0, 0, 2000, NULL, 200),

    (601, 'Oak Buckler',       1, 1,
        'Carved from the door of the first inn that burned.',      120,  0,  0,   300, 100, NULL),
    (602, 'Miller''s Axe',     1, 1,
        'Made for wood. Good enough for imps.',                      0, 20,  0,   300, 100, NULL),
    (603, 'Running Shoes',     1, 1,
        'Worn out by someone who got away.',                         0,  0, 12,   300, 100, NULL),
    (801, 'Watchman''s Mail',  1, 2,
        'Heavy, rusty and never once pierced.',                    280,  0,  0,   900, 300, NULL),
    (802, 'Ranger''s Bow',     1, 2,
        'The string is elf hair. Do not ask how she got it.',        0, 45,  6,   900, 300, NULL),
    (803, 'Courier''s Cloak',  1, 2,
        'Always a little ahead of the wind.',                       60,  0, 25,   900, 300, NULL),
    (901, 'Deepholm Plate',    1, 3,
        'Dwarf steel, folded forty times and dented once.',        560, 10,  0,  2700, 800, NULL),
    (902, 'Corsair''s Sabre',  1, 3,
        'Isolde''s second best. She wants it back.',                 0, 95, 10,  2700, 800, NULL),
    (903, 'Falconer''s Glove', 1, 3,
        'The falcon comes with it, if it likes you.',              100, 30, 45,  2700, 800, NULL),
    (904, 'Bladedancer''s Bells', 1, 3,
        'Whoever hears them has already been hit.',              80, 60, 30,  2700, 800, NULL),
    (1001, 'Elderwood Shield',  1, 4,
        'Still grows. Water it on feast days.',                   1050, 20, 10,  8000, 2000, NULL),
    (1002, 'Starfall Staff',    1, 4,
        'A piece of the sky on a piece of ash.',                   150, 190, 20,  8000, 2000, NULL),
    (1003, 'Stormrider''s Spurs', 1, 4,
        'Nobody has seen what they are meant for.',              200, 60, 90,  8000, 2000, NULL),
    (1004, 'Vesper''s Ring',    1, 4,
        'Drinks a little from everyone it touches.',               600, 120, 0,  8000, 2000, NULL),
    (1101, 'Crown of Aldermoor', 1, 5,
        'Made of bridge nails, for the man who held it.',        1600, 160, 60, 24000, 5000, NULL),
    (1102, 'Hollow Blade',      1, 5,
        'The sword of the king who never died.',                   300, 380, 40, 24000, 5000, NULL),
    (1104, 'Queen''s Lantern',  1, 5,
        'Where it burns, the kingdom stands.',                    1200, 120, 150, 24000, 5000, NULL),

    (701, 'Normal Voucher',    0, 0,
        'Calls a volunteer of the first ranks to your banner.',      0, 0, 0, NULL, NULL, NULL),
    (702, 'Knight Voucher',    0, 0,
        'Calls a proven fighter, sometimes a famous one.',           0, 0, 0, NULL, NULL, NULL),
    (703, 'King Voucher',      0, 0,
        'Sealed by the crown. Heroes answer it.',                    0, 0, 0, NULL, NULL, NULL),
    (704, 'Event Voucher',     0, 0,
        'Exchanged for the heroes of the running event.',            0, 0, 0, NULL, NULL, NULL),
    (705, 'Queen Fragment',    0, 0,
        'A splinter of the lantern. A hundred make a Star Tear.',    0, 0, 0, NULL, NULL, NULL),
    (706, 'Power Fragment',    0, 0,
        'A torn page. A hundred make a Skill Scroll.',               0, 0, 0, NULL, NULL, NULL);

INSERT INTO gs_warehouse(
    equipment_id, equipment_name, equipment_pic, equipment_type, equipment_level, description, hp_up, atk_up, sp_up,
    sell_gold_price, arena_point_price, exp)
SELECT id, name, 'equipment/6/' || (id - 500), type, level, description, hp, atk, sp, gold, arena_point, exp FROM item;

DROP TABLE item;
