#include "engine/navigation/Navigation.h"

#include "engine/core/SceneObject.h"
#include "engine/core/World.h"
#include "engine/navigation/NavMesh.h"
#include "engine/navigation/WalkMesh.h"

namespace engine {
namespace {

// How far beside or above the mesh a point may lie and still count as on it.
constexpr float onMesh[] = {0.5f, 2, 0.5f};

// Obstacles are cut into every mesh.
struct Hole {
    Ref<NavMeshObstacle> owner;
    uint32_t version = 0;  // of its place
    Vec3 center, size;
    std::vector<std::pair<int, uint32_t>> cuts;  // mesh, obstacle

    bool isUpToDate() const {
        return owner->transform().version() == version && owner->center == center && owner->size == size;
    }
};

struct State {
    std::vector<std::unique_ptr<WalkMesh>> meshes;
    std::vector<Hole> holes;
    int nextId = 1;
    bool unsettled = false;
};

State& state() {
    static State* state = new State;
    return *state;
}

// The library cuts only a few tiles for each of its obstacles, so large ones are made of pieces.
void Cut(Hole& hole, WalkMesh& mesh) {
    constexpr float longestPiece = 10, mostPieces = 50;
    const NavMeshObstacle& owner = *hole.owner;
    const Transform& at = owner.transform();
    const Vec3 scale = at.lossyScale(), middle = at.TransformPoint(owner.center);
    const auto length = [](float size) { return std::min(std::fabs(size), longestPiece * mostPieces); };
    const Vec3 size{length(owner.size.x * scale.x), length(owner.size.y * scale.y), length(owner.size.z * scale.z)};
    const float heading = at.eulerAngles().y;
    const Quat turn = Quat::Euler(0, heading, 0);
    const float columns = std::max(std::ceil(size.x / longestPiece), 1.0f);
    const float rows = std::max(std::ceil(size.z / longestPiece), 1.0f);
    const Vec3 half = Vec3{size.x / columns, size.y, size.z / rows} * 0.5f;
    for (float column = 0; column < columns; ++column)
        for (float row = 0; row < rows; ++row) {
            const Vec3 piece{(2 * column + 1) * half.x - size.x / 2, 0, (2 * row + 1) * half.z - size.z / 2};
            hole.cuts.emplace_back(mesh.id, mesh.AddObstacle(middle + turn * piece, half, heading));
        }
    state().unsettled = true;
}

void CutAll(Hole& hole) {
    hole.owner->transform().localToWorld();  // read, so that the next move is told
    hole.version = hole.owner->transform().version();
    hole.center = hole.owner->center;
    hole.size = hole.owner->size;
    for (auto& mesh : state().meshes) Cut(hole, *mesh);
}

void Fill(Hole& hole) {
    for (auto& [id, obstacle] : hole.cuts)
        for (auto& mesh : state().meshes)
            if (mesh->id == id) mesh->RemoveObstacle(obstacle);
    hole.cuts.clear();
    state().unsettled = true;
}

// Holes follow their owners; tiles are rebuilt before the next question.
void Settle() {
    for (Hole& hole : state().holes) {
        if (!hole.owner || hole.isUpToDate()) continue;
        Fill(hole);
        CutAll(hole);
    }
    if (!std::exchange(state().unsettled, false)) return;
    for (auto& mesh : state().meshes) mesh->Settle();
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
    const dtPolyRef polygon = mesh.Nearest(point, reach, filter, found);
    return polygon ? Place{&mesh, polygon, found, Distance(found, point)} : Place{};
}

// On whichever mesh is nearest.
Place FindPlace(const Vec3& point, const float* reach, const dtQueryFilter& filter) {
    Settle();
    Place best;
    for (auto& mesh : state().meshes)
        if (const Place place = On(*mesh, point, reach, filter); place.distance < best.distance) best = place;
    return best;
}

}  // namespace

int NavPath::GetCorners(std::span<Vec3> into) const {
    size_t count = std::min(into.size(), corners.size());
    std::copy_n(corners.begin(), count, into.begin());
    return int(count);
}

void Navigation::Install(World&) {
    Clear();
    Register<NavMeshObstacle>("engine.NavMeshObstacle");
    AddNavigationKinds();
}

int Navigation::Add(const NavMeshData& data) {
    auto& mesh = state().meshes.emplace_back(std::make_unique<WalkMesh>(state().nextId++, data));
    for (Hole& hole : state().holes)
        if (hole.owner) Cut(hole, *mesh);
    return mesh->id;
}

void Navigation::Remove(int id) {
    std::erase_if(state().meshes, [&](auto& mesh) { return mesh->id == id; });
    for (Hole& hole : state().holes) std::erase_if(hole.cuts, [&](auto& cut) { return cut.first == id; });
}

void Navigation::Clear() {
    state().meshes.clear();
    state().holes.clear();
}

bool Navigation::SamplePosition(const Vec3& point, NavHit& hit, float maxDistance, int areaMask) {
    float reach[] = {maxDistance, maxDistance, maxDistance};
    Place place = FindPlace(point, reach, FilterFor(areaMask));
    hit = {};
    if (!place.mesh || place.distance > maxDistance) return false;
    hit = {place.point, Vec3::up, place.distance, place.mesh->MaskOf(place.polygon), true};
    return true;
}

bool Navigation::Raycast(const Vec3& from, const Vec3& to, NavHit& hit, int areaMask) {
    dtQueryFilter filter = FilterFor(areaMask);
    Place start = FindPlace(from, onMesh, filter);
    hit = {};
    hit.position = from;
    if (!start.mesh) {
        hit.hit = true;
        return true;
    }
    static std::array<dtPolyRef, mostPolygons> visited;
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
    Place place = FindPlace(point, onMesh, filter);
    hit = {};
    if (!place.mesh) return false;
    place.mesh->query().findDistanceToWall(place.polygon, &place.point.x, 1000, &filter, &hit.distance, &hit.position.x,
                                           &hit.normal.x);
    hit.normal = Vec3{hit.normal.x, 0, hit.normal.z}.normalized();
    hit.mask = place.mesh->MaskOf(place.polygon);
    hit.hit = true;
    return true;
}

bool Navigation::CalculatePath(const Vec3& from, const Vec3& to, NavPath& path, int areaMask) {
    path.Clear();
    dtQueryFilter filter = FilterFor(areaMask);
    Settle();
    // Scenes may lie over each other: the mesh counts that holds both ends.
    Place start, end;
    for (auto& mesh : state().meshes) {
        const Place first = On(*mesh, from, onMesh, filter), last = On(*mesh, to, onMesh, filter);
        if (first.mesh && last.mesh && first.distance + last.distance < start.distance + end.distance) {
            start = first;
            end = last;
        }
    }
    if (!start.mesh) return false;
    const dtNavMeshQuery& query = start.mesh->query();
    static std::array<dtPolyRef, mostPolygons> polygons;
    int count = 0;
    query.findPath(start.polygon, end.polygon, &start.point.x, &end.point.x, &filter, polygons.data(), &count,
                   int(polygons.size()));
    if (count == 0) return false;
    const bool complete = polygons[size_t(count - 1)] == end.polygon;
    Vec3 goal = end.point;
    if (!complete) query.closestPointOnPoly(polygons[size_t(count - 1)], &end.point.x, &goal.x, nullptr);
    static std::array<Vec3, mostPolygons> corners;
    int cornerCount = 0;
    query.findStraightPath(&start.point.x, &goal.x, polygons.data(), count, &corners[0].x, nullptr, nullptr,
                           &cornerCount, int(corners.size()));
    path.corners.assign(corners.begin(), corners.begin() + cornerCount);
    path.status = complete ? NavPathStatus::Complete : NavPathStatus::Partial;
    return true;
}

void NavMeshObstacle::OnEnable() {
    CutAll(state().holes.emplace_back(Hole{.owner = this}));
}

void NavMeshObstacle::OnDisable() {
    for (Hole& hole : state().holes)
        if (hole.owner.get() == this) Fill(hole);
    std::erase_if(state().holes, [this](const Hole& hole) { return !hole.owner || hole.owner.get() == this; });
}

}  // namespace engine
