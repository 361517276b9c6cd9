#include "client/gui/windows/UIManager.h"

#include "client/assets/loaders/AssetLoader.h"
#include "client/assets/loaders/CloneUtility.h"
#include "client/frame/GameFrame.h"
#include "client/gui/kit/CSGUIManager.h"
#include "client/hud/floating/CSGUIHUDTextCanvas.h"
#include "client/hud/overhead/HUDCanvas.h"

namespace client {

CSGUIWidgetBase* UIManager::CreateWidget(const Template& prefab, int canvasIndex, const std::string&) {
    CSGUIManager* manager = CSGUIManager::Instance();
    if (!manager) return nullptr;
    return CloneUtility::CloneGameObject(prefab.root(), nullptr, {.parent = &manager->GetUICanvas(canvasIndex)})
        .GetComponent<CSGUIWidgetBase>();
}

// ---- templates alone

void UIManager::LoadTemplate(const std::string& key, const std::string& abname, const std::string& assetname,
                             bool syncLoad, const GameObjectLoaded& loaded) {
    AssetLoader::LoadAssetAsGameObject(abname, assetname,
                                       [=](Template* prefab, const AssetRefPtr&) {
                                           if (GameFrame::isQuitted()) return;
                                           if (!prefab)
                                               return LogError("loading window {} failed since prefab == null", key);
                                           if (loaded) loaded(key, prefab, abname);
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

void UIManager::ToastLog(const std::string& msg, float delay) {
    CSGUIManager* manager = CSGUIManager::Instance();
    if (supportToastLog && manager) manager->ShowToast(msg, delay);
}
void UIManager::PreloadHUD(int typeIndex, int count) {
    if (HUDCanvas* signs = HUDCanvas::Instance()) signs->PreloadHUD(typeIndex, count);
}

void UIManager::PreloadHUDFlowText(int preloadCount, int which, int whichParent) {
    if (CSGUIHUDTextCanvas* texts = CSGUIHUDTextCanvas::Instance())
        texts->PreloadSpriteText(preloadCount, which, whichParent);
}

void UIManager::Provide() {
    struct Windows : IUIManager {
        IUIWindow* CreateWindow(const Template& prefab, int canvasIndex, const AssetRefPtr& bundle) override {
            return UIManager::CreateWindow(prefab, canvasIndex, bundle);
        }
    };
    IUIManager::current = std::make_shared<Windows>();
    s_OnLoadingWindow.clear();  // for whom an earlier game in this process still waited
}

}  // namespace client
