// One panel for developers to which any component adds its own lines.
//
//     DebugOnGUI::AddDebugOnGUI(*this, [this] { DrawState(); });   // while the component lives and is on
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
    std::deque<OnGUIAction> m_OnGUIActions;  // entries stay where they are when an action adds another
    Vec2 m_OnGUIScroll;
};

}  // namespace client
