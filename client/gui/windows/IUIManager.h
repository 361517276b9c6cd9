// Creates UI windows and connects them to their script tables. The GUI kit implements these interfaces; until it is
// initialised, CreateWindow returns null.
//
//     IUIWindow* window = IUIManager::current->CreateWindow(*prefab, -1, bundle);
//     if (window) window->SetScriptObject(std::make_shared<LuaStringMethodTable>(table));
#pragma once

#include "client/assets/bundles/AssetRef.h"
#include "client/common/IScriptObject.h"
#include "engine/content/Template.h"

namespace client {

// A window as the Lua host sees it. It is implemented by a component, and scripts get that component's own class.
class IUIWindow {
public:
    virtual ~IUIWindow() = default;
    // Keeps the bundle loaded as long as the window exists.
    virtual void SetAssetRef(const AssetRefPtr& bundle) = 0;
    virtual void SetScriptObject(std::shared_ptr<IScriptStringKeyObject> object) = 0;
    // Returns a child listed in the template, or null for an unknown index.
    virtual Transform* Child(int index) const = 0;

    BOOST_DESCRIBE_CLASS(IUIWindow, (), (), (), ())
};

class IUIManager {
public:
    virtual ~IUIManager() = default;
    // Creates a window on one of the layers. A negative index means the layer named in the template.
    virtual IUIWindow* CreateWindow(const Template& prefab, int canvasIndex, const AssetRefPtr& bundle) {
        return nullptr;
    }

    // Never null.
    static inline std::shared_ptr<IUIManager> current = std::make_shared<IUIManager>();
};

}  // namespace client
