#include "client/common/components/DebugOnGUI.h"

#include "engine/core/SceneObject.h"

namespace client {

void DebugOnGUI::AddDebugOnGUI(Component& target, std::function<void()> action) {
    if (!s_DebugOnGUIDrawer) {
        SceneObject& owner = SceneObject::Create("DebugOnGUI");
        owner.KeepAcrossScenes();
        s_DebugOnGUIDrawer = &owner.AddComponent<DebugOnGUI>();
    }
    s_DebugOnGUIDrawer->m_OnGUIActions.push_back({&target, std::move(action)});
}

void DebugOnGUI::OnGUI() {
    if (m_OnGUIActions.empty()) return;
    Space(32);
    m_OnGUIScroll = BeginScrollView(m_OnGUIScroll);
    for (size_t i = 0; i < m_OnGUIActions.size(); ++i) {
        const OnGUIAction& each = m_OnGUIActions[i];
        // removes the entry of a destroyed target; the entries after it aren't drawn in this frame
        if (!each.target) {
            m_OnGUIActions.erase(m_OnGUIActions.begin() + ptrdiff_t(i));
            break;
        }
        if (each.target->activeAndEnabled()) each.action();
    }
    EndScrollView();
}

}  // namespace client
