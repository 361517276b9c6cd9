// What the scripts' host asks of the windows. Until the GUI kit is there none are made.
//
//     IUIWindow* window = IUIManager::current->CreateWindow(*prefab, -1, bundle);
//     if (window) window->SetScriptObject(std::make_shared<LuaStringMethodTable>(table));
#pragma once

#include "client/assets/bundles/AssetRef.h"
#include "client/common/IScriptObject.h"
#include "engine/content/Template.h"

namespace client {

// A component; scripts see it as what it is.
class IUIWindow {
public:
    virtual ~IUIWindow() = default;
    // Stays open as long as the window.
    virtual void SetAssetRef(const AssetRefPtr& bundle) = 0;
    virtual void SetScriptObject(std::shared_ptr<IScriptStringKeyObject> object) = 0;
    // One of those that its template numbers; none for an unknown number.
    virtual Transform* Child(int index) const = 0;

    BOOST_DESCRIBE_CLASS(IUIWindow, (), (), (), ())
};

class IUIManager {
public:
    virtual ~IUIManager() = default;
    // On one of the layers; a negative index leaves the choice to the template.
    virtual IUIWindow* CreateWindow(const Template& prefab, int canvasIndex, const AssetRefPtr& bundle) {
        return nullptr;
    }

    // Never none.
    static inline std::shared_ptr<IUIManager> current = std::make_shared<IUIManager>();
};

}  // namespace client
