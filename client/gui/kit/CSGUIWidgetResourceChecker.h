// A mark that templates carry for who checked their pictures.
#pragma once

#include "client/Common.h"

namespace client {

MARKER(CSGUIWidgetResourceChecker)

}  // namespace client
