#pragma once

/// The error codes that the game itself raises or acts upon. All others are the server's and only have a text, in
/// plist/error.plist; a code that a single screen raises has its name there.
namespace errors {

inline constexpr int UpdateNeeded = -999;  ///< closing its message ends the game
inline constexpr int NotStarted = 2;       ///< no thread for the request
inline constexpr int SessionOver = 3;      ///< back to the title
inline constexpr int SessionLost = 20;     ///< renewed without a word
inline constexpr int NoCharacter = 105;    ///< answer to the game login
inline constexpr int NoMorePurchases = 602;
inline constexpr int NoMove = 1202;
inline constexpr int MailGone = 1205;
inline constexpr int ZoneTaken = 1301;
inline constexpr int ZoneClosed = 1302;
inline constexpr int ChestEmptied = 1304;
inline constexpr int TakenAlready = 1511;
inline constexpr int NoReply = 10000;
inline constexpr int Settled = 10001;  ///< the same purchase was under way, and the game knows by now how it ended

/// The player has had it before, on another phone or with an answer that was lost. For the game it is taken.
constexpr bool saysTaken(int code) {
    return code == MailGone || code == ChestEmptied || code == TakenAlready;
}

}  // namespace errors
