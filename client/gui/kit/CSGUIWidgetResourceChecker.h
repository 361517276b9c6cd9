// Marks templates whose sprites have been checked by a tool. It has no function at run time.
#pragma once

#include "client/Common.h"

namespace client {

MARKER(CSGUIWidgetResourceChecker)

}  // namespace client
