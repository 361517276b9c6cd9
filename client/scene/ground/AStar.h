// The cells of the present map's tile grid. A cell that one can walk on has a node. (Nothing searches ways here: that
// is the navigation mesh's business.)
//
//     AStar cells;
//     cells.initGrid(list);                       // from the map's file
//     if (float y; cells.GetNodeHeight(3, 4, y)) ...
#pragma once

#include "client/scene/ground/ASNodeInfoList.h"
#include "engine/math/Numbers.h"

namespace client {

struct ASNode {
    float y = std::numeric_limits<float>::quiet_NaN();  // the ground's height; no number where there is no node
    int areaID = 0;
};

class GridMapDataBase {
public:
    // Where a cell without a node looks for a height, in this order.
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
        _nodes.assign(size_t(_numCols) * size_t(_numRows), {});
        for (const ASNodeInfo& info : list.nodeArray)
            if (!OutOfBound(info.x, info.z)) _nodes[PlaceOf(info.x, info.z)] = {info.y, info.areaID};
    }

    // None outside the grid and where there is no node.
    const ASNode* GetASNode(int x, int z) const {
        if (OutOfBound(x, z)) return nullptr;
        const ASNode& node = _nodes[PlaceOf(x, z)];
        return std::isnan(node.y) ? nullptr : &node;
    }
    bool canMove(int x, int z) const { return GetASNode(x, z); }

    // The cell's own height, or that of its first neighbour that has one. Else 0.
    bool GetNodeHeight(int x, int z, float& y) const {
        const ASNode* node = GetASNode(x, z);
        for (size_t i = 0; !node && i < std::size(s_NeihborIndex); ++i)
            node = GetASNode(WrapAdd(x, s_NeihborIndex[i].first), WrapAdd(z, s_NeihborIndex[i].second));
        y = node ? node->y : 0;
        return node;
    }

    // -1 where there is no node.
    int GetNodeArea(int x, int z) const {
        const ASNode* node = GetASNode(x, z);
        return node ? node->areaID : -1;
    }
    void SetNodeArea(int x, int z, int areaID) {
        if (GetASNode(x, z)) _nodes[PlaceOf(x, z)].areaID = areaID;
    }

private:
    size_t PlaceOf(int x, int z) const { return size_t(z) * size_t(_numCols) + size_t(x); }

    std::vector<ASNode> _nodes;
};

}  // namespace client
