#include "engine/navigation/Navigation.h"

#include <recastnavigation/DetourCommon.h>
#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/DetourNavMeshQuery.h>
#include <recastnavigation/DetourTileCache.h>
#include <recastnavigation/DetourTileCacheBuilder.h>
#include <recastnavigation/Recast.h>

#include "engine/core/Errors.h"
#include "engine/core/SceneObject.h"
#include "engine/core/World.h"
#include "engine/math/Scalar.h"

namespace engine {
namespace {

constexpr int mostObstacles = 512, mostPolygons = 2048;
// How far beside or above the mesh a point may lie and still count as on it.
constexpr float onMesh[] = {0.5f, 2, 0.5f};

struct NoCompressor : dtTileCacheCompressor {
    int maxCompressedSize(int size) override { return size; }
    dtStatus compress(const unsigned char* from, int size, unsigned char* to, int, int* written) override {
        std::memcpy(to, from, size_t(size));
        *written = size;
        return DT_SUCCESS;
    }
    dtStatus decompress(const unsigned char* from, int size, unsigned char* to, int room, int* written) override {
        if (size > room) return DT_FAILURE;
        std::memcpy(to, from, size_t(size));
        *written = size;
        return DT_SUCCESS;
    }
};

int AreaOf(unsigned char stored) { return stored == DT_TILECACHE_WALKABLE_AREA ? 0 : stored % NavMeshData::areaCount; }

struct AreaFlags : dtTileCacheMeshProcess {
    void process(dtNavMeshCreateParams* params, unsigned char* areas, unsigned short* flags) override {
        for (int i = 0; i < params->polyCount; ++i) {
            areas[i] = (unsigned char)AreaOf(areas[i]);
            flags[i] = (unsigned short)(1 << areas[i]);
        }
    }
};

class Mesh {
public:
    int id;

    Mesh(int id, const NavMeshData& data) : id(id) {
        const NavMeshSettings& settings = data.settings;
        dtTileCacheParams cacheParams{};
        dtVcopy(cacheParams.orig, &data.origin.x);
        cacheParams.cs = settings.cellSize;
        cacheParams.ch = settings.cellHeight;
        cacheParams.width = cacheParams.height = NavMeshData::tileCells;
        cacheParams.walkableHeight = settings.agentHeight;
        cacheParams.walkableRadius = settings.agentRadius;
        cacheParams.walkableClimb = settings.agentClimb;
        cacheParams.maxSimplificationError = 1.3f;
        cacheParams.maxTiles = int(data.layers.size()) + 1;
        cacheParams.maxObstacles = mostObstacles;
        Check(cache_->init(&cacheParams, &allocator_, &compressor_, &flags_));

        dtNavMeshParams meshParams{};
        dtVcopy(meshParams.orig, &data.origin.x);
        meshParams.tileWidth = meshParams.tileHeight = float(NavMeshData::tileCells) * settings.cellSize;
        int tileBits = std::min<int>(int(dtIlog2(dtNextPow2(unsigned(std::max<size_t>(data.layers.size(), 1))))), 14);
        meshParams.maxTiles = 1 << tileBits;
        meshParams.maxPolys = 1 << (22 - tileBits);
        Check(mesh_->init(&meshParams));
        Check(query_->init(mesh_.get(), mostPolygons));
        for (const NavMeshData::Layer& layer : data.layers) AddLayer(layer);
        for (int y = 0; y < data.tilesHigh; ++y)
            for (int x = 0; x < data.tilesWide; ++x) cache_->buildNavMeshTilesAt(x, y, mesh_.get());
    }

