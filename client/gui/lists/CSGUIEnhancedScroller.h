// Controls that templates know under names of the kit's own.
#pragma once

#include "client/Common.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/RecyclingList.h"

namespace client {

class CSGUIEnhancedScroller : public RecyclingList {
public:
    BOOST_DESCRIBE_CLASS(CSGUIEnhancedScroller, (RecyclingList), (), (), ())
};

// Beside the on-screen stick, which never hides or shows it.
class CSGUIETCVirtualButton : public Button {
public:
    virtual void SetVisible(bool forceUnvisible) {}
    BOOST_DESCRIBE_CLASS(CSGUIETCVirtualButton, (Button), (SetVisible), (), ())
};

}  // namespace client
