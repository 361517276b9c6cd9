#include "engine/navigation/Navigation.h"

#include "engine/core/SceneObject.h"
#include "engine/core/World.h"
#include "engine/navigation/NavMesh.h"
#include "engine/navigation/WalkMesh.h"

namespace engine {
namespace {

// How far from the mesh a point may lie and still count as on it: to the side and in height.
constexpr float onMesh[] = {0.5f, 2, 0.5f};

// The hole that an obstacle has cut into the meshes.
struct Cut {
    Ref<NavMeshObstacle> owner;
    uint32_t version = 0;  // version of the owner's transform when the hole was cut
    Vec3 center, size;
    std::optional<WalkHole> hole;

    bool isUpToDate() const {
        return hole && owner->transform().version() == version && owner->center == center && owner->size == size;
    }
};

struct State {
    std::map<int, std::shared_ptr<WalkMesh>> meshes;
    std::vector<Cut> cuts;
    std::vector<WalkHole> holes;  // the holes that all obstacles cut into the walkable area
    int nextId = 1;
    bool unsettled = false;
};

State& state() {
    static State* state = new State;
    return *state;
}

void NoteChange(const Cut& cut) {
    if (!cut.hole) return;
    for (auto& [id, mesh] : state().meshes) mesh->NoteChange(*cut.hole);
    state().unsettled = true;
}

void Renew(Cut& cut) {
    NoteChange(cut);
    const NavMeshObstacle& owner = *cut.owner;
    const Transform& at = owner.transform();
    at.localToWorld();  // a later move of a parent changes the version only if the matrix has been read
    cut.version = at.version();
    cut.center = owner.center;
    cut.size = owner.size;
    const Vec3 size = owner.size * at.lossyScale();
    cut.hole = {at.TransformPoint(owner.center), Vec3{std::fabs(size.x), std::fabs(size.y), std::fabs(size.z)} * 0.5f,
                at.eulerAngles().y};
    NoteChange(cut);
}

// Moves the holes to where their obstacles are now, and rebuilds the tiles that this affects. Called before each query.
void Settle() {
    for (Cut& cut : state().cuts)
        if (cut.owner && !cut.isUpToDate()) Renew(cut);
    if (!std::exchange(state().unsettled, false)) return;
    state().holes.clear();
    for (const Cut& cut : state().cuts)
        if (cut.owner && cut.hole) state().holes.push_back(*cut.hole);
    for (auto& [id, mesh] : state().meshes) mesh->Settle(state().holes);
}

dtQueryFilter FilterFor(int areaMask) {
    dtQueryFilter filter;
    filter.setIncludeFlags((unsigned short)(areaMask & 0xffff));
    return filter;
}

struct Place {
    WalkMesh* mesh = nullptr;
    dtPolyRef polygon = 0;
    Vec3 point;
    float distance = kInfinity;
};

Place On(WalkMesh& mesh, const Vec3& point, const float* reach, const dtQueryFilter& filter) {
    Vec3 found;
    dtPolyRef polygon = mesh.Nearest(point, reach, filter, found);
    if (!polygon) polygon = mesh.NearestOnGround(point, reach[0], filter, found);
    return polygon ? Place{&mesh, polygon, found, Distance(found, point)} : Place{};
}

// Finds the nearest point on any of the meshes.
Place FindPlace(const Vec3& point, const dtQueryFilter& filter) {
    Settle();
    Place best;
    for (auto& [id, mesh] : state().meshes)
        if (const Place place = On(*mesh, point, onMesh, filter); place.distance < best.distance) best = place;
    return best;
}

// Returns the polygons on the way from `start` to `end`, or to the reachable place that is nearest to `end`. Detour
// gives up after a limited number of polygons; the search then goes on from the last one, as long as it comes nearer to
// `end`.
const std::vector<dtPolyRef>& FindWay(const Place& start, const Place& end, const dtQueryFilter& filter) {
    static std::vector<dtPolyRef> way, piece(maxPolygons);
    const dtNavMeshQuery& query = start.mesh->query();
    way.assign(1, start.polygon);
    Vec3 from = start.point;
    for (float left = kInfinity; way.back() != end.polygon;) {
        int count = 0;
        const dtStatus status = query.findPath(way.back(), end.polygon, &from.x, &end.point.x, &filter, piece.data(),
                                               &count, int(piece.size()));
        if (count < 2) break;
        way.insert(way.end(), piece.begin() + 1, piece.begin() + count);
        query.closestPointOnPoly(way.back(), &end.point.x, &from.x, nullptr);
        const float before = std::exchange(left, Distance(from, end.point));
        if (!dtStatusDetail(status, DT_OUT_OF_NODES) || left >= before) break;
    }
    return way;
}

}  // namespace

void Navigation::Install(World&) {
    Clear();
    AddNavigationKinds();
}

int Navigation::Add(const NavMeshData& data) {
    return Add(std::make_shared<WalkMesh>(data));
}

int Navigation::Add(std::shared_ptr<WalkMesh> mesh) {
    state().meshes.emplace(state().nextId, std::move(mesh));
    for (const Cut& cut : state().cuts) NoteChange(cut);
    state().unsettled = true;  // the mesh may still have the holes of its last use
    return state().nextId++;
}

void Navigation::Remove(int id) {
    const auto removed = state().meshes.extract(id);
    if (!removed) return;
    // Its asset may be used again when these obstacles are gone.
    for (const WalkHole& hole : state().holes) removed.mapped()->NoteChange(hole);
}

void Navigation::Clear() {
    state().meshes.clear();
    state().cuts.clear();
}

bool Navigation::SamplePosition(const Vec3& point, NavHit& hit, float maxDistance, int areaMask) {
    const dtQueryFilter filter = FilterFor(areaMask);
    Settle();
    Place place{.distance = maxDistance};
    for (auto& [id, mesh] : state().meshes) {
        Vec3 found;
        const dtPolyRef polygon = mesh->NearestWithin(point, place.distance, filter, found);
        if (const float distance = Distance(found, point); polygon && distance <= place.distance)
            place = {mesh.get(), polygon, found, distance};
    }
    hit = {};
    if (!place.mesh) return false;
    hit = {place.point, Vec3::up, place.distance, place.mesh->MaskOf(place.polygon), true};
    return true;
}

bool Navigation::Raycast(const Vec3& from, const Vec3& to, NavHit& hit, int areaMask) {
    dtQueryFilter filter = FilterFor(areaMask);
    Place start = FindPlace(from, filter);
    hit = {};
    hit.position = from;
    if (!start.mesh) {
        hit.hit = true;
        return true;
    }
    static std::array<dtPolyRef, maxPolygons> visited;
    dtRaycastHit ray{};
    ray.path = visited.data();
    ray.maxPath = int(visited.size());
    start.mesh->query().raycast(start.polygon, &start.point.x, &to.x, &filter, 0, &ray);
    bool blocked = ray.t <= 1;
    hit.position = blocked ? LerpUnclamped(start.point, to, ray.t) : to;
    dtPolyRef last = ray.pathCount > 0 ? visited[size_t(ray.pathCount - 1)] : start.polygon;
    start.mesh->query().getPolyHeight(last, &hit.position.x, &hit.position.y);
    hit.distance = Distance(from, hit.position);
    hit.mask = start.mesh->MaskOf(last);
    hit.hit = blocked;
    if (blocked) hit.normal = {ray.hitNormal[0], ray.hitNormal[1], ray.hitNormal[2]};
    return blocked;
}

bool Navigation::FindClosestEdge(const Vec3& point, NavHit& hit, int areaMask) {
    dtQueryFilter filter = FilterFor(areaMask);
    Place place = FindPlace(point, filter);
    hit = {};
    if (!place.mesh) return false;
    place.mesh->query().findDistanceToWall(place.polygon, &place.point.x, 1000, &filter, &hit.distance, &hit.position.x,
                                           &hit.normal.x);
    if (hit.distance < 0.01f) {  // for a point on the edge itself, the search can't tell the direction of the normal
        constexpr float step = 0.05f;
        const Vec3 way = place.mesh->MiddleOf(place.polygon) - place.point;
        const Vec3 beside = place.point + way * std::min(1.0f, step / std::max(way.length(), 1e-6f));
        float distance;
        Vec3 edge;
        place.mesh->query().findDistanceToWall(place.polygon, &beside.x, 1, &filter, &distance, &edge.x, &hit.normal.x);
    }
    hit.normal = Vec3{hit.normal.x, 0, hit.normal.z}.normalized();
    hit.mask = place.mesh->MaskOf(place.polygon);
    hit.hit = true;
    return true;
}

bool Navigation::CalculatePath(const Vec3& from, const Vec3& to, NavPath& path, int areaMask) {
    path.Clear();
    dtQueryFilter filter = FilterFor(areaMask);
    Settle();
    // Scenes may overlap, so this uses the mesh that contains both ends.
    Place start, end;
    for (auto& [id, mesh] : state().meshes) {
        const Place first = On(*mesh, from, onMesh, filter), last = On(*mesh, to, onMesh, filter);
        if (first.mesh && last.mesh && first.distance + last.distance < start.distance + end.distance) {
            start = first;
            end = last;
        }
    }
    if (!start.mesh) return false;
    const dtNavMeshQuery& query = start.mesh->query();
    const std::vector<dtPolyRef>& polygons = FindWay(start, end, filter);
    const bool complete = polygons.back() == end.polygon;
    Vec3 goal = end.point;
    if (!complete) query.closestPointOnPoly(polygons.back(), &end.point.x, &goal.x, nullptr);
    static std::vector<Vec3> corners(maxPolygons);
    int cornerCount = 0;
    query.findStraightPath(&start.point.x, &goal.x, polygons.data(), int(polygons.size()), &corners[0].x, nullptr,
                           nullptr, &cornerCount, int(corners.size()));
    path.corners.assign(corners.begin(), corners.begin() + cornerCount);
    path.status = complete ? NavPathStatus::Complete : NavPathStatus::Partial;
    return true;
}

void NavMeshObstacle::OnEnable() {
    state().cuts.push_back({.owner = this});
}

void NavMeshObstacle::OnDisable() {
    std::erase_if(state().cuts, [this](const Cut& cut) {
        const bool isGone = !cut.owner || cut.owner.get() == this;
        if (isGone) NoteChange(cut);
        return isGone;
    });
}

}  // namespace engine
