#include "engine/navigation/NavMeshData.h"

#include "engine/core/Errors.h"
#include "engine/files/BinaryReader.h"
#include "engine/files/BinaryWriter.h"
#include "engine/math/Scalar.h"

namespace engine {
namespace {

constexpr uint32_t fileTag = 0x4d56414e;  // "NAVM"
constexpr int32_t fileVersion = 1;

// Returns whether each connection leads to a walkable cell, and back. Detour follows connections without checking them.
bool IsConsistent(const NavMeshData::Layer& layer) {
    constexpr int side = NavMeshData::tileCells, steps[4][2] = {{-1, 0}, {0, 1}, {1, 0}, {0, -1}};
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x) {
            const size_t cell = size_t(y * side + x);
            const int ways = layer.connections[cell] & 0xf, portals = layer.connections[cell] >> 4;
            if ((ways & portals) || (!layer.areas[cell] && (ways || portals))) return false;
            for (int way = 0; way < 4; ++way) {
                if (!(ways >> way & 1)) continue;
                const int toX = x + steps[way][0], toY = y + steps[way][1];
                if (toX < 0 || toY < 0 || toX >= side || toY >= side) return false;
                const size_t to = size_t(toY * side + toX);
                if (!layer.areas[to] || !(layer.connections[to] >> (way + 2) % 4 & 1)) return false;
            }
        }
    return true;
}

}  // namespace

float NavMeshSettings::ClimbOver(int cells) const {
    const float slope = std::tan(std::clamp(agentSlope, 0.0f, 80.0f) * kDegToRad);
    return std::max(agentClimb, float(cells) * slope * cellSize + cellHeight);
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
        if (!std::isfinite(*value)) throw FormatError(fmt::format("{} contains an infinite or NaN value", name));
    }
    data.tilesWide = in.Read<int32_t>();
    data.tilesHigh = in.Read<int32_t>();
    constexpr int32_t maxTiles = 4096;
    const auto isSize = [](float size) { return size >= 0.01f && size <= 100; };
    if (!isSize(settings.cellSize) || !isSize(settings.cellHeight) || !isSize(settings.agentHeight) ||
        settings.agentRadius < 0 || settings.agentRadius > 100 || settings.agentClimb < 0 ||
        settings.agentClimb > 100 || data.tilesWide < 0 || data.tilesHigh < 0 || data.tilesWide > maxTiles ||
        data.tilesHigh > maxTiles)
        throw FormatError(fmt::format("{} has settings or a size out of range", name));
    for (uint32_t i = in.ReadCount(46); i > 0; --i) {
        Layer& layer = data.layers.emplace_back();
        for (int32_t* value : {&layer.x, &layer.y, &layer.level}) *value = in.Read<int32_t>();
        for (Vec3* corner : {&layer.min, &layer.max})
            for (int axis = 0; axis < 3; ++axis) (*corner)[axis] = in.Read<float>();
        for (uint16_t* value : {&layer.lowest, &layer.highest}) *value = in.Read<uint16_t>();
        for (uint8_t* value : {&layer.width, &layer.height, &layer.minX, &layer.maxX, &layer.minY, &layer.maxY})
            *value = in.Read<uint8_t>();
        const bool inside = layer.x >= 0 && layer.x < data.tilesWide && layer.y >= 0 && layer.y < data.tilesHigh &&
                            layer.level >= 0 && layer.level < 256 && layer.width == tileCells &&
                            layer.height == tileCells && layer.maxX < tileCells && layer.maxY < tileCells;
        if (!inside || !IsFinite(layer.min) || !IsFinite(layer.max))
            throw FormatError(fmt::format("{} has a tile outside its bounds", name));
        for (Bytes* cells : {&layer.heights, &layer.areas, &layer.connections}) {
            ByteView view = in.ReadBytes(size_t(layer.width) * layer.height);
            cells->assign(view.begin(), view.end());
        }
        if (!IsConsistent(layer)) throw FormatError(fmt::format("{} is damaged", name));
    }
    return data;
}

}  // namespace engine
