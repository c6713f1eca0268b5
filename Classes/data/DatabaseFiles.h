#pragma once

#include <string>

struct sqlite3;

// The two databases that the game is given, "demo.db" and "setup.db", and their files in the writable folder.
//
// What a file cannot take, since the phone is full or the folder closed to the game, holds all the same: the database
// moves into memory. With each change there, and when the game goes to the background, it tries to make a file of it
// again.

/// Puts the files in place; call it before anything else asks for local data.
///
/// A file that is missing or damaged is replaced. So is a "demo.db" whose world differs from the given one, as it does
/// after an update. The tables that this device keeps of its players move over, as far as they can be read. A file that
/// another process has locked is left alone, and the given data serve until it is free.
void installDatabases();
void writeFromMemory();

// The rest is for SqliteHelper, under its lock.

/// Answers SQLite's code. Whatever it is, close the connection.
int openDatabase(const std::string& name, sqlite3*& connection);
void closeDatabase(sqlite3*& connection);

/// For one whose file has failed. False when nothing has come of it, and the failure stands.
bool moveIntoMemory(const std::string& name);
