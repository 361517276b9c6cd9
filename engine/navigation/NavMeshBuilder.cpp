// Builds the stored navigation mesh: from triangles to height layers, tile by tile.
#include <recastnavigation/Recast.h>

#include "engine/core/Errors.h"
#include "engine/math/Scalar.h"
#include "engine/math/Shapes.h"
#include "engine/navigation/NavMeshCells.h"

namespace engine {
namespace {

template <auto Free>
struct Freer {
    template <class T>
    void operator()(T* thing) const {
        Free(thing);
    }
};

// The triangles and solids that touch a tile or its border.
struct TileContent {
    std::vector<size_t> triangles;  // for each triangle, where its three indices begin in the source's list
    std::vector<const NavMeshSource::Solid*> solids;
};

struct TileBuilder {
    rcContext context{false};
    rcConfig config{};
    // the greatest difference in height across two cells that doesn't count as a ledge, in units of the cell height
    int ledge = 0;
    const NavMeshSource& source;

    void Check(bool done, const char* step) const {
        if (!done) throw InvalidOperation(fmt::format("building the navigation mesh failed while {}", step));
    }

    const Vec3& Corner(size_t index) const { return source.positions[size_t(source.triangles[index])]; }
    Bounds BoundsOf(size_t first, size_t count) const {
        Bounds bounds{Corner(first), {}};
        for (size_t i = first; i < first + count; ++i) bounds.Encapsulate(Corner(i));
        return bounds;
    }

    std::vector<TileContent> Sort(int tilesWide, int tilesHigh) const {
        std::vector<TileContent> tiles(size_t(tilesWide) * size_t(tilesHigh));
        const float side = float(NavMeshData::tileCells) * config.cs, border = float(config.borderSize) * config.cs;
        const auto forEach = [&](const Bounds& bounds, auto add) {
            const auto from = [&](float low, float start) { return std::max(0, int((low - border - start) / side)); };
            const auto to = [&](float high, float start, int most) {
                return std::min(most - 1, int((high + border - start) / side));
            };
            for (int y = from(bounds.min().z, config.bmin[2]); y <= to(bounds.max().z, config.bmin[2], tilesHigh); ++y)
                for (int x = from(bounds.min().x, config.bmin[0]); x <= to(bounds.max().x, config.bmin[0], tilesWide);
                     ++x)
                    add(tiles[size_t(y) * size_t(tilesWide) + size_t(x)]);
        };
        for (size_t i = 0; i + 2 < source.triangles.size(); i += 3)
            forEach(BoundsOf(i, 3), [&](TileContent& tile) { tile.triangles.push_back(i); });
        for (const NavMeshSource::Solid& solid : source.solids)
            forEach(BoundsOf(size_t(solid.firstIndex), size_t(solid.indexCount)),
                    [&](TileContent& tile) { tile.solids.push_back(&solid); });
        return tiles;
    }

    uint8_t AreaOf(size_t triangle) const {
        const uint8_t area = source.areas.empty() ? 0 : source.areas[triangle / 3];
        const Vec3 up =
            Cross(Corner(triangle + 1) - Corner(triangle), Corner(triangle + 2) - Corner(triangle)).normalized();
        if (area == NavMeshSource::blocked || up.y < std::cos(config.walkableSlopeAngle * kDegToRad) - 1e-4f)
            return RC_NULL_AREA;
        return area == 0 ? RC_WALKABLE_AREA : area;
    }

    // Fills the inside of a solid. Without this, the ground inside a house would count as walkable.
    void Fill(const NavMeshSource::Solid& solid, const rcConfig& tile, rcHeightfield& field) {
        const size_t first = size_t(solid.firstIndex), end = first + size_t(solid.indexCount);
        const Bounds around = BoundsOf(first, end - first);
        const int fromX = std::max(0, int((around.min().x - tile.bmin[0]) / tile.cs)),
                  fromZ = std::max(0, int((around.min().z - tile.bmin[2]) / tile.cs));
        for (int z = fromZ; z < tile.height && tile.bmin[2] + float(z) * tile.cs < around.max().z; ++z)
            for (int x = fromX; x < tile.width && tile.bmin[0] + float(x) * tile.cs < around.max().x; ++x) {
                float low = kInfinity, high = -kInfinity;
                for (size_t i = first; i < end; i += 3) {
                    float height;
                    if (!HeightOn(Corner(i), Corner(i + 1), Corner(i + 2), tile.bmin[0] + (float(x) + 0.5f) * tile.cs,
                                  tile.bmin[2] + (float(z) + 0.5f) * tile.cs, height))
                        continue;
                    low = std::min(low, height);
                    high = std::max(high, height);
                }
                const float most = RC_SPAN_MAX_HEIGHT;
                const float bottom = std::clamp(std::floor((low - tile.bmin[1]) / tile.ch), 0.0f, most);
                const float top = std::clamp(std::ceil((high - tile.bmin[1]) / tile.ch), 0.0f, most);
                if (top <= bottom) continue;
                Check(rcAddSpan(&context, field, x, z, (unsigned short)bottom, (unsigned short)top, RC_NULL_AREA,
                                tile.walkableClimb),
                      "filling the solids");
            }
    }

