#include "engine/navigation/NavMeshData.h"

#include <recastnavigation/DetourTileCacheBuilder.h>
#include <recastnavigation/Recast.h>

#include "engine/core/Errors.h"
#include "engine/files/BinaryReader.h"
#include "engine/files/BinaryWriter.h"
#include "engine/math/Scalar.h"
#include "engine/math/Shapes.h"
#include "engine/navigation/NavMeshCells.h"

namespace engine {
namespace {

constexpr uint32_t fileTag = 0x4d56414e;  // "NAVM"
constexpr int32_t fileVersion = 1;

template <auto Free>
struct Freer {
    template <class T>
    void operator()(T* thing) const {
        Free(thing);
    }
};

struct TileBuilder {
    rcContext context{false};
    rcConfig config{};
    const NavMeshSource& source;

    void Check(bool done, const char* step) const {
        if (!done) throw InvalidOperation(fmt::format("the navigation mesh failed at {}", step));
    }

    // The triangles that touch the tile.
    void Collect(const rcConfig& tile, std::vector<int>& chosen, std::vector<unsigned char>& chosenAreas) const {
        const auto& [positions, triangles, areas, solids] = source;
        for (size_t i = 0; i + 2 < triangles.size(); i += 3) {
            const Vec3 &a = positions[size_t(triangles[i])], &b = positions[size_t(triangles[i + 1])],
                       &c = positions[size_t(triangles[i + 2])];
            Vec3 low = Min(a, Min(b, c)), high = Max(a, Max(b, c));
            if (high.x < tile.bmin[0] || low.x > tile.bmax[0] || high.z < tile.bmin[2] || low.z > tile.bmax[2])
                continue;
            chosen.insert(chosen.end(), {triangles[i], triangles[i + 1], triangles[i + 2]});
            uint8_t area = areas.empty() ? 0 : areas[i / 3];
            bool walkable = area != NavMeshSource::blocked && Cross(b - a, c - a).normalized().y > std::cos(config.walkableSlopeAngle * kDegToRad);
            chosenAreas.push_back(!walkable ? RC_NULL_AREA : area == 0 ? RC_WALKABLE_AREA : area);
        }
    }

    // Without this the floor below a house would be a room to walk in.
    void Fill(const NavMeshSource::Solid& solid, const rcConfig& tile, rcHeightfield& field) {
        const auto corner = [&](int index) -> const Vec3& {
            return source.positions[size_t(source.triangles[size_t(index)])];
        };
        const int end = solid.firstIndex + solid.indexCount;
        Bounds around{corner(solid.firstIndex), {}};
        for (int i = solid.firstIndex; i < end; ++i) around.Encapsulate(corner(i));
        const int fromX = std::max(0, int((around.min().x - tile.bmin[0]) / tile.cs)),
                  fromZ = std::max(0, int((around.min().z - tile.bmin[2]) / tile.cs));
        for (int z = fromZ; z < tile.height && tile.bmin[2] + float(z) * tile.cs < around.max().z; ++z)
            for (int x = fromX; x < tile.width && tile.bmin[0] + float(x) * tile.cs < around.max().x; ++x) {
                float low = kInfinity, high = -kInfinity;
                for (int i = solid.firstIndex; i < end; i += 3) {
                    float height;
                    if (!HeightOn(corner(i), corner(i + 1), corner(i + 2), tile.bmin[0] + (float(x) + 0.5f) * tile.cs,
                                  tile.bmin[2] + (float(z) + 0.5f) * tile.cs, height))
                        continue;
                    low = std::min(low, height), high = std::max(high, height);
                }
                const float most = RC_SPAN_MAX_HEIGHT;
                const float bottom = std::clamp(std::floor((low - tile.bmin[1]) / tile.ch), 0.0f, most);
                const float top = std::clamp(std::ceil((high - tile.bmin[1]) / tile.ch), 0.0f, most);
                if (top <= bottom) continue;
                Check(rcAddSpan(&context, field, x, z, (unsigned short)bottom, (unsigned short)top, RC_NULL_AREA,
                                tile.walkableClimb),
                      "its solids");
            }
    }

