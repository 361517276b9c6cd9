// Starts the program anew, as far as the platform lets a program do that.
#pragma once

#include "client/Common.h"

namespace client {

class RebootHelper {
public:
    // Phones: the program quits, and the player starts it again. Desktop: it quits in order and the launcher starts it
    // anew, since `restartAsked` is set. Elsewhere the player is told to do it.
    static void Reboot();
    // The program's main function runs the program again when this is set at its end.
    static inline bool restartAsked = false;

    BOOST_DESCRIBE_CLASS(RebootHelper, (), (Reboot), (), ())
};

}  // namespace client