    void Build(int x, int y, const TileContent& content, std::vector<NavMeshData::Layer>& layers) {
        if (content.triangles.empty()) return;
        rcConfig tile = config;
        const float side = float(NavMeshData::tileCells) * config.cs, border = float(config.borderSize) * config.cs;
        tile.width = tile.height = NavMeshData::tileCells + 2 * config.borderSize;
        tile.bmin[0] = config.bmin[0] + float(x) * side - border;
        tile.bmin[2] = config.bmin[2] + float(y) * side - border;
        tile.bmax[0] = config.bmin[0] + float(x + 1) * side + border;
        tile.bmax[2] = config.bmin[2] + float(y + 1) * side + border;
        std::vector<int> triangles;
        std::vector<unsigned char> areas;
        for (size_t first : content.triangles) {
            triangles.insert(triangles.end(), &source.triangles[first], &source.triangles[first] + 3);
            areas.push_back(AreaOf(first));
        }

        std::unique_ptr<rcHeightfield, Freer<rcFreeHeightField>> field(rcAllocHeightfield());
        Check(rcCreateHeightfield(&context, *field, tile.width, tile.height, tile.bmin, tile.bmax, tile.cs, tile.ch),
              "creating the height field");
        Check(rcRasterizeTriangles(&context, &source.positions[0].x, int(source.positions.size()), triangles.data(),
                                   areas.data(), int(areas.size()), *field, tile.walkableClimb),
              "rasterizing the triangles");
        for (const NavMeshSource::Solid* solid : content.solids) Fill(*solid, tile, *field);
        rcFilterLowHangingWalkableObstacles(&context, tile.walkableClimb, *field);
        // This filter compares the neighbours on both sides of a cell. They are two cells apart, so `ledge` allows a
        // greater difference in height than `walkableClimb`.
        rcFilterLedgeSpans(&context, tile.walkableHeight, ledge, *field);
        rcFilterWalkableLowHeightSpans(&context, tile.walkableHeight, *field);

        std::unique_ptr<rcCompactHeightfield, Freer<rcFreeCompactHeightfield>> open(rcAllocCompactHeightfield());
        Check(rcBuildCompactHeightfield(&context, tile.walkableHeight, tile.walkableClimb, *field, *open),
              "building the compact height field");
        Check(rcErodeWalkableArea(&context, tile.walkableRadius, *open), "eroding the walkable area");
        std::unique_ptr<rcHeightfieldLayerSet, Freer<rcFreeHeightfieldLayerSet>> set(rcAllocHeightfieldLayerSet());
        Check(rcBuildHeightfieldLayers(&context, *open, tile.borderSize, tile.walkableHeight, *set),
              "building the layers");
        for (int i = 0; i < set->nlayers; ++i) {
            const rcHeightfieldLayer& from = set->layers[i];
            NavMeshData::Layer& to = layers.emplace_back();
            to.x = x;
            to.y = y;
            to.level = i;
            to.min = {from.bmin[0], from.bmin[1], from.bmin[2]};
            to.max = {from.bmax[0], from.bmax[1], from.bmax[2]};
            to.lowest = uint16_t(from.hmin);
            to.highest = uint16_t(from.hmax);
            to.width = uint8_t(from.width);
            to.height = uint8_t(from.height);
            to.minX = uint8_t(from.minx);
            to.maxX = uint8_t(from.maxx);
            to.minY = uint8_t(from.miny);
            to.maxY = uint8_t(from.maxy);
            size_t cells = size_t(from.width) * size_t(from.height);
            to.heights.assign(from.heights, from.heights + cells);
            to.areas.assign(from.areas, from.areas + cells);
            to.connections.assign(from.cons, from.cons + cells);
        }
    }
};

}  // namespace

NavMeshData NavMeshData::Build(const NavMeshSource& source, const NavMeshSettings& settings) {
    const std::vector<Vec3>& positions = source.positions;
    const std::vector<int>& triangles = source.triangles;
    NavMeshData data;
    data.settings = settings;
    if (triangles.size() < 3) return data;
    TileBuilder builder{.source = source};
    rcConfig& config = builder.config;
    config.cs = settings.cellSize;
    config.ch = settings.cellHeight;
    config.walkableSlopeAngle = settings.agentSlope;
    config.walkableHeight = int(std::ceil(settings.agentHeight / settings.cellHeight));
    config.walkableClimb = int(std::floor(settings.ClimbOver(1) / settings.cellHeight));
    builder.ledge = int(std::ceil(settings.ClimbOver(2) / settings.cellHeight));
    config.walkableRadius = int(std::ceil(settings.agentRadius / settings.cellSize));
    config.borderSize = config.walkableRadius + 3;
    Vec3 low = positions[size_t(triangles[0])], high = low;
    for (int index : triangles) {
        low = Min(low, positions[size_t(index)]);
        high = Max(high, positions[size_t(index)]);
    }
    for (int axis = 0; axis < 3; ++axis) {
        config.bmin[axis] = low[axis];
        config.bmax[axis] = high[axis];
    }
    config.bmax[1] += settings.agentHeight;
    data.origin = low;
    const float side = float(tileCells) * settings.cellSize;
    data.tilesWide = std::max(1, int(std::ceil((high.x - low.x) / side)));
    data.tilesHigh = std::max(1, int(std::ceil((high.z - low.z) / side)));
    const std::vector<TileContent> tiles = builder.Sort(data.tilesWide, data.tilesHigh);
    for (int y = 0; y < data.tilesHigh; ++y)
        for (int x = 0; x < data.tilesWide; ++x)
            builder.Build(x, y, tiles[size_t(y) * size_t(data.tilesWide) + size_t(x)], data.layers);
    NavMeshCells::RemoveSmallParts(data, settings.smallestPart);
    return data;
}

}  // namespace engine
