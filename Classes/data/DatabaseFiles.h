#pragma once

/// Puts the databases that the game is given ("demo.db", "setup.db") into the writable folder, where one is not there
/// yet; call it before anything else asks for local data. What the player already has is never touched. A copy that
/// breaks off leaves nothing behind, is said in the log, and is tried again at the next start.
void installDatabases();
