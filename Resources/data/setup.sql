-- setup.db: what the player has chosen on this phone.

CREATE TABLE ts_setup(id TEXT PRIMARY KEY, name TEXT);

INSERT INTO ts_setup(id, name) VALUES
    ('music', '1'),
    ('effect', '1'),
    ('help', '1'),
    ('speed', '1'),
    ('showbreak', '1');
