// Mark templates whose sprites have been checked by a tool, and set what it checks. They have no function at run time.
#pragma once

#include "client/Common.h"
#include "engine/core/Asset.h"

namespace client {

MARKER(CSGUIWidgetResourceChecker)

class CSGUIWidgetResourceCheckerConfig : public Asset {
    BOOST_DESCRIBE_CLASS(CSGUIWidgetResourceCheckerConfig, (Asset), (), (), ())
};

}  // namespace client
