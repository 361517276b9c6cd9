#include "client/app/MapLoadingScreen.h"

#include "client/files/CSTRING.h"
#include "client/scene/SceneModel.h"
#include "engine/core/Time.h"
#include "engine/text/Format.h"

namespace client {

void MapLoadingScreen::Awake() {
    MsgDispatcher::AddEventListener(GlobalEventType::EVT_MAP_LOADING, {this, &MapLoadingScreen::OnMapLoading});
    MsgDispatcher::AddEventListener(GlobalEventType::UILOADING_PROGRESS, {this, &MapLoadingScreen::OnProgress});
    constexpr int textEntering = 119;
    const sceneconfig* next = SceneModel::Instance().GetCurrentSceneConfig();
    if (message && next) message->SetText(FormatText(CSTRING::GET_CN(textEntering), next->scencename));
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
}

void MapLoadingScreen::Show(float share) {
    if (bar) bar->SetValue(share);
    if (percent) percent->SetText(fmt::format("{}%", int(share * 100)));
}

void MapLoadingScreen::Update() {
    if (!isLeaving_) return;
    auto& group = sceneObject().GetOrAddComponent<CanvasGroup>();
    group.SetAlpha(group.alpha() - Time::unscaledDelta() / std::max(fadeSeconds, 0.01f));
    if (group.alpha() <= 0) Destroy(sceneObject());
}

}  // namespace client