    uint32_t AddObstacle(const Vec3& center, const Vec3& half, float heading) {
        dtObstacleRef obstacle = 0;
        dtStatus status = cache_->addBoxObstacle(&center.x, &half.x, heading * kDegToRad, &obstacle);
        if (dtStatusDetail(status, DT_BUFFER_TOO_SMALL)) {
            Settle();
            cache_->addBoxObstacle(&center.x, &half.x, heading * kDegToRad, &obstacle);
        }
        return obstacle;
    }
    void RemoveObstacle(uint32_t obstacle) {
        if (dtStatusDetail(cache_->removeObstacle(obstacle), DT_BUFFER_TOO_SMALL)) {
            Settle();
            cache_->removeObstacle(obstacle);
        }
    }
    // Rebuilds the tiles that obstacles changed.
    void Settle() {
        for (bool settled = false; !settled;) Check(cache_->update(0, mesh_.get(), &settled));
    }

    dtPolyRef Nearest(const Vec3& point, const float* reach, const dtQueryFilter& filter, Vec3& found) const {
        dtPolyRef polygon = 0;
        query_->findNearestPoly(&point.x, reach, &filter, &polygon, &found.x);
        return polygon;
    }
    int MaskOf(dtPolyRef polygon) const {
        unsigned char area = 0;
        return dtStatusSucceed(mesh_->getPolyArea(polygon, &area)) ? 1 << area : 0;
    }
    dtNavMeshQuery& query() const { return *query_; }

private:
    static void Check(dtStatus status) {
        if (dtStatusFailed(status)) throw InvalidOperation(fmt::format("the navigation mesh can't be set up (status {:#x})", status));
    }
    void AddLayer(const NavMeshData::Layer& layer) {
        dtTileCacheLayerHeader header{};
        header.magic = DT_TILECACHE_MAGIC;
        header.version = DT_TILECACHE_VERSION;
        header.tx = layer.x, header.ty = layer.y, header.tlayer = layer.level;
        dtVcopy(header.bmin, &layer.min.x);
        dtVcopy(header.bmax, &layer.max.x);
        header.hmin = layer.lowest, header.hmax = layer.highest;
        header.width = layer.width, header.height = layer.height;
        header.minx = layer.minX, header.maxx = layer.maxX, header.miny = layer.minY, header.maxy = layer.maxY;
        unsigned char* packed = nullptr;
        int size = 0;
        Check(dtBuildTileCacheLayer(&compressor_, &header, layer.heights.data(), layer.areas.data(), layer.connections.data(), &packed, &size));
        if (dtStatusFailed(cache_->addTile(packed, size, DT_COMPRESSEDTILE_FREE_DATA, nullptr))) dtFree(packed);
    }

