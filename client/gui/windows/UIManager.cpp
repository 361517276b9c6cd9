#include "client/gui/windows/UIManager.h"

#include "client/assets/bundles/AssetCacheManager.h"
#include "client/assets/loaders/AssetLoader.h"
#include "client/assets/loaders/CloneUtility.h"
#include "client/assets/patch/UpdateManager.h"
#include "client/frame/GameFrame.h"
#include "client/gui/kit/CSGUIManager.h"

namespace client {

// ---- loading a window, once per key

bool UIManager::NeedsDownload(const std::string& abname) {
    UpdateManager* updates = UpdateManager::Instance();
    return updates && updates->IsNeedDownload(abname);
}

int UIManager::ShowWindow(const std::string& key, const std::string& abname, const std::string& assetname,
                          int canvasIndex, bool enableDownload, WindowCallback callback) {
    auto pending = s_OnLoadingWindow.find(key);
    if (pending != s_OnLoadingWindow.end()) {
        LogError("Invoking ShowWindow with Existing Window {} overwrite canvasIndex callback", key);
        pending->second.canvasIndex = canvasIndex;
        pending->second.callback = std::move(callback);
        return pending->second.needDownload ? 0 : 1;
    }
    if (abname.empty()) {
        LogError("window {} has no bundle", key);
        return -1;
    }
    const bool needDownload = NeedsDownload(abname);
    if (needDownload && !enableDownload) return -1;
    s_OnLoadingWindow[key] = {canvasIndex, std::move(callback), needDownload};
    AssetLoader::LoadAssetAsGameObject(
        abname, assetname,
        [key](Template* prefab, const AssetRefPtr& bundle) { OnWindowPrefabLoaded(key, prefab, bundle); },
        {eABLoadPriority::eVeryHigh, false});
    return needDownload ? 0 : 1;
}

void UIManager::OnWindowPrefabLoaded(const std::string& key, Template* prefab, const AssetRefPtr& bundle) {
    auto pending = s_OnLoadingWindow.find(key);
    if (pending == s_OnLoadingWindow.end()) return;  // the request was cancelled
    const WindowLoadInfo info = std::move(pending->second);
    s_OnLoadingWindow.erase(pending);
    if (!prefab) return LogError("loading window {} failed since prefab == null", key);
    CSGUIWindowLua* window = CreateWindow(*prefab, info.canvasIndex, bundle);
    if (!window) return;
    window->sceneObject().SetName(key);
    if (info.callback) info.callback(key, window);
}

void UIManager::OnWindowPrefabLoaded(const std::vector<Variant>& args, Template* go, const std::string& abname) {
    if (!args.empty() && args[0].isText())
        OnWindowPrefabLoaded(args[0].As<std::string>(), go, AssetCacheManager::CachedBundle(abname));
}

// ---- creating windows

CSGUIWindowLua* UIManager::CreateWindow(const Template& prefab, int canvasIndex, const AssetRefPtr& bundle) {
    CSGUIManager* manager = CSGUIManager::Instance();
    if (!manager) {
        LogError("window {} can't be created: there is no CSGUIManager", prefab.name());
        return nullptr;
    }
    if (const auto* window = prefab.root().GetComponent<CSGUIWindowLua>(); window && canvasIndex < 0)
        canvasIndex = window->CanvasIndex;
    Transform& layer = manager->GetUICanvas(canvasIndex);
    if (&layer == &manager->transform() && !prefab.root().GetComponent<Canvas>())
        LogError("window {} stays invisible: there is no canvas {}", prefab.name(), canvasIndex);
    return CreateSubWindow(prefab, layer, bundle);
}

CSGUIWindowLua* UIManager::CreateSubWindow(const Template& prefab, Transform& parent, const AssetRefPtr& bundle) {
    if (!prefab.root().GetComponent<CSGUIWindowLua>()) {
        LogError("{} is no window: it lacks CSGUIWindowLua", prefab.name());
        return nullptr;
    }
    CSGUIWindowLua* window =
        CloneUtility::CloneGameObject(prefab.root(), nullptr, {.parent = &parent}).GetComponent<CSGUIWindowLua>();
    window->SetAssetRef(bundle);
    return window;
}

CSGUIWindowLua* UIManager::CreateWindow(const Template& prefab, int canvasIndex, const std::string& abname) {
    return CreateWindow(prefab, canvasIndex, AssetCacheManager::CachedBundle(abname));
}
CSGUIWindowLua* UIManager::CreateSubWindow(const Template& prefab, Transform& parent, const std::string& abname) {
    return CreateSubWindow(prefab, parent, AssetCacheManager::CachedBundle(abname));
}

CSGUIWidgetBase* UIManager::CreateWidget(const Template& prefab, int canvasIndex, const std::string& abname) {
    CSGUIManager* manager = CSGUIManager::Instance();
    if (!manager) return nullptr;
    return CloneUtility::CloneGameObject(prefab.root(), AssetCacheManager::CachedBundle(abname),
                                         {.parent = &manager->GetUICanvas(canvasIndex)})
        .GetComponent<CSGUIWidgetBase>();
}

// ---- loading templates only

void UIManager::LoadTemplate(const std::string& key, const std::string& abname, const std::string& assetname,
                             bool syncLoad, const GameObjectLoaded& loaded) {
    AssetLoader::LoadAssetAsGameObject(abname, assetname,
                                       [=](Template* prefab, const AssetRefPtr& bundle) {
                                           if (GameFrame::isQuitted()) return;
                                           if (!prefab)
                                               return LogError("loading window {} failed since prefab == null", key);
                                           if (loaded) loaded(key, CloneUtility::WithBundle(prefab, bundle), abname);
                                       },
                                       {eABLoadPriority::eVeryHigh, syncLoad});
}
int UIManager::LoadWindow(const std::string& key, const std::string& abname, const std::string& assetname,
                          bool syncLoad, bool enableDownload) {
    const bool needDownload = NeedsDownload(abname);
    if (needDownload && !enableDownload) return -1;
    LoadTemplate(key, abname, assetname, syncLoad, sOnCSGUIWindowLuaLoaded);
    return needDownload ? 0 : 1;
}
void UIManager::PreLoadWindow(const std::string& key, const std::string& abname, const std::string& assetname,
                              bool syncLoad, bool) {
    LoadTemplate(key, abname, assetname, syncLoad, sOnCSGUIPreloadWindowLuaLoaded);
}

// ---- toasts, preloading of overhead displays, start-up

void UIManager::ToastLog(const std::string& msg, float delay) {
    CSGUIManager* manager = CSGUIManager::Instance();
    if (supportToastLog && manager) manager->ShowToast(msg, delay);
}
void UIManager::PreloadHUD(int typeIndex, int count) {
    preloadSigns(typeIndex, count);
}
void UIManager::PreloadHUDFlowText(int preloadCount, int which, int whichParent) {
    preloadFlyingTexts(preloadCount, which, whichParent);
}

void UIManager::Provide() {
    struct Windows : IUIManager {
        IUIWindow* CreateWindow(const Template& prefab, int canvasIndex, const AssetRefPtr& bundle) override {
            return UIManager::CreateWindow(prefab, canvasIndex, bundle);
        }
    };
    IUIManager::current = std::make_shared<Windows>();
    s_OnLoadingWindow.clear();  // requests of an earlier game in this process
}

}  // namespace client
