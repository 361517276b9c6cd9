#include "client/gui/maps/UIMapContainer.h"

#include "client/frame/MsgDispatcher.h"
#include "client/frame/contracts/LocalPlayer.h"
#include "client/gui/kit/CSGUIManager.h"
#include "client/gui/maps/HeroWay.h"
#include "client/gui/maps/ScriptFields.h"
#include "engine/core/ClaimsByObject.h"
#include "engine/core/Instantiate.h"
#include "engine/core/Lists.h"
#include "engine/core/Time.h"
#include "engine/input/TapDistance.h"
#include "engine/ui/events/EventSystem.h"

namespace client {

void UIMapContainer::Awake() {
    CSGUIWidgetBase::Awake();
    MsgDispatcher::AddEventListener(GlobalEventType::EVT_AREAMAP_GET_TRANSFER_LIST,
                                    {this, &UIMapContainer::GetTransferList});
    MsgDispatcher::AddEventListener(GlobalEventType::EVT_AREAMAP_ARRIVE_NEXT_TRANSFER_POINT,
                                    {this, &UIMapContainer::ArriveNextTransferPoint});
    Show(myPlayerSign, true);
    ShowArrow(LocalPlayer::transform() != nullptr);
}
void UIMapContainer::OnDestroy() {
    CSGUIWidgetBase::OnDestroy();
    MsgDispatcher::RemoveEventListener(GlobalEventType::EVT_AREAMAP_GET_TRANSFER_LIST,
                                       {this, &UIMapContainer::GetTransferList});
    MsgDispatcher::RemoveEventListener(GlobalEventType::EVT_AREAMAP_ARRIVE_NEXT_TRANSFER_POINT,
                                       {this, &UIMapContainer::ArriveNextTransferPoint});
}

// ---- markers

void UIMapContainer::CalculationSignPosition(RectTransform& sign, const Vec2& place) const {
    sign.SetAnchoredPosition(place * rate + offset);
}
void UIMapContainer::Turn(Transform* sign) const {
    if (!sign) return;
    const Vec3 angles = sign->localEulerAngles();
    sign->SetLocalEulerAngles({angles.x, angles.y, -mapRot});
}
// Creates a marker. New markers lie below older ones.
RectTransform& UIMapContainer::MakeSign() const {
    if (!signPrefab || !mapContainer)
        throw InvalidOperation("the map can't show markers: its signPrefab or mapContainer is missing");
    SceneObject& made = Instantiate(*signPrefab, {.parent = mapContainer.get()});
    made.SetActive(true);
    RectTransform& sign = RectTransform::Of(made);
    sign.SetAsFirstSibling();
    sign.SetLocalScale(Vec3::one);
    sign.SetLocalEulerAngles({0, 0, -mapRot});
    return sign;
}
void UIMapContainer::Show(const Ref<RectTransform>& mark, bool shown) {
    if (mark) mark->sceneObject().SetActive(shown);
}

// ---- the local player

void UIMapContainer::Update() {
    if (Test) PlaceSigns();  // without `Test`, markers are only placed when they are created
    const Transform* hero = LocalPlayer::transform();
    ShowArrow(hero != nullptr);
    if (!hero) return;
    ShowHero(*hero);
    if (Time::time() < UpdateRoadPointTimer + UpdateRoadPointTime) return;
    UpdateRoadPointTimer = Time::time();
    RefreshWay();
}

// Hides the local player's arrow while there is no player. Uses a claim, so that an arrow that scripts have hidden
// stays hidden when the player appears.
void UIMapContainer::ShowArrow(bool isHeroThere) {
    if (isHeroThere)
        arrowIsOff_.End();
    else if (myPlayerSign)
        ClaimSwitch(arrowIsOff_, myPlayerSign->sceneObject(), false);
}

void UIMapContainer::ShowHero(const Transform& hero) {
    if (!myPlayerSign) return;
    const Vec3 place = hero.position();
    CalculationSignPosition(*myPlayerSign, {place.x, place.z});
    myPlayerSign->SetEulerAngles({0, 0, rotOffset - hero.eulerAngles().y + mapRot});
}

// ---- walks: to the tapped place, or as near to it as possible

void UIMapContainer::OnPointerClick(PointerEventData& event) {
    if (Distance(event.pressPosition, event.position) > TapDistance()) return;  // a drag doesn't select a place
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

void UIMapContainer::WalkPath(const Vec2& mapPos, const Vec2& targetPos) {
    BeginWalk(FindMode::ClickFind, targetPos);
    for (RectTransform* mark : GoalMarks())
        if (mark) mark->SetAnchoredPosition(mapPos);
    HeroWay::GoTo(targetPos);
}

void UIMapContainer::BeginWalk(FindMode mode, const Vec2& targetPos) {
    chain_.Drop();
    findMode_ = mode;
    _curTargetPos = targetPos;
}

void UIMapContainer::ArriveNextTransferPoint(const Variant::List& message) {
    if (chain_.IsActive()) chain_.Arrive(ScriptFields::Number<int>(engine::At(message, 0)));
}

}  // namespace client
