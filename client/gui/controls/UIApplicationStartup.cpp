#include "client/gui/controls/UIApplicationStartup.h"

#include "client/gui/windows/CSGUIWindowLua.h"

namespace client {

void UIApplicationStartup::Awake() {
    instance_ = this;
    m_applicationLoading = GetComponent<CSGUIWindowLua>();
    if (m_applicationLoading) m_applicationLoading->Show();
}

void UIApplicationStartup::CloseUI() {
    if (m_applicationLoading && !m_applicationLoading->IsKilling()) m_applicationLoading->Close();
}

}  // namespace client
