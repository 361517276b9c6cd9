// Draws the path of the local player as points on a map.
#include "client/frame/contracts/LocalPlayer.h"
#include "client/gui/maps/HeroWay.h"
#include "client/gui/maps/UIMapContainer.h"
#include "engine/core/Instantiate.h"

namespace client {

// Returns whether the player is still walking to the place that was chosen on this map.
bool UIMapContainer::IsOnWayToGoal() const {
    constexpr float near = 2;
    const std::vector<Vec3> way = HeroWay::CornersAhead();
    return chain_.IsActive() || (!way.empty() && Distance(Vec2{way.back().x, way.back().z}, _curTargetPos) < near);
}

void UIMapContainer::RefreshWay() {
    if (HeroWay::IsWalking()) {
        if (findMode_ == FindMode::ClickFind) IsOnWayToGoal() ? ShowGoal() : HideGoal();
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
    float ahead = spacing;  // distance from the last corner to the next point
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

}  // namespace client
