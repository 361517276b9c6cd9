#include "client/ui/maps/UIMapContainer.h"

#include "client/frame/MsgDispatcher.h"
#include "client/frame/contracts/LocalPlayer.h"
#include "client/ui/maps/HeroWay.h"
#include "client/ui/maps/ScriptFields.h"
#include "engine/core/Instantiate.h"
#include "engine/core/Lists.h"
#include "engine/core/Time.h"

namespace client {

void UIMapContainer::Awake() {
    CSGUIWidgetBase::Awake();
    MsgDispatcher::AddEventListener(GlobalEventType::EVT_AREAMAP_GET_TRANSFER_LIST,
                                    {this, &UIMapContainer::GetTransferList});
    MsgDispatcher::AddEventListener(GlobalEventType::EVT_AREAMAP_ARRIVE_NEXT_TRANSFER_POINT,
                                    {this, &UIMapContainer::ArriveNextTransferPoint});
    Show(myPlayerSign, LocalPlayer::transform() != nullptr);
}
void UIMapContainer::OnDestroy() {
    CSGUIWidgetBase::OnDestroy();
    MsgDispatcher::RemoveEventListener(GlobalEventType::EVT_AREAMAP_GET_TRANSFER_LIST,
                                       {this, &UIMapContainer::GetTransferList});
    MsgDispatcher::RemoveEventListener(GlobalEventType::EVT_AREAMAP_ARRIVE_NEXT_TRANSFER_POINT,
                                       {this, &UIMapContainer::ArriveNextTransferPoint});
}

// ---- signs

void UIMapContainer::CalculationSignPosition(RectTransform& sign, const Vec2& place) const {
    sign.SetAnchoredPosition(place * rate + offset);
}
void UIMapContainer::Turn(Transform* sign) const {
    if (!sign) return;
    const Vec3 angles = sign->localEulerAngles();
    sign->SetLocalEulerAngles({angles.x, angles.y, -mapRot});
}
// Later ones lie below the earlier.
RectTransform& UIMapContainer::MakeSign() const {
    if (!signPrefab || !mapContainer) throw InvalidOperation("the map has no template for signs, or no place for them");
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

// ---- the hero and his way

void UIMapContainer::Update() {
    if (Test) PlaceSigns();
    const Transform* hero = LocalPlayer::transform();
    Show(myPlayerSign, hero != nullptr);
    if (!hero) return;
    ShowHero(*hero);
    if (Time::time() < UpdateRoadPointTimer + UpdateRoadPointTime) return;
    UpdateRoadPointTimer = Time::time();
    RefreshWay();
}

void UIMapContainer::ShowHero(const Transform& hero) {
    if (!myPlayerSign) return;
    const Vec3 place = hero.position();
    CalculationSignPosition(*myPlayerSign, {place.x, place.z});
    myPlayerSign->SetEulerAngles({0, 0, rotOffset - hero.eulerAngles().y + mapRot});
}

void UIMapContainer::RefreshWay() {
    if (HeroWay::IsWalking()) {
        if (findMode_ == FindMode::ClickFind) ShowGoal();
        isFindingPath = true;
        DrawPath(LocalPlayer::transform()->position());
    } else {
        if (std::exchange(isFindingPath, false)) ClearPath();
        HideGoal();
    }
}

void UIMapContainer::DrawPath(const Vec3& hero) {
    if (!roadPointParent || !RoadPointPrefab) return;
    std::vector<Vec3> way = HeroWay::CornersAhead();
    way.insert(way.begin(), hero);
    const std::span<const Vec3> later = chain_.CornersAhead();
    way.insert(way.end(), later.begin(), later.end());
    const std::vector<Vec2> points = PointsAlong(way, roadPointLen);
    for (size_t i = 0; i < points.size(); ++i) CalculationSignPosition(GetOrCreateRoadPathChild(int(i)), points[i]);
    for (int i = roadPointParent->childCount() - 1; i >= int(points.size()); --i)
        roadPointParent->Child(i).sceneObject().SetActive(false);
}

std::vector<Vec2> UIMapContainer::PointsAlong(std::span<const Vec3> way, float spacing) {
    constexpr size_t most = 1000;
    std::vector<Vec2> points;
    if (!(spacing > 0)) return points;
    float ahead = spacing;  // to the next point
    for (size_t i = 0; i + 1 < way.size(); ++i) {
        const Vec2 from{way[i].x, way[i].z}, to{way[i + 1].x, way[i + 1].z};
        const float length = (to - from).length();
        for (; ahead <= length && points.size() < most; ahead += spacing)
            points.push_back(from + (to - from) * (ahead / length));
        ahead -= length;
    }
    return points;
}

RectTransform& UIMapContainer::GetOrCreateRoadPathChild(int index) {
    if (index < roadPointParent->childCount()) {
        SceneObject& known = roadPointParent->Child(index).sceneObject();
        known.SetActive(true);
        return RectTransform::Of(known);
    }
    SceneObject& made = Instantiate(*RoadPointPrefab, {.parent = roadPointParent.get()});
    made.SetActive(true);
    made.transform().SetLocalScale(Vec3::one);
    return RectTransform::Of(made);
}

void UIMapContainer::ClearPath() {
    if (!roadPointParent) return;
    for (Transform* point : roadPointParent->children()) point->sceneObject().SetActive(false);
}

// ---- walks

void UIMapContainer::ArriveNextTransferPoint(const Variant::List& message) {
    if (chain_.IsActive()) chain_.Arrive(ScriptFields::Number<int>(engine::At(message, 0)));
}

}  // namespace client
