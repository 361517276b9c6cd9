// The walkable surface of one scene at run time: tiles with the holes of obstacles, and Detour's search over them.
// Included only by this folder and its benchmark.
#pragma once

#include <recastnavigation/DetourCommon.h>
#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/DetourNavMeshQuery.h>
#include <recastnavigation/DetourTileCache.h>
#include <recastnavigation/DetourTileCacheBuilder.h>

#include "engine/math/Shapes.h"
#include "engine/navigation/NavMeshData.h"

namespace engine {

constexpr int maxPolygons = 65535;  // limit for one search and for one path: Detour can't count further

// A box inside which nobody can walk.
struct WalkHole {
    Vec3 center, half;
    float heading = 0;  // degrees
};

// Unpacks the stored tiles, and cuts the holes into them. Replaces Detour's own obstacles, whose number is limited, and
// which may touch only a few tiles each.
struct TileCutter : dtTileCacheCompressor {
    std::span<const WalkHole> holes;
    float cellSize = 1, cellHeight = 1;

    int maxCompressedSize(int size) override;
    dtStatus compress(const unsigned char* from, int size, unsigned char* to, int room, int* written) override;
    dtStatus decompress(const unsigned char* from, int size, unsigned char* to, int room, int* written) override;
};

inline int AreaOf(unsigned char stored) {
    return stored == DT_TILECACHE_WALKABLE_AREA ? 0 : stored % NavMeshData::areaCount;
}

struct AreaFlags : dtTileCacheMeshProcess {
    void process(dtNavMeshCreateParams* params, unsigned char* areas, unsigned short* flags) override {
        for (int i = 0; i < params->polyCount; ++i) {
            areas[i] = (unsigned char)AreaOf(areas[i]);
            flags[i] = (unsigned short)(1 << areas[i]);
        }
    }
};

// Can be created on any thread, and then belongs to the main thread.
class WalkMesh {
public:
    explicit WalkMesh(const NavMeshData& data);

    // Marks the tiles around a hole that was added or removed. The next Settle rebuilds them, with the holes that it
    // gets.
    void NoteChange(const WalkHole& hole);
    void Settle(std::span<const WalkHole> holes);

    dtPolyRef Nearest(const Vec3& point, const float* reach, const dtQueryFilter& filter, Vec3& found) const {
        dtPolyRef polygon = 0;
        query_->findNearestPoly(&point.x, reach, &filter, &polygon, &found.x);
        return polygon;
    }
    // Finds the nearest point of the mesh. Stores it in `found` and returns its polygon, or returns 0 if there is no
    // point within `distance`, which may be of any size.
    dtPolyRef NearestWithin(const Vec3& point, float distance, const dtQueryFilter& filter, Vec3& found);
    // The same for short distances and by the true height of the ground. The polygons are flat, so they lie up to
    // several metres above or below the ground of small hills.
    dtPolyRef NearestOnGround(const Vec3& point, float distance, const dtQueryFilter& filter, Vec3& found);
    int MaskOf(dtPolyRef polygon) const {
        unsigned char area = 0;
        return dtStatusSucceed(mesh_->getPolyArea(polygon, &area)) ? 1 << area : 0;
    }
    Vec3 MiddleOf(dtPolyRef polygon) const;
    dtNavMeshQuery& query() const { return *query_; }

private:
    void AddLayer(const NavMeshData::Layer& layer);
    int BuildAt(int x, int y);  // builds all levels of one tile; returns how many of them Detour refused
    // Returns the stored height of the ground at a place on the polygon.
    float HeightOfGround(dtPolyRef polygon, const Vec3& place);

    const Vec3 origin_;
    const float tileSize_;
    const int tilesWide_, tilesHigh_;
    Bounds around_;
    std::set<std::pair<int, int>> changed_;  // column and row of each tile that the next Settle rebuilds
    dtTileCacheAlloc allocator_;
    TileCutter cutter_;
    const dtCompressedTile* unpackedTile_ = nullptr;  // the tile that HeightOfGround has read last
    Bytes unpacked_;                                  // its cells: first their heights, then their areas
    AreaFlags flags_;
    std::unique_ptr<dtTileCache, void (*)(dtTileCache*)> cache_{dtAllocTileCache(), dtFreeTileCache};
    std::unique_ptr<dtNavMesh, void (*)(dtNavMesh*)> mesh_{dtAllocNavMesh(), dtFreeNavMesh};
    std::unique_ptr<dtNavMeshQuery, void (*)(dtNavMeshQuery*)> query_{dtAllocNavMeshQuery(), dtFreeNavMeshQuery};
};

}  // namespace engine
