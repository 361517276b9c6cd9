// Engine controls under the names that templates use.
#pragma once

#include "client/Common.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/RecyclingList.h"

namespace client {

class CSGUIEnhancedScroller : public RecyclingList {
public:
    BOOST_DESCRIBE_CLASS(CSGUIEnhancedScroller, (RecyclingList), (), (), ())
};

// A button beside the on-screen joystick. Calls that show or hide the joystick don't affect it.
class CSGUIETCVirtualButton : public Button {
public:
    virtual void SetVisible(bool forceUnvisible) {}
    BOOST_DESCRIBE_CLASS(CSGUIETCVirtualButton, (Button), (SetVisible), (), ())
};

}  // namespace client
