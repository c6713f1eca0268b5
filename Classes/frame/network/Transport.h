#pragma once

#include <string>

#include "protocol/Protocol.h"

// One request and its reply over a connection of their own: the way every service reaches the game's servers.
//
// A request is its length as a varint and then its bytes, after which this side stops sending. The server answers with
// everything it sends until it closes: a length n, and the reply in the last n bytes. Both servers listen on port 8090.

/// Asks the login server or the chosen game server and waits for the reply; for worker threads only.
///
/// Adds the player's session, except to account requests (service 1), the game login and the sign-up. Never throws:
/// when no usable reply comes, for whatever reason, the result has status 4 and error 10000. When the server says that
/// the session is over (error 3), the game returns to the login screen by itself, and the caller gets that reply too.
/// Where the game itself has ended it, by signing in anew, the request counts as one that never left the phone.
Response sendRequest(Request request, bool useLoginServer);

/// Whether a request of this thread has left the phone. Then the server may have done what it was asked, even if no
/// usable reply has come.
bool hasLeftPhone();

/// A request that has only its service and command yet. Both must stand in the enums of `protocol/message.proto`.
Request makeRequest(int service, int command);

/// 0 when the server did what it was asked, else the code to show to the player. A refusal without a code of its own
/// counts as a lost reply (10000), since screens take everything above 0 for a failure and the rest for success.
int getResultCode(const Response& reply);

/// Writes a length of 1 to 5 bytes and tells how many; without a buffer it writes nothing and tells 0.
void writeVarint32(int value, char* buffer, int* length);
/// The length at the start of a reply and the bytes it took; -1 when there is none, as in any reply of up to 4 bytes.
int readVarint32(const char* data, int size, int* consumed);

/// This device's clock.
long long nowSeconds();

/// How long a server may keep a request waiting: to accept it, and then without moving a byte. Tests shorten it. After
/// a connection that hangs there is still time for another, since a screen waits for eight seconds.
struct TransportLimits {
    double connectSeconds = 4;
    double silenceSeconds = 15;
};
extern TransportLimits transportLimits;
