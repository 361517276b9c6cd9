// Announces a boss by a banner whose halves slide together, pulse and fade, or by another window of this kind. Can hide
// the rest of the interface meanwhile.
//
//     BossBornUIController::Instance()->Open({.name = "UIBossBorn", .parameter = 3, .timings = {0.3f, 1.2f, 0.5f, 1}});
//
// Between `Init` and `UnRegesterEventListener` it also handles the event REQ_SHOW_WINDOW.
#pragma once

#include "client/assets/loaders/AssetRefLoader.h"
#include "client/frame/MsgDispatcher.h"
#include "engine/content/Template.h"
#include "engine/math/Vec.h"
#include "engine/tween/Tween.h"
#include "engine/ui/RectTransform.h"

namespace client {

class BossBornUIController {
public:
    struct Request {
        // name of the window, case-insensitive; with "mainwin", Open shows the whole interface and Close hides it
        std::string name;
        int parameter = 0;  // distinguishes windows of the same name
        Vec4 timings;       // seconds until the halves meet; final scale; seconds to reach it; seconds of the fade
        float pulse = 0;    // seconds that the pulse takes
    };

    static const std::shared_ptr<BossBornUIController>& Instance();
    void Init();
    // stops listening for requests, and closes all windows that this controller has opened
    void UnRegesterEventListener();

    void Open(const Request& request);
    void Close(const Request& request);
    void SetGUIRootState(bool isShown);

    BOOST_DESCRIBE_CLASS(BossBornUIController, (), (Instance, Init, UnRegesterEventListener), (), ())

private:
    void OnCreateWindow(const MsgDispatcher::Parms& param);
    void OnLoadedUI(const std::string& cacheName, const Request& request, Template& prefab, const AssetRefPtr& bundle);
    void DestoryUI(const std::string& cacheName);
    void TweenStart(SceneObject& window, const Request& request);

    std::map<std::string, AssetRefGameObjectLoader> loads_;  // windows that are still loading
    std::map<std::string, Ref<SceneObject>> uiCacheDic;
    Ref<SceneObject> bannerWindow_;  // the last banner
    std::vector<Tween> banner_;
};

}  // namespace client
