-- The skills. A card leads with its hero skill, fights in the front row with its active skill and helps from the
-- back row with its assist skill.

-- What a skill looks like: pictures in each phase (0 leaves the phase out), who plays it (rule) and its sound.
CREATE TEMP TABLE motion(name, effect, smove, istart, imove, iend, icontinue, rule, sound, ce);
INSERT INTO motion VALUES
    ('hit',      'attack',    'nomove', 6, 3, 0, 0, 0, 'sword/start',       NULL),
    ('shot hit', 'attack8',   'nomove', 6, 5, 0, 0, 0, 'sword/start',       NULL),
    ('strike',   'slash',     'nomove', 0, 0, 6, 0, 0, 'sword/start',       'burst'),
    ('shot',     'arrow',     'movex',  0, 4, 4, 0, 0, 'sword/start',       'burst'),
    ('fire',     'flame',     'nomove', 0, 0, 8, 0, 0, 'thunder/draw2',     'burst'),
    ('lightning', 'lightning', 'nomove', 0, 0, 7, 0, 0, 'thunder/draw1',    'burst'),
    ('frost',    'frost',     'nomove', 0, 0, 7, 0, 0, 'enchantment/start', NULL),
    ('vines',    'vines',     'nomove', 0, 0, 8, 0, 0, 'enchantment/start', NULL),
    ('venom',    'venom',     'nomove', 0, 0, 7, 0, 0, 'thunder/draw2',     NULL),
    ('blessing', 'magic',     'nomove', 8, 0, 0, 0, 2, 'inspire/start',     NULL),
    ('curse',    'magic',     'nomove', 8, 0, 0, 0, 3, 'thunder/draw2',     NULL),
    ('guard',    'shield',    'nomove', 8, 0, 0, 0, 2, 'enchantment/start', NULL),
    ('ward',     'shield',    'nomove', 8, 0, 0, 6, 2, 'enchantment/start', NULL);

CREATE TEMP TABLE tint(name, red, green, blue);
INSERT INTO tint VALUES
    ('gold', 255, 215, 90), ('red', 255, 80, 60), ('green', 120, 230, 110), ('blue', 110, 170, 255),
    ('violet', 190, 90, 230), ('white', 255, 255, 255);

