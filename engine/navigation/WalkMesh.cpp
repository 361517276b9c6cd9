#include "engine/navigation/WalkMesh.h"

#include <zlib.h>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/math/Scalar.h"

namespace engine {

static void Check(dtStatus status) {
    if (dtStatusFailed(status))
        throw InvalidOperation(fmt::format("the navigation mesh can't be set up (status {:#x})", status));
}

int TileCutter::maxCompressedSize(int size) {
    return int(compressBound(uLong(size)));
}

dtStatus TileCutter::compress(const unsigned char* from, int size, unsigned char* to, int room, int* written) {
    uLongf length = uLongf(room);
    if (compress2(to, &length, from, uLong(size), Z_BEST_SPEED) != Z_OK) return DT_FAILURE;
    *written = int(length);
    return DT_SUCCESS;
}

dtStatus TileCutter::decompress(const unsigned char* from, int size, unsigned char* to, int room, int* written) {
    uLongf length = uLongf(room);
    if (uncompress(to, &length, from, uLong(size)) != Z_OK) return DT_FAILURE;
    *written = int(length);
    // Detour keeps the header of a tile right before its cells: heights, areas and connections, one after the other.
    auto* head = const_cast<dtTileCacheLayerHeader*>(
        reinterpret_cast<const dtTileCacheLayerHeader*>(from - dtAlign4(sizeof(dtTileCacheLayerHeader))));
    const int cells = head->width * head->height;
    dtTileCacheLayer layer{.header = head, .heights = to, .areas = to + cells, .cons = to + 2 * cells};
    for (const WalkHole& hole : holes) {
        const float half = hole.heading * kDegToRad / 2;
        const float turn[] = {std::cos(half) * std::sin(-half), std::cos(half) * std::cos(half) - 0.5f};
        dtMarkBoxArea(layer, head->bmin, cellSize, cellHeight, &hole.center.x, &hole.half.x, turn,
                      DT_TILECACHE_NULL_AREA);
    }
    return DT_SUCCESS;
}

WalkMesh::WalkMesh(const NavMeshData& data)
    : origin_(data.origin),
      tileSize_(float(NavMeshData::tileCells) * data.settings.cellSize),
      tilesWide_(data.tilesWide),
      tilesHigh_(data.tilesHigh),
      around_(data.origin, {}) {
    const NavMeshSettings& settings = data.settings;
    dtTileCacheParams cacheParams{};
    dtVcopy(cacheParams.orig, &data.origin.x);
    cacheParams.cs = cutter_.cellSize = settings.cellSize;
    cacheParams.ch = cutter_.cellHeight = settings.cellHeight;
    cacheParams.width = cacheParams.height = NavMeshData::tileCells;
    cacheParams.walkableHeight = settings.agentHeight;
    cacheParams.walkableRadius = settings.agentRadius;
    // for two cells, since corners take the height of a neighbouring cell
    cacheParams.walkableClimb = settings.ClimbOver(2);
    cacheParams.maxSimplificationError = 1.3f;
    cacheParams.maxTiles = int(data.layers.size()) + 1;
    cacheParams.maxObstacles = 1;
    Check(cache_->init(&cacheParams, &allocator_, &cutter_, &flags_));

    // The number of a polygon has 22 bits, for its tile and for its place in the tile. Large maps have many tiles.
    constexpr int bits = 22, maxTileBits = std::bit_width(NavMeshData::maxLayers - 1);
    const int tileBits = std::min(int(std::bit_width(std::max<size_t>(data.layers.size(), 2) - 1)), maxTileBits);
    dtNavMeshParams meshParams{};
    dtVcopy(meshParams.orig, &data.origin.x);
    meshParams.tileWidth = meshParams.tileHeight = tileSize_;
    meshParams.maxTiles = 1 << tileBits;
    meshParams.maxPolys = 1 << (bits - tileBits);
    Check(mesh_->init(&meshParams));
    Check(query_->init(mesh_.get(), maxPolygons));
    for (const NavMeshData::Layer& layer : data.layers) AddLayer(layer);
    int refused = 0;
    for (int y = 0; y < tilesHigh_; ++y)
        for (int x = 0; x < tilesWide_; ++x) refused += BuildAt(x, y);
    if (refused > 0)
        LogWarning("{} of {} tiles of a navigation mesh can't be built, so there is no walkable ground in them",
                   refused, data.layers.size());
}

void WalkMesh::AddLayer(const NavMeshData::Layer& layer) {
    around_.Encapsulate(layer.min);
    around_.Encapsulate(layer.max);
    dtTileCacheLayerHeader header{};
    header.magic = DT_TILECACHE_MAGIC;
    header.version = DT_TILECACHE_VERSION;
    header.tx = layer.x;
    header.ty = layer.y;
    header.tlayer = layer.level;
    dtVcopy(header.bmin, &layer.min.x);
    dtVcopy(header.bmax, &layer.max.x);
    header.hmin = layer.lowest;
    header.hmax = layer.highest;
    header.width = layer.width;
    header.height = layer.height;
    header.minx = layer.minX;
    header.maxx = layer.maxX;
    header.miny = layer.minY;
    header.maxy = layer.maxY;
    unsigned char* packed = nullptr;
    int size = 0;
    Check(dtBuildTileCacheLayer(&cutter_, &header, layer.heights.data(), layer.areas.data(), layer.connections.data(),
                                &packed, &size));
    // Detour has allocated enough for a tile that can't be compressed, so the tile moves to memory of its own size.
    auto* kept = static_cast<unsigned char*>(dtAlloc(size_t(size), DT_ALLOC_PERM));
    std::memcpy(kept, packed, size_t(size));
    dtFree(packed);
    if (dtStatusFailed(cache_->addTile(kept, size, DT_COMPRESSEDTILE_FREE_DATA, nullptr))) dtFree(kept);
}

int WalkMesh::BuildAt(int x, int y) {
    std::array<dtCompressedTileRef, 256> levels;
    const int count = cache_->getTilesAt(x, y, levels.data(), int(levels.size()));
    return int(std::count_if(levels.begin(), levels.begin() + count, [&](dtCompressedTileRef level) {
        return dtStatusFailed(cache_->buildNavMeshTile(level, mesh_.get()));
    }));
}

void WalkMesh::NoteChange(const WalkHole& hole) {
    const float reach = std::hypot(hole.half.x, hole.half.z) + tileSize_ / NavMeshData::tileCells;
    const auto tile = [&](float at, int most) {
        return int(std::max(0.0f, std::min(at / tileSize_, float(most - 1))));  // in this order, NaN becomes 0
    };
    const Vec3 at = hole.center - origin_;
    for (int y = tile(at.z - reach, tilesHigh_); y <= tile(at.z + reach, tilesHigh_); ++y)
        for (int x = tile(at.x - reach, tilesWide_); x <= tile(at.x + reach, tilesWide_); ++x) changed_.emplace(x, y);
}

void WalkMesh::Settle(std::span<const WalkHole> holes) {
    cutter_.holes = holes;
    for (const auto& [x, y] : changed_) BuildAt(x, y);
    changed_.clear();
    cutter_.holes = {};
}

// Searches in growing boxes, none of them much larger than the mesh: Detour checks every tile of a box, whether it
// exists or not.
dtPolyRef WalkMesh::NearestWithin(const Vec3& point, float distance, const dtQueryFilter& filter, Vec3& found) {
    constexpr float first = 5;
    const Vec3 way = point - around_.center;
    const float size = around_.extents.length() + 1, far = way.length(), farthest = size * 8;
    if (!std::isfinite(far) || !(distance >= far - size)) return 0;
    const bool isFar = far > farthest;  // for points that are very far away, only the direction matters
    const Vec3 from = isFar ? around_.center + way * (farthest / far) : point;
    distance = isFar ? farthest + size : std::min(distance, far + size);
    for (float side = std::min(first, distance);; side = std::min(side * 4, distance)) {
        const float reach[] = {side, side, side};
        const dtPolyRef polygon = Nearest(from, reach, filter, found);
        if (polygon && Distance(found, from) <= side) return polygon;
        if (side >= distance) break;
    }
    return distance < tileSize_ ? NearestOnGround(from, distance, filter, found) : 0;
}

dtPolyRef WalkMesh::NearestOnGround(const Vec3& point, float distance, const dtQueryFilter& filter, Vec3& found) {
    // The ground is never steeper than 45 degrees, so a polygon lies at most as far from it as a tile is wide.
    const float reach[] = {distance, distance + tileSize_, distance};
    std::array<dtPolyRef, 256> polygons;
    int count = 0;
    query_->queryPolygons(&point.x, reach, &filter, polygons.data(), &count, int(polygons.size()));
    dtPolyRef nearest = 0;
    for (const dtPolyRef polygon : std::span(polygons).first(size_t(count))) {
        Vec3 place;
        query_->closestPointOnPoly(polygon, &point.x, &place.x, nullptr);
        place.y = HeightOfGround(polygon, place);
        if (const float away = Distance(place, point); away <= distance) {
            distance = away;
            found = place;
            nearest = polygon;
        }
    }
    return nearest;
}

float WalkMesh::HeightOfGround(dtPolyRef polygon, const Vec3& place) {
    const dtMeshTile* tile = nullptr;
    const dtPoly* poly = nullptr;
    mesh_->getTileAndPolyByRefUnsafe(polygon, &tile, &poly);
    const dtCompressedTile* packed = cache_->getTileAt(tile->header->x, tile->header->y, tile->header->layer);
    const dtTileCacheLayerHeader& head = *packed->header;
    const int cells = head.width * head.height;
    if (std::exchange(unpackedTile_, packed) != packed) {
        unpacked_.resize(size_t(cells) * 3);
        int length = 0;
        cutter_.decompress(packed->compressed, packed->compressedSize, unpacked_.data(), int(unpacked_.size()),
                           &length);
    }
    // The polygon's edges are straight, so they leave the walkable cells by up to two cells.
    constexpr int around = 2;
    const float column = (place.x - head.bmin[0]) / cutter_.cellSize - 0.5f,
                row = (place.z - head.bmin[2]) / cutter_.cellSize - 0.5f;
    float nearest = kInfinity, height = place.y;
    for (int y = std::max(0, int(row) - around); y <= std::min(head.height - 1, int(row) + 1 + around); ++y)
        for (int x = std::max(0, int(column) - around); x <= std::min(head.width - 1, int(column) + 1 + around); ++x) {
            const int index = y * head.width + x;
            const float away = std::hypot(float(x) - column, float(y) - row);
            if (unpacked_[size_t(cells + index)] == DT_TILECACHE_NULL_AREA || away >= nearest) continue;
            nearest = away;
            height = head.bmin[1] + float(unpacked_[size_t(index)]) * cutter_.cellHeight;
        }
    return height;
}

Vec3 WalkMesh::MiddleOf(dtPolyRef polygon) const {
    const dtMeshTile* tile = nullptr;
    const dtPoly* poly = nullptr;
    Vec3 sum;
    if (dtStatusFailed(mesh_->getTileAndPolyByRef(polygon, &tile, &poly))) return sum;
    for (int i = 0; i < poly->vertCount; ++i) {
        const float* corner = &tile->verts[poly->verts[i] * 3];
        sum += Vec3{corner[0], corner[1], corner[2]};
    }
    return sum / float(poly->vertCount);
}

}  // namespace engine
