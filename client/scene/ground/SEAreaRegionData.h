// Regions of a scene, drawn as polygons into a grid of cells, and their file format. Little-endian: int32 version,
// int32 scene id, string scene name, int32 width and height, width * height int32 regions, 4 empty strings, 3 int32
// zeros.
//
//     SEAreaRegionData regions(12, "village", 200, 150);
//     regions.Fill({{10, 10}, {40, 12}, {30, 60}}, 3);
//     regions.SaveToFile(path);
#pragma once

#include "client/files/RawFile.h"
#include "engine/math/Vec.h"

namespace client {

class SEAreaRegionData {
public:
    int sceneID = 0;
    std::string sceneName;
    int sceneWidth = 0, sceneHeight = 0;
    std::vector<int> regionIdxs;  // row by row; 0: no region

    SEAreaRegionData() = default;
    SEAreaRegionData(int sceneID, std::string sceneName, int width, int height);

    // Load the regions of a scene. Both throw if the data is damaged. A missing file is logged and gives an empty grid.
    static SEAreaRegionData LoadFromFile(const std::string& fullpath);
    static SEAreaRegionData LoadFromBytes(Bytes bytes, const std::string& name);
    void SaveToFile(const std::string& fullpath) const;

    // Fills every cell that the polygon touches. Returns false if there are fewer than three points.
    bool Fill(const std::vector<Vec2>& points, int idx);
    // Returns whether the polygon touches a square cell. `point` is the cell's corner with the lowest x and y, `size`
    // the length of its sides.
    static bool IsPointInPolygon(const std::vector<Vec2>& points, Vec2 point, float size);
    // Returns whether line b crosses line a between the ends of a.
    static bool GetIntersection(Vec2 a1, Vec2 a2, Vec2 b1, Vec2 b2);

    // The bounding rectangle of a polygon, clipped to the grid.
    struct Box {
        int left, bottom, right, top;
        Box(const std::vector<Vec2>& points, int width, int height);
        template <class Visit>
        void ForEach(Visit visit) const {
            for (int y = bottom; y <= top; ++y)
                for (int x = left; x <= right; ++x) visit(x, y);
        }
    };

private:
    static constexpr int FileVersion = 0;
    void Read(RawFile& file);
};

}  // namespace client
