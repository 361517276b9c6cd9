// The window that players see while the client starts. It shows itself; the start-up scripts close it.
#pragma once

#include "client/gui/windows/CSGUIWindowLua.h"

namespace client {

class UIApplicationStartup : public Component {
public:
    static UIApplicationStartup* Instance() { return instance_.get(); }
    void CloseUI() {
        if (m_applicationLoading && !m_applicationLoading->IsKilling()) m_applicationLoading->Close();
    }

    void Awake() override {
        instance_ = this;
        m_applicationLoading = GetComponent<CSGUIWindowLua>();
        if (m_applicationLoading) m_applicationLoading->Show();
    }
    BOOST_DESCRIBE_CLASS(UIApplicationStartup, (Component), (CloseUI), (), ())

private:
    static inline Ref<UIApplicationStartup> instance_;
    Ref<CSGUIWindowLua> m_applicationLoading;
};

}  // namespace client
