// Brings windows on the screen: out of bundles, that are downloaded first if they have to be.
//
//     Lua.UIManager.ShowWindow("bag", "ui/bag.ab", "Bag", -1, true, function(key, window) ... end)
//
// One load a key: who asks again takes it over.
#pragma once

#include "client/gui/windows/CSGUIWindowLua.h"
#include "engine/core/Delegate.h"

namespace client {

class UIManager {
public:
    using WindowCallback = Delegate<void(const std::string& key, CSGUIWindowLua* window)>;

    using GameObjectLoaded =
        Delegate<void(const std::string& key, const std::shared_ptr<Template>& go, const std::string& assetbundleName)>;

    static inline bool supportToastLog = false;
    // What scripts hear of the templates that they load; nobody calls the third.
    static inline GameObjectLoaded sOnCSGUIWindowLuaLoaded, sOnCSGUIPreloadWindowLuaLoaded, sOnGameObjectLoaded;

    // 1: it comes from what is here. 0: it is downloaded first. -1: it would have to be, and may not.
    static int ShowWindow(const std::string& key, const std::string& abname, const std::string& assetname,
                          int canvasIndex, bool enableDownload, WindowCallback callback);
    // What is on its way comes to nothing.
    static void CancelShowWindow(const std::string& name) { s_OnLoadingWindow.erase(name); }
    static void ToastLog(const std::string& msg, float delay);
    static void PreloadHUD(int typeIndex, int count);
    static void PreloadHUDFlowText(int preloadCount, int which, int whichParent);
    static inline std::function<void(int typeIndex, int count)> preloadSigns = [](int, int) {};
    static inline std::function<void(int count, int which, int whichParent)> preloadFlyingTexts = [](int, int, int) {};

    // Templates alone. The first answers like ShowWindow, the second doesn't ask whether there is a download.
    static int LoadWindow(const std::string& key, const std::string& abname, const std::string& assetname,
                          bool syncLoad, bool enableDownload);
    static void PreLoadWindow(const std::string& key, const std::string& abname, const std::string& assetname,
                              bool syncLoad, bool loadWithWWW);

    // Below 0: the layer that its template names. None for a template that is no window.
    static CSGUIWindowLua* CreateWindow(const Template& prefab, int canvasIndex, const AssetRefPtr& bundle);
    static CSGUIWindowLua* CreateSubWindow(const Template& prefab, Transform& parent, const AssetRefPtr& bundle);
    static CSGUIWidgetBase* CreateWidget(const Template& prefab, int canvasIndex, const std::string& abname);
    // For scripts, which know the bundle by its name.
    static CSGUIWindowLua* CreateWindow(const Template& prefab, int canvasIndex, const std::string& abname);
    static CSGUIWindowLua* CreateSubWindow(const Template& prefab, Transform& parent, const std::string& abname);
    // What ShowWindow waits for has come; `args` begins with its key. Scripts may load for themselves.
    static void OnWindowPrefabLoaded(const std::vector<Variant>& args, Template* go, const std::string& abname);

    // The scripts' host asks through this.
    static void Provide();

    BOOST_DESCRIBE_CLASS(UIManager, (),
                         (supportToastLog, sOnCSGUIWindowLuaLoaded, sOnCSGUIPreloadWindowLuaLoaded, sOnGameObjectLoaded,
                          ShowWindow, CancelShowWindow, ToastLog, PreloadHUD, PreloadHUDFlowText, LoadWindow,
                          PreLoadWindow, CreateWidget,
                          (CSGUIWindowLua * (const Template&, int, const std::string&)) CreateWindow,
                          (CSGUIWindowLua * (const Template&, Transform&, const std::string&)) CreateSubWindow,
                          (void(const std::vector<Variant>&, Template*, const std::string&))OnWindowPrefabLoaded),
                         (), ())

private:
    struct WindowLoadInfo {
        int canvasIndex;
        WindowCallback callback;
        bool needDownload;
    };
    static bool NeedsDownload(const std::string& abname);
    static void LoadTemplate(const std::string& key, const std::string& abname, const std::string& assetname,
                             bool syncLoad, const GameObjectLoaded& loaded);
    static void OnWindowPrefabLoaded(const std::string& key, Template* prefab, const AssetRefPtr& bundle);
    static inline std::unordered_map<std::string, WindowLoadInfo> s_OnLoadingWindow;
};

}  // namespace client