    dtTileCacheAlloc allocator_;
    NoCompressor compressor_;
    AreaFlags flags_;
    std::unique_ptr<dtTileCache, void (*)(dtTileCache*)> cache_{dtAllocTileCache(), dtFreeTileCache};
    std::unique_ptr<dtNavMesh, void (*)(dtNavMesh*)> mesh_{dtAllocNavMesh(), dtFreeNavMesh};
    std::unique_ptr<dtNavMeshQuery, void (*)(dtNavMeshQuery*)> query_{dtAllocNavMeshQuery(), dtFreeNavMeshQuery};
};

// Obstacles are cut into every mesh.
struct Hole {
    Ref<NavMeshObstacle> owner;
    uint32_t version;
    std::vector<std::pair<int, uint32_t>> cuts;  // mesh, obstacle
};

struct State {
    std::vector<std::unique_ptr<Mesh>> meshes;
    std::vector<Hole> holes;
    int nextId = 1;
    bool unsettled = false;
};

State& state() {
    static State* state = new State;
    return *state;
}

void Cut(Hole& hole, Mesh& mesh) {
    NavMeshObstacle& owner = *hole.owner;
    Transform& at = owner.transform();
    Vec3 scale = at.lossyScale(), half = owner.size * scale * 0.5f;
    half = {std::fabs(half.x), std::fabs(half.y), std::fabs(half.z)};
    hole.cuts.emplace_back(mesh.id, mesh.AddObstacle(at.TransformPoint(owner.center), half, at.eulerAngles().y));
    hole.version = at.version();
    state().unsettled = true;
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
        if (!hole.owner || hole.owner->transform().version() == hole.version) continue;
        hole.owner->transform().localToWorld();
        Fill(hole);
        for (auto& mesh : state().meshes) Cut(hole, *mesh);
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
    Mesh* mesh = nullptr;
    dtPolyRef polygon = 0;
    Vec3 point;
    float distance = kInfinity;
};

// On whichever mesh is nearest.
Place FindPlace(const Vec3& point, const float* reach, const dtQueryFilter& filter) {
    Settle();
    Place best;
    for (auto& mesh : state().meshes) {
        Vec3 found;
        dtPolyRef polygon = mesh->Nearest(point, reach, filter, found);
        if (float distance = Distance(found, point); polygon && distance < best.distance) best = {mesh.get(), polygon, found, distance};
    }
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
}

int Navigation::Add(const NavMeshData& data) {
    auto& mesh = state().meshes.emplace_back(std::make_unique<Mesh>(state().nextId++, data));
    for (Hole& hole : state().holes)
        if (hole.owner) Cut(hole, *mesh);
    return mesh->id;
}

void Navigation::Remove(int id) {
    std::erase_if(state().meshes, [&](auto& mesh) { return mesh->id == id; });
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
    dtPolyRef visited[64];
    dtRaycastHit ray{};
    ray.path = visited;
    ray.maxPath = 64;
    start.mesh->query().raycast(start.polygon, &start.point.x, &to.x, &filter, 0, &ray);
    bool blocked = ray.t <= 1;
    hit.position = blocked ? LerpUnclamped(start.point, to, ray.t) : to;
    dtPolyRef last = ray.pathCount > 0 ? visited[ray.pathCount - 1] : start.polygon;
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
    place.mesh->query().findDistanceToWall(place.polygon, &place.point.x, 1000, &filter, &hit.distance, &hit.position.x, &hit.normal.x);
    hit.normal = Vec3{hit.normal.x, 0, hit.normal.z}.normalized();
    hit.mask = place.mesh->MaskOf(place.polygon);
    hit.hit = true;
    return true;
}

bool Navigation::CalculatePath(const Vec3& from, const Vec3& to, NavPath& path, int areaMask) {
    path.Clear();
    dtQueryFilter filter = FilterFor(areaMask);
    Place start = FindPlace(from, onMesh, filter);
    if (!start.mesh) return false;
    Vec3 goal;
    dtPolyRef end = start.mesh->Nearest(to, onMesh, filter, goal);
    if (!end) return false;
    static std::array<dtPolyRef, mostPolygons> polygons;
    int count = 0;
    start.mesh->query().findPath(start.polygon, end, &start.point.x, &goal.x, &filter, polygons.data(), &count, int(polygons.size()));
    if (count == 0) return false;
    const bool complete = polygons[size_t(count - 1)] == end;
    if (!complete) start.mesh->query().closestPointOnPoly(polygons[size_t(count - 1)], &goal.x, &goal.x, nullptr);
    static std::array<Vec3, mostPolygons> corners;
    int cornerCount = 0;
    start.mesh->query().findStraightPath(&start.point.x, &goal.x, polygons.data(), count, &corners[0].x, nullptr, nullptr, &cornerCount,
                                         int(corners.size()));
    path.corners.assign(corners.begin(), corners.begin() + cornerCount);
    path.status = complete ? NavPathStatus::Complete : NavPathStatus::Partial;
    return true;
}

void NavMeshObstacle::OnEnable() {
    if (!carving) return;
    Hole& hole = state().holes.emplace_back(Hole{this, 0, {}});
    transform().localToWorld();
    hole.version = transform().version();
    for (auto& mesh : state().meshes) Cut(hole, *mesh);
}

void NavMeshObstacle::OnDisable() {
    for (Hole& hole : state().holes)
        if (hole.owner.get() == this) Fill(hole);
    std::erase_if(state().holes, [this](const Hole& hole) { return !hole.owner || hole.owner.get() == this; });
}

}  // namespace engine
