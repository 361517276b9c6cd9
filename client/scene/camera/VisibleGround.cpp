#include "client/scene/camera/VisibleGround.h"

#include "client/frame/config/SceneDefault.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"

namespace client {
namespace {

constexpr float unseen = std::numeric_limits<float>::lowest();

// Raises each place to the highest surface of the mesh at this place. All places are between the first and the last one.
void RaiseTo(const MeshRenderer& renderer, std::vector<Vec3>& places) {
    const Mesh* mesh = renderer.mesh();
    if (!mesh || !mesh->Fault().empty()) return;
    std::vector<Vec3> points;
    for (const Vec3& point : mesh->positions()) points.push_back(renderer.transform().TransformPoint(point));
    const std::vector<int>& corners = mesh->indices();
    const Vec3 first = places.front(), last = places.back();
    for (size_t i = 0; i + 2 < corners.size(); i += 3) {
        const Vec3 &a = points[size_t(corners[i])], &b = points[size_t(corners[i + 1])],
                   &c = points[size_t(corners[i + 2])];
        const Vec3 low = Min(a, Min(b, c)), high = Max(a, Max(b, c));
        if (high.x < first.x || low.x > last.x || high.z < first.z || low.z > last.z) continue;  // most of a large map
        for (Vec3& place : places)
            if (float height; HeightOn(a, b, c, place.x, place.z, height)) place.y = std::max(place.y, height);
    }
}

// Returns whether creatures walk on this place, but not below it: a bridge isn't the ground, since it hides the hero.
bool IsGround(const Vec3& place) {
    constexpr float apart = 0.5f;  // metres between the visible ground and the walkable one, which is often simpler
    constexpr float highest = 10;  // metres from a bridge down to the ground
    const std::vector<RaycastHit> hits =
        Physics::RaycastAll({place + Vec3::up * apart, -Vec3::up}, highest, 1 << SceneDefault::LAYER_NAV);
    const auto isBelow = [](const RaycastHit& hit) { return hit.distance > 4 * apart; };
    const auto isHere = [](const RaycastHit& hit) { return hit.distance <= 2 * apart; };
    return std::ranges::any_of(hits, isHere) && std::ranges::none_of(hits, isBelow);
}

// Returns whether the object is a map, which may consist of many small tiles. Long walls and bridges are only wide in one
// direction.
bool IsWiderThanABuilding(const std::vector<MeshRenderer*>& parts) {
    const Transform* first = nullptr;  // its directions are those of the walls, whichever way the building is turned
    Bounds all;
    for (const MeshRenderer* part : parts) {
        if (!part->mesh()) continue;
        if (!first) {
            first = &part->transform();
            all = part->mesh()->bounds();
        }
        all.Encapsulate(part->mesh()->bounds().Transformed(first->worldToLocal() * part->transform().localToWorld()));
    }
    const Vec3 size = first ? all.size() * first->lossyScale() : Vec3::zero;
    const auto isWide = [](float metres) { return std::fabs(metres) > 60; };
    return isWide(size.x) + isWide(size.y) + isWide(size.z) > 1;
}

}  // namespace

bool IsGroundAround(const Bounds& building, const SceneObject& object) {
    const std::vector<MeshRenderer*> parts = object.GetComponentsInChildren<MeshRenderer>();
    if (IsWiderThanABuilding(parts)) return true;
    // The places are in an area that is twice as wide and long as the building, so that most of them are beside it.
    constexpr int count = 8;
    std::vector<Vec3> places;
    for (int i = 0; i < count * count; ++i) {
        const Vec3 step{float(i % count), 0, float(i / count)};
        places.push_back(building.center + building.extents * (step * (4.0f / (count - 1)) - Vec3{2, 0, 2}));
        places.back().y = unseen;
    }
    for (const MeshRenderer* each : parts) RaiseTo(*each, places);
    std::erase_if(places, [](const Vec3& place) { return place.y == unseen; });
    return std::ranges::count_if(places, IsGround) * 3 > std::ssize(places);
}

}  // namespace client
