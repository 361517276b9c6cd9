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

// They would show through what the map has in their place.
void MapLoadingScreen::ShowWords(bool shown) {
    if (bar) bar->sceneObject().SetActive(shown);
    for (const Ref<Text>& words : {message, percent})
        if (words) words->SetEnabled(shown);
}

void MapLoadingScreen::Update() {
    // A map's first picture takes longest: it is drawn behind the closed screen.
    if (!isLeaving_ || !std::exchange(hasShownMap_, true)) return;
    constexpr float longest = 0.05f;  // the first picture of a map takes its time; one would see a jump
    auto& group = sceneObject().GetOrAddComponent<CanvasGroup>();
    group.SetAlpha(group.alpha() - std::min(Time::unscaledDelta(), longest) / std::max(fadeSeconds, 0.01f));
    if (group.alpha() <= 0) Destroy(sceneObject());
}

}  // namespace client
