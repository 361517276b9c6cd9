// The height of the ground: taken from the tile grid if it is known there, otherwise from a raycast.
#include "client/scene/ground/GridMap.h"

namespace client {
namespace {

// Start height and length, in metres, of the downward rays that search for the ground. If the grid contains the cell's
// height, a ray starts RayCastMinHeight above that; otherwise it starts at a fixed height.
constexpr float RayCastMinHeight = 128, RayCastMinDistance = 256;
constexpr float RayCastHeight = 512, RayCastDistance = 1024;

Ray Down(float x, float y, float z) {
    return {{x, y, z}, Vec3::down};
}

// The heights at the corners of a square of one metre, as [z][x].
struct Corners {
    float height[2][2];
    bool found[2][2];

    // A corner whose cell has no height uses that of a neighbouring cell.
    bool Find(const AStar& cells, int column, int row) {
        bool all = true;
        for (int z : {0, 1})
            for (int x : {0, 1}) all &= found[z][x] = cells.GetNodeHeight(column + x, row + z, height[z][x]);
        return all || Fill();
    }

    // A corner without a height takes that of the other corner in its row. If both are missing, they take a height from
    // the other row, preferably that of the corner with the greater x.
    bool Fill() {
        const float* donors[2] = {DonorOf(0), DonorOf(1)};
        if (!donors[0]) donors[0] = donors[1];
        if (!donors[1]) donors[1] = donors[0];
        if (!donors[0]) return false;
        for (int row : {0, 1})
            for (int x : {0, 1})
                if (!found[row][x]) height[row][x] = *donors[row];
        return true;
    }
    const float* DonorOf(int row) const {
        for (int x : {1, 0})
            if (found[row][x]) return &height[row][x];
        return nullptr;
    }
};

}  // namespace

void GridMap::initAStar(ByteView gridData, const std::string& name) {
    ASNodeInfoList list;
    if (!gridData.empty()) list.Read(gridData, name);
    initASNodeInfoList(list);
}

void GridMap::initASNodeInfoList(const ASNodeInfoList& list) {
    AStar cells;
    cells.initGrid(list);
    SetCells(std::move(cells), list.unitLength);
}

void GridMap::SetCells(AStar cells, float unitLength) {
    _aStar = std::move(cells);
    gridUnit_ = unitLength;
}

// ---- detecting the ground

bool GridMap::DetectHeightAround(float x, float z, float& y) const {
    // Written so that NaN returns false, too.
    if (!(x >= -2 && z >= -2 && x < float(GridMapWidth() + 1) && z < float(GridMapHeight() + 1))) return false;
    const int column = int(std::floor(x)), row = int(std::floor(z));
    Corners corners;
    if (!corners.Find(_aStar, column, row)) return false;
    const float tx = x - float(column), tz = z - float(row);
    const auto& h = corners.height;
    y = LerpUnclamped(LerpUnclamped(h[0][0], h[0][1], tx), LerpUnclamped(h[1][0], h[1][1], tx), tz);
    return true;
}

bool GridMap::DetectGroundRaycastHit(float x, float z, float& y) const {
    RaycastHit hit;
    if (!DetectGroundRaycastHit(x, z, hit)) return false;
    y = hit.point.y;
    return true;
}

bool GridMap::DetectGroundRaycastHit(float x, float z, RaycastHit& hit) const {
    float height;
    if (!GetNodeHeight(ToInt(std::floor(x)), ToInt(std::floor(z)), height))
        return Physics::Raycast(Down(x, RayCastHeight, z), RayCastDistance, hit, nNavMeshLayerID);
    if (!Physics::Raycast(Down(x, height + RayCastMinHeight, z), RayCastMinDistance, hit, nNavMeshLayerID))
        hit = {.point = {x, height, z}, .normal = Vec3::up};
    return true;
}

std::vector<RaycastHit> GridMap::DetectGroundRaycastHit(int column, int row) const {
    const float x = (float(column) + 0.5f) * gridUnit_, z = (float(row) + 0.5f) * gridUnit_;
    float height;
    if (GetNodeHeight(column, row, height))
        return Physics::RaycastAll(Down(x, height + RayCastMinHeight, z), RayCastMinDistance, nNavMeshLayerID);
    return Physics::RaycastAll(Down(x, RayCastMinHeight, z), RayCastDistance, nNavMeshLayerID);
}

bool GridMap::DetectGroundNormal(const Vec3& position, Vec3& normal) const {
    RaycastHit hit;
    const bool found = Physics::Raycast(Down(position.x, position.y + RayCastMinHeight, position.z), RayCastMinDistance,
                                        hit, nNavMeshLayerID);
    normal = found ? hit.normal : Vec3::up;
    return found;
}

Vec3 GridMap::GetGroundPosition(const Vec3& position) const {
    Vec3 ground = position;
    if (detectGroundWithRaycast) DetectGroundHeight(position.x, position.z, ground.y);
    return ground;
}

}  // namespace client
