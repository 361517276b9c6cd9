// Where the map and the minimap send the hero: to where one taps, or as near to it as he gets.
#include "client/frame/MsgDispatcher.h"
#include "client/frame/config/CSTRING.h"
#include "client/frame/contracts/LocalPlayer.h"
#include "client/gui/kit/CSGUIManager.h"
#include "client/ui/maps/HeroWay.h"
#include "client/ui/maps/UIAreaMapContainer.h"
#include "client/ui/maps/UIMapContainer.h"
#include "client/ui/maps/UIMiniMapContainer.h"
#include "engine/core/Log.h"
#include "engine/navigation/Navigation.h"
#include "engine/ui/events/EventSystem.h"

namespace client {

void UIMapContainer::OnPointerClick(PointerEventData& event) {
    if (!mapContainer || rate.x == 0 || rate.y == 0) return;
    const Camera* camera = CSGUIManager::UICameras().GetCamera(uiCameraIndex);
    if (!camera) camera = event.pressCamera.get();
    const std::optional<Vec2> point = ScreenPlace::ToLocal(*mapContainer, event.position, camera);
    if (!point) {
        findMode_ = FindMode::NoFind;
        return Missed();
    }
    const std::optional<Vec2> target = Reachable(LocalPosToMapPos(*point));
    if (!target) return;
    const Ref<UIMapContainer> self = this;
    Tapped(*point, *target);
    if (self) WalkPath(*point, *target);
}

void UIMapContainer::BeginWalk(FindMode mode, const Vec2& targetPos) {
    chain_.Drop();
    findMode_ = mode;
    _curTargetPos = targetPos;
}

void UIMapContainer::WalkPath(const Vec2& mapPos, const Vec2& targetPos) {
    BeginWalk(FindMode::ClickFind, targetPos);
    for (RectTransform* mark : GoalMarks())
        if (mark) mark->SetAnchoredPosition(mapPos);
    HeroWay::GoTo(targetPos);
}

std::optional<Vec2> UIAreaMapContainer::Reachable(const Vec2& place) const {
    NavHit near;
    if (HeroWay::IsOnGrid(place) || mapId != HeroWay::SceneId() ||
        !Navigation::SamplePosition(HeroWay::Ground(place), near, 100))
        return place;
    return Vec2{near.position.x, near.position.z};
}

void UIAreaMapContainer::Tapped(const Vec2& mapPos, const Vec2& target) {
    MsgDispatcher::SendMessage(GlobalEventType::EVT_ON_CLICK_AREAMAP, {nullptr, mapPos, target});
}

void UIAreaMapContainer::LuaCall_WalkPath(const Vec2& targetPos) {
    LogInfo("{}", CSTRING::GET_CN(BuiltInText::WalksToPlace));
    BeginWalk(FindMode::ToggleFind, targetPos);
    for (RectTransform* mark : {flyBtn_tran.get(), flagSign.get()})
        if (mark) CalculationSignPosition(*mark, targetPos);
}

// As far as he gets in a straight line; a place off the grid that he could walk to all the same is none to go to.
std::optional<Vec2> UIMiniMapContainer::Reachable(const Vec2& place) const {
    if (HeroWay::IsOnGrid(place)) return place;
    const Transform* hero = LocalPlayer::transform();
    NavHit edge;
    if (!hero || !Navigation::Raycast(hero->position(), HeroWay::Ground(place), edge)) return std::nullopt;
    return Vec2{edge.position.x, edge.position.z};
}

void UIMiniMapContainer::WalkPath(const Vec2& mapPos, const Vec2& targetPos) {
    ShowGoal();
    UIMapContainer::WalkPath(mapPos, targetPos);
}
void UIMiniMapContainer::LuaCall_WalkPath(const Vec2& targetPos) {
    HideGoal();
    BeginWalk(FindMode::ToggleFind, targetPos);
    HeroWay::GoTo(targetPos);
}

}  // namespace client
