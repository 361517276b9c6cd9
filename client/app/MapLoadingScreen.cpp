#include "client/app/MapLoadingScreen.h"

#include "client/frame/config/CSTRING.h"
#include "client/scene/SceneModel.h"
#include "engine/core/Time.h"
#include "engine/math/Numbers.h"
#include "engine/render/Render.h"
#include "engine/text/Format.h"

namespace client {

void MapLoadingScreen::Awake() {
    MsgDispatcher::AddEventListener(GlobalEventType::EVT_MAP_LOADING, {this, &MapLoadingScreen::OnMapLoading});
    MsgDispatcher::AddEventListener(GlobalEventType::UILOADING_PROGRESS, {this, &MapLoadingScreen::OnProgress});
    const sceneconfig* next = SceneModel::Instance().GetCurrentSceneConfig();
    if (message && next) message->SetText(FormatText(CSTRING::GET_CN(BuiltInText::Entering), next->scencename));
    Show(0);
}

void MapLoadingScreen::OnDestroy() {
    MsgDispatcher::RemoveEventListener(GlobalEventType::EVT_MAP_LOADING, {this, &MapLoadingScreen::OnMapLoading});
    MsgDispatcher::RemoveEventListener(GlobalEventType::UILOADING_PROGRESS, {this, &MapLoadingScreen::OnProgress});
}

void MapLoadingScreen::OnMapLoading(const MsgDispatcher::Parms& parms) {
    if (!parms.empty()) Show(parms[0].As<float>());
}

void MapLoadingScreen::OnProgress(const MsgDispatcher::Parms& parms) {
    const float share = parms.empty() ? -1 : parms[0].As<float>();
    Show(share < 0 ? 1 : share);
    isLeaving_ = share < 0;
    ShowWords(!isLeaving_);
    hasShownMap_ = false;
    Cover(!isLeaving_);
}

void MapLoadingScreen::Cover(bool covers) {
    if (std::exchange(covers_, covers) != covers) Render::covers += covers ? 1 : -1;
}

void MapLoadingScreen::Show(float share) {
    if (bar) bar->SetValue(share);
    if (percent) percent->SetText(fmt::format("{}%", ToInt(share * 100)));
}

// Shows or hides the progress bar and the texts. They are hidden while the screen fades out, since they would overlap
// with the map's UI.
void MapLoadingScreen::ShowWords(bool shown) {
    if (bar) bar->sceneObject().SetActive(shown);
    for (const Ref<Text>& words : {message, percent})
        if (words) words->SetEnabled(shown);
}

void MapLoadingScreen::Update() {
    // The first frame of a map takes longest, so it is drawn while the screen still covers it.
    if (!isLeaving_ || !std::exchange(hasShownMap_, true)) return;
    constexpr float longest = 0.05f;  // a longer frame would make the fade jump
    auto& group = sceneObject().GetOrAddComponent<CanvasGroup>();
    group.SetAlpha(group.alpha() - std::min(Time::unscaledDelta(), longest) / std::max(fadeSeconds, 0.01f));
    if (group.alpha() <= 0) Destroy(sceneObject());
}

}  // namespace client
