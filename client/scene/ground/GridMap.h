// How high the ground of the present map lies, to which area a place belongs, and whether one can walk there.
//
//     if (float y; GridMap::Instance().DetectGround(x, z, y)) Stand({x, y, z});
//
// Heights ask the metre that a place lies in, whatever the cells' side; areas ask the cell. Nothing allocates, since
// everybody who moves asks in every frame.
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/scene/ground/AStar.h"
#include "engine/math/Vec.h"
#include "engine/physics/Physics.h"

namespace client {

class GridMap : public Singleton<GridMap> {
public:
    static constexpr float GRIDUNIT = 1;

    bool detectGroundWithRaycast = false;  // the map wants its colliders asked for heights, not the grid
    bool UsingHeightMap = true;            // kept for scripts

    // Each map lays its own grid. One without a file has no cells, else heights of the last map would stay.
    void initAStar(ByteView gridData, const std::string& name);
    void initASNodeInfoList(const ASNodeInfoList& list);
    // The layers of what one walks on.
    void SetNavLayerMask(int mask) { nNavMeshLayerID = mask; }

    int GridMapWidth() const { return _aStar.numCols(); }
    int GridMapHeight() const { return _aStar.numRows(); }
    float gridUnit() const { return gridUnit_; }

    // False, and `y` stays, where the ground is unknown.
    bool DetectGround(float x, float z, float& y) const {
        return detectGroundWithRaycast ? DetectGroundRaycastHit(x, z, y) : DetectGroundHeight(x, z, y);
    }
    bool DetectGroundHeight(float x, float z, float& y) const {
        const float height = _aStar.HeightBetweenNodes(x, z);
        if (std::isnan(height)) return DetectHeightAround(x, z, y);
        y = height;
        return true;
    }
    bool DetectGroundRaycastHit(float x, float z, float& y) const;
    bool DetectGroundRaycastHit(float x, float z, RaycastHit& hit) const;
    // All layers of ground below the middle of a cell.
    std::vector<RaycastHit> DetectGroundRaycastHit(int column, int row) const;
    // Up where there is no collider.
    bool DetectGroundNormal(const Vec3& position, Vec3& normal) const;
    // On the grid's ground, on maps that ask their colliders; elsewhere positions stand there already.
    Vec3 GetGroundPosition(const Vec3& position) const;

    bool GetNodeHeight(int column, int row, float& y) const { return _aStar.GetNodeHeight(column, row, y); }
    bool CanMove(int column, int row) const { return _aStar.canMove(column, row); }
    // -1 where one can't walk.
    int GetAStarGridArea(int column, int row) const { return _aStar.GetNodeArea(column, row); }
    int GetAstarGridArea(const Vec3& position) const {
        const auto [column, row] = transVector3ToIndex(position);
        return _aStar.GetNodeArea(column, row);
    }
    // The grid keeps no events: each place has number 0 of every kind.
    int GetAstarGridEventByType(const Vec3& position, int type) const { return 0; }
    void SetAstarGridArea(int column, int row, int areaID) { _aStar.SetNodeArea(column, row, areaID); }

    bool HasCell(int column, int row) const { return !_aStar.OutOfBound(column, row); }
    // A cell's place in lists that go column by column.
    int GetGridIndex(int column, int row) const { return row + column * GridMapHeight(); }
    std::pair<int, int> transVector3ToIndex(const Vec3& position) const {
        return {ToInt(position.x / gridUnit_), ToInt(position.z / gridUnit_)};
    }

private:
    // Where not all corners of the metre have a node.
    bool DetectHeightAround(float x, float z, float& y) const;

    AStar _aStar;
    float gridUnit_ = GRIDUNIT;
    int nNavMeshLayerID = 0;
};

}  // namespace client