-- kind: 0 hero, 1 active, 2 assist. echo: the motion of a skill that opens the battle and works on in its rounds.
-- reach: 0 one card, 2 a whole front row. The two numbers of the text are (base + level * up) / 10.
CREATE TEMP TABLE skill(id, kind, name, motion, echo, tint, reach, base, up, base1, up1, explain, state);
INSERT INTO skill VALUES
    -- Hero skills
    (6, 0, 'Light of Dawn', 'blessing', 'blessing', 'gold', 0, 600, 250, 20, 5,
        'Heals the leader by %d at the end of every round and lifts %d curses.', NULL),
    (20, 0, 'Shield Wall', 'guard', 'guard', 'blue', 2, 150, 20, 500, 100,
        'Parries %d%% of all blows against the front row and hits back for %d.', NULL),
    (25, 0, 'Banner of Dread', 'curse', 'curse', 'red', 2, 80, 12, 60, 10,
        'The enemy front row loses %d%% attack and %d%% speed.', NULL),
    (26, 0, 'Withering Word', 'curse', 'curse', 'violet', 2, 100, 15, 20, 2,
        'Healing in the enemy camp is weaker by %d%% for %d rounds.', NULL),
    (31, 0, 'Oath of Thorns', 'guard', 'guard', 'green', 2, 100, 15, -1, 0,
        'Every blow against the front row returns %d%% of its damage. Spells return %d%% as well.', NULL),
    (42, 0, 'Creeping Venom', 'venom', 'venom', NULL, 0, 400, 180, 30, 2,
        'Poisons the enemy leader: %d damage at the end of each of %d rounds.', NULL),
    (47, 0, 'Wind in the Sails', 'blessing', 'blessing', 'blue', 2, 100, 10, 100, 60,
        'The front row dodges %d%% of all blows and gains %d speed.', NULL),
    (48, 0, 'Blood Toll', 'curse', 'curse', 'red', 0, 500, 220, 200, 90,
        'The enemy leader pays %d health at the end of every round; the own leader gains %d.', NULL),
    (50, 0, 'Battle Cry', 'blessing', 'blessing', 'red', 2, 200, 120, 100, 40,
        'Opens the battle: the front row gains %d attack and %d speed.', NULL),
    (51, 0, 'Falling Star', 'fire', NULL, NULL, 2, 800, 300, 400, 150,
        'A star falls on the enemy: %d magic damage to the front row and %d to the leader.', NULL),

    -- Active skills of the kingdom
    (1, 1, 'Mirror of Light', 'guard', NULL, 'gold', 0, 200, 30, 400, 120,
        'Throws %d%% of a spell back at its caster, at least %d damage.', NULL),
    (2, 1, 'Twin Arrows', 'shot', NULL, NULL, 0, 300, 120, -1, 0,
        'Shoots twice: %d damage, then %d more.', NULL),
    (4, 1, 'Halberd Sweep', 'strike', NULL, NULL, 0, 200, 30, 600, 250,
        'With a chance of %d%% the blow strikes true for %d extra damage.', NULL),
    (8, 1, 'Falcon Dive', 'shot', NULL, NULL, 0, 500, 220, 300, 130,
        'Hits the foe in front for %d damage and the one behind for %d.', NULL),
    (10, 1, 'Long Shot', 'shot', NULL, NULL, 0, 700, 260, 100, 10,
        'Shoots from afar for %d damage; %d%% of the shots cannot be dodged.', NULL),
    (11, 1, 'Boarding Cut', 'strike', NULL, NULL, 0, 500, 220, 80, 10,
        'Cuts for %d damage and takes %d%% of it as health.', NULL),
    (12, 1, 'Arcane Bolt', 'lightning', NULL, NULL, 0, 700, 300, 100, 15,
        'A bolt of %d magic damage that ignores %d%% of all wards.', NULL),
    (13, 1, 'Bramble Whip', 'vines', NULL, NULL, 0, 450, 200, 60, 10,
        'Lashes for %d damage and slows the foe by %d%%.', NULL),
    (14, 1, 'Stone Stance', 'guard', 'guard', 'white', 0, 200, 30, 100, 20,
        'Takes %d%% less damage from blows and %d%% less from spells.', NULL),
    (18, 1, 'Runes of Iron', 'guard', 'guard', 'blue', 0, 250, 30, 800, 300,
        'Takes %d%% less damage from spells and gains %d health.', NULL),
    (40, 1, 'Ice Bind', 'frost', NULL, NULL, 0, 300, 25, 300, 120,
        'With a chance of %d%% freezes the foe for a round, for %d magic damage.',
        'Frozen with a chance of %d%%: no action this round, %d magic damage.'),
    (44, 1, 'Lion''s Charge', 'strike', NULL, NULL, 0, 600, 260, 50, 5,
        'Charges for %d extra damage, but drops the guard by %d%%.', NULL),
    (45, 1, 'Sunder', 'strike', NULL, NULL, 0, 400, 200, 100, 15,
        'Breaks armour: %d extra damage, and %d%% more from every later blow.', NULL),
    (54, 1, 'Whirl of Blades', 'strike', NULL, NULL, 2, 250, 110, -1, 0,
        'Strikes the whole front row: %d damage to the first foe and %d to each other.', NULL),
    (62, 1, 'Duellist''s Thrust', 'strike', NULL, NULL, 0, 250, 35, 700, 280,
        'With a chance of %d%% finds the gap in the armour for %d extra damage.', NULL),

    -- Active skills of the demons
    (3, 1, 'Fire Spit', 'fire', NULL, NULL, 0, 350, 150, 100, 40,
        'Spits fire for %d magic damage; it burns on for %d.', NULL),
    (5, 1, 'Crushing Fist', 'strike', NULL, NULL, 0, 600, 240, 100, 10,
        'Strikes for %d extra damage and stuns with a chance of %d%%.', NULL),
    (7, 1, 'Talon Dive', 'strike', NULL, NULL, 0, 450, 200, 60, 10,
        'Dives on the foe for %d extra damage and dodges %d%% of the answers.', NULL),
    (9, 1, 'Burning Bite', 'fire', NULL, NULL, 0, 400, 180, 80, 10,
        'Bites for %d damage and takes %d%% of it as health.', NULL),
    (15, 1, 'Night Blade', 'strike', NULL, NULL, 0, 300, 35, 600, 260,
        'With a chance of %d%% strikes from the dark for %d extra damage.', NULL),
    (16, 1, 'Cleaver of Woe', 'strike', NULL, NULL, 0, 650, 270, 60, 10,
        'Cleaves for %d extra damage and weakens the foe''s attack by %d%%.', NULL),
    (17, 1, 'Soul Rend', 'curse', NULL, 'violet', 0, 600, 280, 80, 12,
        'Tears at the soul: %d magic damage, and %d%% less healing.', NULL),
    (19, 1, 'Gatebreaker', 'strike', NULL, NULL, 0, 500, 240, 200, 20,
        'Rams for %d extra damage and breaks %d%% of the foe''s guard.', NULL),
    (23, 1, 'Obsidian Hide', 'guard', 'guard', 'violet', 0, 300, 25, 50, 5,
        'Takes %d%% less damage from spells and %d%% less from blows.', NULL),
    (36, 1, 'Frozen Mirror', 'ward', 'guard', 'blue', 0, 150, 25, 300, 100,
        'Returns %d%% of every spell, and %d magic damage on top.',
        'Spells against this card return %d%%, and %d magic damage on top.'),
    (37, 1, 'Veil of Thorns', 'ward', 'guard', 'red', 0, 200, 25, 200, 80,
        'Returns %d%% of every spell and drinks %d health from its caster.',
        'Spells against this card return %d%% and cost their caster %d health.'),

    -- Active skills of those who would rather stand behind
    (21, 1, 'Staff Blow', 'strike', NULL, NULL, 0, 150, 60, -1, 0,
        'A blow with the staff: %d extra damage, or %d to the knees.', NULL),
    (22, 1, 'Thrown Knife', 'shot', NULL, NULL, 0, 200, 80, 100, 10,
        'Throws a knife for %d extra damage; %d%% hit twice.', NULL),

    -- Assist skills
    (41, 2, 'Shatter', 'frost', NULL, NULL, 0, 800, 350, 100, 20,
        'When the card in front freezes a foe, the ice bursts for %d damage; %d%% reach the card behind.', NULL),
    (60, 2, 'Healing Song', 'blessing', NULL, 'green', 0, 500, 220, 50, 10,
        'Heals the leader by %d and raises the front card''s health by %d%%.', NULL),
    (61, 2, 'March of the Brave', 'blessing', NULL, 'red', 0, 150, 80, 50, 20,
        'The card in front gains %d attack and %d speed.', NULL),
    (63, 2, 'Fire Flask', 'fire', NULL, NULL, 0, 400, 200, 100, 60,
        'Throws a flask for %d magic damage; the fire burns on for %d.', NULL),
    (64, 2, 'Covering Fire', 'shot', NULL, NULL, 0, 350, 170, 60, 8,
        'Shoots over the front row for %d damage and spoils %d%% of the foe''s blows.', NULL),
    (65, 2, 'Root Snare', 'vines', NULL, NULL, 0, 150, 20, 200, 90,
        'With a chance of %d%% roots hold the foe for a round, for %d damage.',
        'Held by roots with a chance of %d%%: no action this round, %d damage.'),
    (66, 2, 'Evil Eye', 'curse', NULL, 'violet', 0, 80, 12, 60, 10,
        'The foe in front loses %d%% attack and %d%% speed.', 'Under the evil eye: %d%% less attack, %d%% less speed.'),
    (67, 2, 'Soul Siphon', 'curse', NULL, 'green', 0, 350, 170, -1, 0,
        'Draws %d health from the foe and gives %d to the leader.', NULL),
    (70, 2, 'Watchful Friend', 'guard', NULL, 'blue', 0, 60, 8, 100, 60,
        'The card in front takes %d%% less damage and gains %d health.', NULL),
    (71, 2, 'Helping Hand', 'blessing', NULL, 'red', 0, 100, 60, 30, 5,
        'The card in front gains %d attack; %d%% of its blows strike true.', NULL),
    (72, 2, 'Quick Signal', 'blessing', NULL, 'gold', 0, 80, 40, 40, 5,
        'The card in front gains %d speed and dodges %d%% more blows.', NULL),
    (73, 2, 'Choking Smoke', 'venom', NULL, NULL, 0, 50, 8, 150, 70,
        'Smoke spoils %d%% of the foe''s blows and burns for %d damage.', NULL),
    (74, 2, 'Rain of Embers', 'fire', NULL, NULL, 2, 150, 80, -1, 0,
        'Embers fall on the enemy front row: %d magic damage to the first foe and %d to each other.', NULL),

    -- Plain blows, and the picture that stands for any skill
    (11001, 1, 'Blow', 'hit', NULL, NULL, 0, 0, 0, 0, 0, NULL, NULL),
    (11008, 1, 'Bolt', 'shot hit', NULL, NULL, 0, 0, 0, 0, 0, NULL, NULL),
    (10001, 1, 'Any Skill', 'blessing', NULL, 'white', 0, 10, 0, -1, 0,
        'Raises any skill of any card: %d scroll, %d step.', NULL);

