// The cells of the current map's tile grid. Each walkable cell has a node. (There is no path search here; that is done
// on the navigation mesh.)
//
//     AStar cells;
//     cells.initGrid(list);                       // from the map's file
//     if (float y; cells.GetNodeHeight(3, 4, y)) ...
#pragma once

#include "client/scene/ground/ASNodeInfoList.h"
#include "engine/math/Numbers.h"
#include "engine/math/Scalar.h"

namespace client {

class GridMapDataBase {
public:
    // The neighbours that are searched for a height if a cell has no node, in this order.
    static constexpr std::pair<int, int> s_NeihborIndex[] = {{+1, 0},  {-1, 0},  {0, +1},  {0, -1},
                                                             {+1, +1}, {-1, -1}, {+1, -1}, {-1, +1}};
    int numCols() const { return _numCols; }
    int numRows() const { return _numRows; }
    bool OutOfBound(int x, int z) const {
        return unsigned(x) >= unsigned(_numCols) || unsigned(z) >= unsigned(_numRows);
    }

protected:
    int _numCols = 0, _numRows = 0;
};

class AStar : public GridMapDataBase {
public:
    void initGrid(const ASNodeInfoList& list) {
        _numCols = list.numCol;
        _numRows = list.numRow;
        const size_t count = size_t(_numCols) * size_t(_numRows);
        _heights.assign(count, std::numeric_limits<float>::quiet_NaN());
        _areas.assign(count, -1);
        lastColumn_ = float(_numCols - 1);
        lastRow_ = float(_numRows - 1);
        for (const ASNodeInfo& info : list.nodeArray) {
            if (OutOfBound(info.x, info.z) || std::isnan(info.y)) continue;
            _heights[PlaceOf(info.x, info.z)] = info.y;
            _areas[PlaceOf(info.x, info.z)] = info.areaID;
        }
    }

    // Returns whether the cell has a node. Returns false outside the grid.
    bool canMove(int x, int z) const { return !OutOfBound(x, z) && !std::isnan(_heights[PlaceOf(x, z)]); }

    // Gets the height of the cell or of the first neighbour that has one. Otherwise returns false and sets `y` to 0.
    bool GetNodeHeight(int x, int z, float& y) const {
        if (!canMove(x, z)) {
            const auto* near = std::find_if(std::begin(s_NeihborIndex), std::end(s_NeihborIndex), [&](auto& way) {
                return canMove(WrapAdd(x, way.first), WrapAdd(z, way.second));
            });
            y = 0;
            if (near == std::end(s_NeihborIndex)) return false;
            x += near->first;
            z += near->second;
        }
        y = _heights[PlaceOf(x, z)];
        return true;
    }
    // Interpolates between the four surrounding nodes. `x` and `z` are in cells. Returns NaN if one of the nodes is
    // missing.
    float HeightBetweenNodes(float x, float z) const {
        if (!(x >= 0 && z >= 0 && x < lastColumn_ && z < lastRow_)) return std::numeric_limits<float>::quiet_NaN();
        const int column = int(x), row = int(z);
        const float right = x - float(column), up = z - float(row);
        const float* lower = &_heights[PlaceOf(column, row)];
        const float* upper = lower + _numCols;
        return LerpUnclamped(LerpUnclamped(lower[0], lower[1], right), LerpUnclamped(upper[0], upper[1], right), up);
    }

    // Returns the area id of the cell's node, or -1 if it has no node.
    int GetNodeArea(int x, int z) const { return OutOfBound(x, z) ? -1 : _areas[PlaceOf(x, z)]; }
    void SetNodeArea(int x, int z, int areaID) {
        if (canMove(x, z)) _areas[PlaceOf(x, z)] = areaID;
    }

private:
    size_t PlaceOf(int x, int z) const { return size_t(z) * size_t(_numCols) + size_t(x); }

    // Stored row by row. NaN means that the cell has no node.
    std::vector<float> _heights;
    std::vector<int> _areas;
    float lastColumn_ = 0, lastRow_ = 0;
};

}  // namespace client
