// Regions of a scene, painted into a grid of its cells as polygons, and the file that keeps them. Little-endian: int32
// version, int32 scene, text scene name, int32 width and height, width * height int32 regions, 4 empty texts, 3 zeros.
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
    std::vector<int> regionIdxs;  // row by row; 0 is none

    SEAreaRegionData() = default;
    SEAreaRegionData(int sceneID, std::string sceneName, int width, int height);

    // Damaged bytes throw; a file that isn't there is logged and gives an empty grid.
    static SEAreaRegionData LoadFromFile(const std::string& fullpath);
    static SEAreaRegionData LoadFromBytes(Bytes bytes, const std::string& name);
    void SaveToFile(const std::string& fullpath) const;

    // Paints each cell that the polygon touches. False for fewer than three points.
    bool Fill(const std::vector<Vec2>& points, int idx);
    // Of the cell whose lower corner is the point.
    static bool IsPointInPolygon(const std::vector<Vec2>& points, Vec2 point, float size);
    // Whether b crosses a somewhere between the ends of a.
    static bool GetIntersection(Vec2 a1, Vec2 a2, Vec2 b1, Vec2 b2);

    // The cells from the lowest to the highest corner of a polygon that lie in a grid.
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
