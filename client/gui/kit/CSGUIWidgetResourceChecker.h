// A mark that templates carry for who checked their pictures.
#pragma once

#include "client/Common.h"

namespace client {

class CSGUIWidgetResourceChecker : public Component {
public:
    BOOST_DESCRIBE_CLASS(CSGUIWidgetResourceChecker, (Component), (), (), ())
};

}  // namespace client
