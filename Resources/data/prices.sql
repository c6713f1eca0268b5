-- What the player can buy more of, for money: each purchase of a kind has its own step, price and question.
-- Kinds: 1 card group, 2 room for cards, 3 god skill, 4 arena fights, 5 arena rest, 6 move, 7 tower tries.
-- The god skill (3) and the arena rest (5) are priced by the minutes left; theirs is the price of the first.

INSERT INTO gs_consume(type, num, cost, description) VALUES
    (1, 1, 100, 'Open another card group?'),
    (1, 2, 200, 'Open another card group?'),
    (2, 1, 100, 'Make room for more cards?'),
    (2, 2, 200, 'Make room for more cards?'),
    (3, 1, 10, 'Call on the gods again at once?'),
    (5, 1, 10, 'Fight again without a rest?');

-- Steps that grow dearer, up to the last one.
WITH RECURSIVE
    kind(type, last, first_cost, rise, description) AS (VALUES
        (4, 20, 20, 10, 'Buy more arena fights?'),
        (6, 11, 20, 20, 'Buy more stamina?'),
        (7, 10, 50, 50, 'Buy another try at the tower?')),
    step(type, num) AS (
        SELECT type, 1 FROM kind
        UNION ALL SELECT type, num + 1 FROM step JOIN kind USING (type) WHERE num < last)
INSERT INTO gs_consume(type, num, cost, description)
SELECT type, num, first_cost + (num - 1) * rise, description FROM step JOIN kind USING (type) ORDER BY type, num;

-- The look of each kind of goods in the shop. Equipment (10) brings its own picture.
INSERT INTO gs_shop(goods_id, equipment_pic, description) VALUES
    (1, 'equipment/6/201.png', 'A Normal Voucher: calls a volunteer to your banner.'),
    (2, 'equipment/6/202.png', 'A Knight Voucher: calls a proven fighter.'),
    (3, 'equipment/6/203.png', 'A King Voucher: heroes answer it.'),
    (4, 'equipment/6/204.png', 'An Event Voucher, for the heroes of the running event.'),
    (5, 'shop/goods/card.png', 'A hero who joins you at once.'),
    (6, 'shop/goods/move.png', 'Provisions: stamina for your army.'),
    (7, 'shop/goods/reel.png', 'Reels, to enter the stories.'),
    (8, 'shop/goods/cardexp.png', 'Experience for your cards.'),
    (9, 'shop/goods/elf.png', 'An elf who stays at your side. Feed her well.'),
    (11, 'equipment/6/206.png', 'Power Fragments, for Skill Scrolls.'),
    (12, 'equipment/6/205.png', 'Queen Fragments, for Star Tears.');
