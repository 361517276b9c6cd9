// Announces a boss: a banner whose halves slide together, pulse and fade, or any other window of its kind. The rest of
// the interface may be hidden meanwhile.
//
//     BossBornUIController::Instance()->Open({.name = "UIBossBorn", .parameter = 3, .timings = {0.3f, 1.2f, 0.5f, 1}});
//
// Between `Init` and `UnRegesterEventListener` it listens to the event REQ_SHOW_WINDOW as well.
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
        std::string name;   // in any case. "mainwin" hides the interface, and shows it again when it is opened
        int parameter = 0;  // windows of one name may differ by it
        Vec4 timings;       // seconds until they meet, last size, seconds to it, seconds of the fade
        float pulse = 0;    // seconds
    };

    static const std::shared_ptr<BossBornUIController>& Instance();
    void Init();
    void UnRegesterEventListener();  // closes all, too

    void Open(const Request& request);
    void Close(const Request& request);
    void SetGUIRootState(bool isShown);

    BOOST_DESCRIBE_CLASS(BossBornUIController, (), (Instance, Init, UnRegesterEventListener), (), ())

private:
    void OnCreateWindow(const MsgDispatcher::Parms& param);
    void OnLoadedUI(const std::string& cacheName, const Request& request, Template& prefab, const AssetRefPtr& bundle);
    void DestoryUI(const std::string& cacheName);
    void TweenStart(SceneObject& window, const Request& request);

    std::map<std::string, AssetRefGameObjectLoader> loads_;  // what hasn't come yet
    std::map<std::string, Ref<SceneObject>> uiCacheDic;
    Ref<SceneObject> bannerWindow_;  // the last one
    std::vector<Tween> banner_;
};

}  // namespace client
