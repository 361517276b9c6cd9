// A panel for developers to which any component can add its own lines.
//
//     DebugOnGUI::AddDebugOnGUI(*this, [this] { DrawState(); });   // while the component exists and is enabled
#pragma once

#include <deque>

#include "client/Common.h"
#include "engine/ui/immediate/ImmediateDrawer.h"

namespace client {

class DebugOnGUI : public ImmediateDrawer {
public:
    static void AddDebugOnGUI(Component& target, std::function<void()> action);
    void OnGUI() override;
    BOOST_DESCRIBE_CLASS(DebugOnGUI, (ImmediateDrawer), (), (), ())

private:
    struct OnGUIAction {
        Ref<Component> target;
        std::function<void()> action;
    };
    static inline Ref<DebugOnGUI> s_DebugOnGUIDrawer;
    std::deque<OnGUIAction> m_OnGUIActions;  // a deque, since an action may add another one while the list is iterated
    Vec2 m_OnGUIScroll;
};

}  // namespace client
