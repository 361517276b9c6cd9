// The window that is shown while the client starts. It opens by itself; the start-up scripts close it.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"

namespace client {

class CSGUIWindowLua;

class UIApplicationStartup : public Component {
public:
    static UIApplicationStartup* Instance() { return instance_.get(); }
    void CloseUI();

    void Awake() override;
    BOOST_DESCRIBE_CLASS(UIApplicationStartup, (Component), (CloseUI), (), ())

private:
    static inline Ref<UIApplicationStartup> instance_;
    Ref<CSGUIWindowLua> m_applicationLoading;
};

}  // namespace client
