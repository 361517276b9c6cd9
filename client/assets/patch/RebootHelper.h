// Restarts the program, as far as the platform allows it.
#pragma once

#include "client/Common.h"

namespace client {

class RebootHelper {
public:
    // Phones: quits, and the player has to start the program again. Desktop: quits normally, and the launcher starts
    // the program again because `restartAsked` is set. Other platforms: asks the player to restart.
    static void Reboot();
    // If this is set at the end of the main function, the program is started again.
    static inline bool restartAsked = false;

    BOOST_DESCRIBE_CLASS(RebootHelper, (), (Reboot), (), ())
};

}  // namespace client