    void Build(int x, int y, std::vector<NavMeshData::Layer>& layers) {
        rcConfig tile = config;
        const float side = float(NavMeshData::tileCells) * config.cs, border = float(config.borderSize) * config.cs;
        tile.width = tile.height = NavMeshData::tileCells + 2 * config.borderSize;
        tile.bmin[0] = config.bmin[0] + float(x) * side - border;
        tile.bmin[2] = config.bmin[2] + float(y) * side - border;
        tile.bmax[0] = config.bmin[0] + float(x + 1) * side + border;
        tile.bmax[2] = config.bmin[2] + float(y + 1) * side + border;
        std::vector<int> chosen;
        std::vector<unsigned char> chosenAreas;
        Collect(tile, chosen, chosenAreas);
        if (chosen.empty()) return;

        std::unique_ptr<rcHeightfield, Freer<rcFreeHeightField>> field(rcAllocHeightfield());
        Check(rcCreateHeightfield(&context, *field, tile.width, tile.height, tile.bmin, tile.bmax, tile.cs, tile.ch),
              "the height field");
        Check(rcRasterizeTriangles(&context, &source.positions[0].x, int(source.positions.size()), chosen.data(),
                                   chosenAreas.data(), int(chosenAreas.size()), *field, tile.walkableClimb),
              "its triangles");
        for (const NavMeshSource::Solid& solid : source.solids) Fill(solid, tile, *field);
        rcFilterLowHangingWalkableObstacles(&context, tile.walkableClimb, *field);
        rcFilterLedgeSpans(&context, tile.walkableHeight, tile.walkableClimb, *field);
        rcFilterWalkableLowHeightSpans(&context, tile.walkableHeight, *field);

        std::unique_ptr<rcCompactHeightfield, Freer<rcFreeCompactHeightfield>> open(rcAllocCompactHeightfield());
        Check(rcBuildCompactHeightfield(&context, tile.walkableHeight, tile.walkableClimb, *field, *open),
              "its open space");
        Check(rcErodeWalkableArea(&context, tile.walkableRadius, *open), "its margins");
        std::unique_ptr<rcHeightfieldLayerSet, Freer<rcFreeHeightfieldLayerSet>> set(rcAllocHeightfieldLayerSet());
        Check(rcBuildHeightfieldLayers(&context, *open, tile.borderSize, tile.walkableHeight, *set), "its layers");
        for (int i = 0; i < set->nlayers; ++i) {
            const rcHeightfieldLayer& from = set->layers[i];
            NavMeshData::Layer& to = layers.emplace_back();
            to.x = x, to.y = y, to.level = i;
            to.min = {from.bmin[0], from.bmin[1], from.bmin[2]};
            to.max = {from.bmax[0], from.bmax[1], from.bmax[2]};
            to.lowest = uint16_t(from.hmin), to.highest = uint16_t(from.hmax);
            to.width = uint8_t(from.width), to.height = uint8_t(from.height);
            to.minX = uint8_t(from.minx), to.maxX = uint8_t(from.maxx), to.minY = uint8_t(from.miny),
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
    config.walkableClimb = int(std::floor(settings.agentClimb / settings.cellHeight));
    config.walkableRadius = int(std::ceil(settings.agentRadius / settings.cellSize));
    config.borderSize = config.walkableRadius + 3;
    Vec3 low = positions[size_t(triangles[0])], high = low;
    for (int index : triangles) low = Min(low, positions[size_t(index)]), high = Max(high, positions[size_t(index)]);
    for (int axis = 0; axis < 3; ++axis) config.bmin[axis] = low[axis], config.bmax[axis] = high[axis];
    config.bmax[1] += settings.agentHeight;
    data.origin = low;
    const float side = float(tileCells) * settings.cellSize;
    data.tilesWide = std::max(1, int(std::ceil((high.x - low.x) / side)));
    data.tilesHigh = std::max(1, int(std::ceil((high.z - low.z) / side)));
    for (int y = 0; y < data.tilesHigh; ++y)
        for (int x = 0; x < data.tilesWide; ++x) builder.Build(x, y, data.layers);
    NavMeshCells::RemoveSmallParts(data, settings.smallestPart);
    return data;
}

Bytes NavMeshData::Write() const {
    BinaryWriter out;
    out.Write<uint32_t>(fileTag);
    out.Write<int32_t>(fileVersion);
    for (float value : {settings.cellSize, settings.cellHeight, settings.agentRadius, settings.agentHeight,
                        settings.agentClimb, settings.agentSlope, origin.x, origin.y, origin.z})
        out.Write<float>(value);
    out.Write<int32_t>(tilesWide);
    out.Write<int32_t>(tilesHigh);
    out.Write<int32_t>(int32_t(layers.size()));
    for (const Layer& layer : layers) {
        for (int32_t value : {layer.x, layer.y, layer.level}) out.Write<int32_t>(value);
        for (const Vec3& corner : {layer.min, layer.max})
            for (int axis = 0; axis < 3; ++axis) out.Write<float>(corner[axis]);
        for (uint16_t value : {layer.lowest, layer.highest}) out.Write<uint16_t>(value);
        for (uint8_t value : {layer.width, layer.height, layer.minX, layer.maxX, layer.minY, layer.maxY})
            out.Write<uint8_t>(value);
        for (const Bytes* cells : {&layer.heights, &layer.areas, &layer.connections}) out.WriteBytes(*cells);
    }
    return out.Take();
}

NavMeshData NavMeshData::Read(ByteView bytes, const std::string& name) {
    BinaryReader in(bytes, name);
    if (in.Read<uint32_t>() != fileTag || in.Read<int32_t>() != fileVersion)
        throw FormatError(fmt::format("{} is no navigation mesh", name));
    NavMeshData data;
    NavMeshSettings& settings = data.settings;
    for (float* value : {&settings.cellSize, &settings.cellHeight, &settings.agentRadius, &settings.agentHeight,
                         &settings.agentClimb, &settings.agentSlope, &data.origin.x, &data.origin.y, &data.origin.z}) {
        *value = in.Read<float>();
        if (!std::isfinite(*value)) throw FormatError(fmt::format("{} holds a value that is no number", name));
    }
    data.tilesWide = in.Read<int32_t>();
    data.tilesHigh = in.Read<int32_t>();
    constexpr int32_t mostTiles = 4096;
    if (settings.cellSize <= 0 || settings.cellHeight <= 0 || data.tilesWide < 0 || data.tilesHigh < 0 ||
        data.tilesWide > mostTiles || data.tilesHigh > mostTiles)
        throw FormatError(fmt::format("{} has impossible measures", name));
    for (uint32_t i = in.ReadCount(46); i > 0; --i) {
        Layer& layer = data.layers.emplace_back();
        for (int32_t* value : {&layer.x, &layer.y, &layer.level}) *value = in.Read<int32_t>();
        for (Vec3* corner : {&layer.min, &layer.max})
            for (int axis = 0; axis < 3; ++axis) (*corner)[axis] = in.Read<float>();
        for (uint16_t* value : {&layer.lowest, &layer.highest}) *value = in.Read<uint16_t>();
        for (uint8_t* value : {&layer.width, &layer.height, &layer.minX, &layer.maxX, &layer.minY, &layer.maxY})
            *value = in.Read<uint8_t>();
        bool inside = layer.x >= 0 && layer.x < data.tilesWide && layer.y >= 0 && layer.y < data.tilesHigh &&
                      layer.level >= 0 && layer.level < 256 && layer.maxX < layer.width && layer.maxY < layer.height;
        if (!inside || !IsFinite(layer.min) || !IsFinite(layer.max))
            throw FormatError(fmt::format("{} has a tile outside its bounds", name));
        for (Bytes* cells : {&layer.heights, &layer.areas, &layer.connections}) {
            ByteView view = in.ReadBytes(size_t(layer.width) * layer.height);
            cells->assign(view.begin(), view.end());
        }
    }
    return data;
}

}  // namespace engine
