// Assigns an attribute area to each cell of a scene, such as a safe zone or an arena.
//
//     AreaRegion regions(200, 150);
//     regions.Fill({{10, 10}, {40, 10}, {40, 60}, {10, 60}}, 3);
//     regions.GetRegionIdx(12, 20);                               // 3
#pragma once

#include "client/scene/ground/SEAreaRegionData.h"

namespace client {

class AreaRegion {
public:
    AreaRegion(int width, int height)
        : m_RegionIdxs(size_t(width) * size_t(height)), m_Width(width), m_Height(height) {}
    explicit AreaRegion(const SEAreaRegionData& data) : AreaRegion(data.sceneWidth, data.sceneHeight) {
        std::copy_n(data.regionIdxs.begin(), std::min(data.regionIdxs.size(), m_RegionIdxs.size()),
                    m_RegionIdxs.begin());
    }

    // Returns the number of the cell's area, 0 if it belongs to no area, and -1 outside the grid.
    int GetRegionIdx(int x, int y) const {
        return x >= 0 && x < m_Width && y >= 0 && y < m_Height ? m_RegionIdxs[PlaceOf(x, y)] : -1;
    }
    // Fills the whole bounding rectangle of the polygon and overwrites earlier areas. Returns false if there are fewer
    // than three points.
    bool Fill(const std::vector<Vec2>& points, int idx) {
        if (points.size() < 3) return false;
        SEAreaRegionData::Box(points, m_Width, m_Height).ForEach([&](int x, int y) {
            m_RegionIdxs[PlaceOf(x, y)] = idx;
        });
        return true;
    }

private:
    size_t PlaceOf(int x, int y) const { return size_t(y) * size_t(m_Width) + size_t(x); }

    std::vector<int> m_RegionIdxs;
    int m_Width, m_Height;
};

}  // namespace client
