#pragma once

/// The four rankings of a zone: players and guilds by exploits, players by demons killed and by calls answered.
enum class RankKind { Person = 1, Guild, Kill, Assist };
