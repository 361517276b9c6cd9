// Which key does what on a desktop, as long as neither scripts nor the player choose others.
#pragma once

#include "client/Common.h"

namespace client {

std::string DefaultKeys();  // for PCKeyBoard_PCZuJian::defaultConfigJson

}  // namespace client
