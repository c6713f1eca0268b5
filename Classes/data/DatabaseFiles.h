#pragma once

/// Puts the databases that the game is given ("demo.db", "setup.db") into the writable folder; call it before anything
/// else asks for local data.
///
/// A file that is missing or cannot be read is replaced. So is a "demo.db" whose world differs from the given one, as
/// it does after an update; the tables that this device keeps of its players move over. A copy that breaks off leaves
/// things as they were, is said in the log, and is tried again at the next start.
void installDatabases();
