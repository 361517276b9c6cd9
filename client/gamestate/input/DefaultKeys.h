// The default key bindings on a desktop. Scripts and the player can replace them.
#pragma once

#include "client/Common.h"

namespace client {

std::string DefaultKeys();  // returns the key table as JSON, for PCKeyBoard_PCZuJian::defaultConfigJson

}  // namespace client
