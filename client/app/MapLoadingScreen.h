// Covers the screen while a map loads, with a progress bar that follows EVT_MAP_LOADING and a text beside it. Fades out
// when loading has finished.
#pragma once

#include "client/frame/MsgDispatcher.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/text/Text.h"

namespace client {

class MapLoadingScreen : public Component {
public:
    Ref<Slider> bar;
    Ref<Text> message, percent;
    float fadeSeconds = 0.4f;

    void Awake() override;
    void Update() override;
    void OnDestroy() override;
    void OnEnable() override { Cover(!isLeaving_); }
    void OnDisable() override { Cover(false); }

    BOOST_DESCRIBE_CLASS(MapLoadingScreen, (Component), (bar, message, percent, fadeSeconds), (), ())

private:
    void OnMapLoading(const MsgDispatcher::Parms& parms);
    void OnProgress(const MsgDispatcher::Parms& parms);
    void Show(float share);
    void ShowWords(bool shown);
    void Cover(bool covers);  // tells the renderer whether this screen covers the world, which isn't rendered then

    bool isLeaving_ = false, covers_ = false, hasShownMap_ = false;
};

}  // namespace client
