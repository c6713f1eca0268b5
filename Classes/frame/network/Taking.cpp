/*
 * Builds a listener that passes good replies on to `read` and counts a refusal as booked when the
 * thing is already taken.
 */
#include "frame/network/Taking.h"

#include <utility>

#include "frame/network/ErrorCodes.h"
#include "protocol/message.pb.h"

std::function<void(const Response&, int)> hearTaking(std::function<void(const Response&)> booking,
                                                     std::function<void(const Response&)> read) {
    return [booking = std::move(booking), read = std::move(read)](const Response& reply, int code) {
        if (code == 0 && read) read(reply);
        // A good reply is not booked here, since `exchange` gets `booking` as well.
        if (errors::saysTaken(code)) booking({});
    };
}
