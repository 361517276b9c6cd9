// The walkable surface of a map as it is stored: height layers in square tiles. From these, the mesh and the holes of
// obstacles are built at run time.
//
//     NavMeshData data = NavMeshData::Build({positions, triangles});       // the packer
//     Bytes file = data.Write();
//     int id = Navigation::Add(NavMeshData::Read(file));                    // the client
#pragma once

#include "engine/files/Bytes.h"
#include "engine/math/Vec.h"

namespace engine {

struct NavMeshSettings {
    float cellSize = 0.25f, cellHeight = 0.1f;
    float agentRadius = 0.4f, agentHeight = 1.8f, agentClimb = 0.4f, agentSlope = 45;
    float smallestPart = 25;  // in square metres; smaller parts, such as roofs, are left out
    // Returns how much height an agent can gain over a distance of `cells`: as much as on the steepest slope, but at
    // least the height of a step.
    float ClimbOver(int cells) const;
};

// The triangles from which the mesh is built.
struct NavMeshSource {
    struct Solid {
        int firstIndex = 0, indexCount = 0;
    };
    std::vector<Vec3> positions;
    std::vector<int> triangles;  // three indices for each, clockwise seen from above
    std::vector<uint8_t> areas;  // the area number of each triangle; if the list is empty, all triangles are in area 0
    static constexpr uint8_t blocked = 255;
    std::vector<Solid> solids;  // triangles that enclose a convex solid, inside which nobody can walk
};

class NavMeshData {
public:
    struct Layer {
        int32_t x = 0, y = 0, level = 0;
        Vec3 min, max;
        uint16_t lowest = 0, highest = 0;
        uint8_t width = 0, height = 0, minX = 0, maxX = 0, minY = 0, maxY = 0;
        Bytes heights, areas, connections;  // width * height each
    };

    static NavMeshData Build(const NavMeshSource& source, const NavMeshSettings& settings = {});
    Bytes Write() const;
    static NavMeshData Read(ByteView bytes, const std::string& name = "navigation mesh");

    NavMeshSettings settings;
    Vec3 origin;
    int32_t tilesWide = 0, tilesHigh = 0;
    std::vector<Layer> layers;

    static constexpr int tileCells = 48;
    static constexpr int areaCount = 16;
    static constexpr size_t maxLayers = 1 << 16;  // nobody can walk on further layers (WalkMesh.cpp)
};

}  // namespace engine
