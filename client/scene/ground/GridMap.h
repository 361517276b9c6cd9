// The ground of the current map: its height, the area ids of its cells, and whether they are walkable.
//
//     if (float y; GridMap::Instance().DetectGround(x, z, y)) Stand({x, y, z});
//
// Heights are looked up by metre, whatever the size of the cells; areas are looked up by cell. Nothing here allocates
// memory, because all moving creatures call it in every frame.
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/scene/ground/AStar.h"
#include "engine/math/Vec.h"
#include "engine/physics/Physics.h"

namespace client {

class GridMap : public Singleton<GridMap> {
public:
    static constexpr float GRIDUNIT = 1;

    bool detectGroundWithRaycast = false;  // the map's heights come from its colliders instead of the grid
    bool UsingHeightMap = true;            // has no effect; kept for the Lua scripts

    // Replaces the previous map's grid. Empty data gives a grid without cells, so that no old heights remain.
    void initAStar(ByteView gridData, const std::string& name);
    void initASNodeInfoList(const ASNodeInfoList& list);
    // Takes over cells that another thread may have set up; `unitLength` is the length of their sides in metres.
    void SetCells(AStar cells, float unitLength);
    // Sets the layers of walkable ground.
    void SetNavLayerMask(int mask) { nNavMeshLayerID = mask; }

    int GridMapWidth() const { return _aStar.numCols(); }
    int GridMapHeight() const { return _aStar.numRows(); }
    float gridUnit() const { return gridUnit_; }

    // Sets `y` to the height of the ground. Returns false and leaves `y` unchanged if it is unknown.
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
    // Returns all points at which a vertical line through the cell's centre hits the ground's colliders, for example a
    // bridge and the ground below it.
    std::vector<RaycastHit> DetectGroundRaycastHit(int column, int row) const;
    // Gets the direction in which the ground faces. `normal` points up if there is no collider.
    bool DetectGroundNormal(const Vec3& position, Vec3& normal) const;
    // Returns the position at the grid's height if the map uses raycasts; otherwise returns it unchanged, as it is at
    // that height already.
    Vec3 GetGroundPosition(const Vec3& position) const;

    bool GetNodeHeight(int column, int row, float& y) const { return _aStar.GetNodeHeight(column, row, y); }
    bool CanMove(int column, int row) const { return _aStar.canMove(column, row); }
    // Returns the cell's area id, or -1 if the cell isn't walkable.
    int GetAStarGridArea(int column, int row) const { return _aStar.GetNodeArea(column, row); }
    int GetAstarGridArea(const Vec3& position) const {
        const auto [column, row] = transVector3ToIndex(position);
        return _aStar.GetNodeArea(column, row);
    }
    // Always returns 0, because the grid contains no events.
    int GetAstarGridEventByType(const Vec3& position, int type) const { return 0; }
    void SetAstarGridArea(int column, int row, int areaID) { _aStar.SetNodeArea(column, row, areaID); }

    bool HasCell(int column, int row) const { return !_aStar.OutOfBound(column, row); }
    // Returns the index of a cell in lists that are stored column by column.
    int GetGridIndex(int column, int row) const { return row + column * GridMapHeight(); }
    std::pair<int, int> transVector3ToIndex(const Vec3& position) const {
        return {ToInt(position.x / gridUnit_), ToInt(position.z / gridUnit_)};
    }

private:
    // Used by DetectGroundHeight where the grid has gaps: takes missing heights from neighbouring cells.
    bool DetectHeightAround(float x, float z, float& y) const;

    AStar _aStar;
    float gridUnit_ = GRIDUNIT;
    int nNavMeshLayerID = 0;
};

}  // namespace client
