// Creates windows from bundles, which are downloaded first if necessary.
//
//     Lua.UIManager.ShowWindow("bag", "ui/bag.ab", "Bag", -1, true, function(key, window) ... end)
//
// There is one pending request per key; another call replaces its layer and callback.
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
    // Called when a template requested by scripts has been loaded. The third is never called.
    static inline GameObjectLoaded sOnCSGUIWindowLuaLoaded, sOnCSGUIPreloadWindowLuaLoaded, sOnGameObjectLoaded;

    // Loads a window's template and then creates the window. Returns 1 if the bundle is available, 0 if it is being
    // downloaded, and -1 if it is missing and `enableDownload` is false.
    static int ShowWindow(const std::string& key, const std::string& abname, const std::string& assetname,
                          int canvasIndex, bool enableDownload, WindowCallback callback);
    // Drops the request: the window won't be created.
    static void CancelShowWindow(const std::string& name) { s_OnLoadingWindow.erase(name); }
    static void ToastLog(const std::string& msg, float delay);
    static void PreloadHUD(int typeIndex, int count);
    static void PreloadHUDFlowText(int preloadCount, int which, int whichParent);
    static inline std::function<void(int typeIndex, int count)> preloadSigns = [](int, int) {};
    static inline std::function<void(int count, int which, int whichParent)> preloadFlyingTexts = [](int, int, int) {};

    // Load only the template. LoadWindow returns the same values as ShowWindow. PreLoadWindow doesn't check whether the
    // bundle has to be downloaded.
    static int LoadWindow(const std::string& key, const std::string& abname, const std::string& assetname,
                          bool syncLoad, bool enableDownload);
    static void PreLoadWindow(const std::string& key, const std::string& abname, const std::string& assetname,
                              bool syncLoad, bool loadWithWWW);

    // Create a window or widget from a loaded template, or return null if the template isn't one. A negative
    // `canvasIndex` means the layer named in the template.
    static CSGUIWindowLua* CreateWindow(const Template& prefab, int canvasIndex, const AssetRefPtr& bundle);
    static CSGUIWindowLua* CreateSubWindow(const Template& prefab, Transform& parent, const AssetRefPtr& bundle);
    static CSGUIWidgetBase* CreateWidget(const Template& prefab, int canvasIndex, const std::string& abname);
    // Overloads for scripts, which pass the bundle's name instead of a reference to the bundle.
    static CSGUIWindowLua* CreateWindow(const Template& prefab, int canvasIndex, const std::string& abname);
    static CSGUIWindowLua* CreateSubWindow(const Template& prefab, Transform& parent, const std::string& abname);
    // Completes a request of ShowWindow; `args` begins with its key. Scripts call it when they load the template
    // themselves.
    static void OnWindowPrefabLoaded(const std::vector<Variant>& args, Template* go, const std::string& abname);

    // Makes the windows available to the Lua host, by IUIManager.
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