-- A skill that works on in the rounds has a second row, a thousand higher.
INSERT INTO skill
SELECT id + 1000, kind, name, echo, NULL, tint, reach, base, up, base1, up1, explain, state
FROM skill WHERE echo IS NOT NULL;

INSERT INTO gs_skill(
    skill_id, name, effect, description, ispeed, smove, istart, ieffect, imove, iend, imovetime, idelay,
    beffectrepeat, bstart, beffect, bmove, bend, bwaitstart, bwaiteffect, bwaitmove, bwaitend,
    iwaitstart, iwaiteffect, iwaitmove, iwaitend, fxstart1, fystart1, fxmove1, fymove1, fxmove2, fymove2,
    fxend1, fyend1, color1, color2, color3, rule, fx1, fy1, fx2, fy2, status, type, scene, iendtime, pic,
    explain, explainbase, explainup, explainbase1, explainup1, step, scope, period,
    saudio1, saudio2, iaudio1, iaudio2, skilltype, ce, icewaittime, ice, icestep, bcontinue, icontinue, explain2)
SELECT
    s.id, s.name, m.effect, s.name, 10, m.smove, m.istart, 0, m.imove, m.iend, m.imove, 0,
    0, m.istart > 0, 0, m.imove > 0, m.iend > 0, m.istart > 0, 0, m.imove > 0, m.iend > 0,
    0, 0, 0, 0, 0, 0, 0, 0, 0, 0,
    0, 0, IFNULL(t.red, 255), IFNULL(t.green, 255), IFNULL(t.blue, 255), m.rule, 0, 0, 0, 0, NULL,
    CASE s.kind WHEN 2 THEN 2 ELSE 1 END,
    CASE s.id WHEN 51 THEN 'battle/bg/hilln.jpg' END, 0,
    'cards/skill/' || CASE WHEN s.id BETWEEN 1000 AND 1999 THEN s.id - 1000 ELSE s.id END || '.png',
    s.explain, s.base, s.up, s.base1, s.up1, s.echo IS NOT NULL, NULL, CASE WHEN m.icontinue > 0 THEN 2 ELSE 1 END,
    m.sound, NULL, 0, 0, s.kind, m.ce, 0, CASE WHEN m.ce IS NOT NULL THEN 5 ELSE 0 END, s.reach,
    m.icontinue > 0, m.icontinue, IFNULL(s.state, s.explain)
FROM skill s JOIN motion m ON m.name = s.motion LEFT JOIN tint t ON t.name = s.tint;

DROP TABLE skill;
DROP TABLE tint;
DROP TABLE motion;
