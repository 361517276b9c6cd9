// One scene's walkable surface at run time: tiles that obstacles cut holes into, and the library's search over them.
// Only this folder and its benchmark include it.
#pragma once

#include <recastnavigation/DetourCommon.h>
#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/DetourNavMeshQuery.h>
#include <recastnavigation/DetourTileCache.h>
#include <recastnavigation/DetourTileCacheBuilder.h>

#include "engine/core/Errors.h"
#include "engine/math/Scalar.h"
#include "engine/navigation/NavMeshData.h"

namespace engine {

constexpr int mostObstacles = 4096, mostPolygons = 16384;  // the latter on one path, and looked at for it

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

class WalkMesh {
public:
    int id;

    WalkMesh(int id, const NavMeshData& data) : id(id) {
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
        if (dtStatusFailed(status))
            throw InvalidOperation(fmt::format("the navigation mesh can't be set up (status {:#x})", status));
    }
    void AddLayer(const NavMeshData::Layer& layer) {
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
        Check(dtBuildTileCacheLayer(&compressor_, &header, layer.heights.data(), layer.areas.data(),
                                    layer.connections.data(), &packed, &size));
        if (dtStatusFailed(cache_->addTile(packed, size, DT_COMPRESSEDTILE_FREE_DATA, nullptr))) dtFree(packed);
    }

    dtTileCacheAlloc allocator_;
    NoCompressor compressor_;
    AreaFlags flags_;
    std::unique_ptr<dtTileCache, void (*)(dtTileCache*)> cache_{dtAllocTileCache(), dtFreeTileCache};
    std::unique_ptr<dtNavMesh, void (*)(dtNavMesh*)> mesh_{dtAllocNavMesh(), dtFreeNavMesh};
    std::unique_ptr<dtNavMeshQuery, void (*)(dtNavMeshQuery*)> query_{dtAllocNavMeshQuery(), dtFreeNavMeshQuery};
};

}  // namespace engine
