#include "tools/packing/TileGrid.h"

#include "client/scene/ground/ASNodeInfoList.h"
#include "engine/core/Errors.h"
#include "engine/math/Shapes.h"
#include "engine/navigation/NavMeshCells.h"

namespace packing {

using namespace engine;

namespace {

struct Node {
    float level = 0;  // height of the walkable surface at the centre of the cell, accurate to a few centimetres
    // height of the ground at the corner of the cell, taken from the triangle that is closest to `level`
    float height = 0;
    // The distance from `height` to `level`. It has to be below 1 m: on a steep slope, a corner can be 0.7 m higher or
    // lower, and the next floor is farther away.
    float miss = 1;
    int part = 0;  // number of the area; 0: not walkable
};

// Returns the point up to which a map reaches; its grid begins at the origin.
Vec3 EndOf(const NavMeshSource& ground) {
    Vec3 end;
    for (const Vec3& position : ground.positions) end = Max(end, position);
    return end;
}

class Grid {
public:
    static constexpr float side = 1;

    Grid(const NavMeshSource& ground, const NavMeshData& mesh) {
        const Vec3 end = EndOf(ground);
        columns = int(std::ceil(end.x / side));
        rows = int(std::ceil(end.z / side));
        nodes_.resize(size_t(columns) * size_t(rows));
        const NavMeshCells cells(mesh);
        for (int row = 0; row < rows; ++row)
            for (int column = 0; column < columns; ++column) {
                const Vec2 centre = Vec2{float(column) + 0.5f, float(row) + 0.5f} * side;
                const auto found = cells.At(centre.x, centre.y);
                if (!found) continue;
                at(column, row) = {.level = found->height, .height = found->height, .part = found->part};
                if (found->floors > 1) AddWayBelow(centre);
            }
        for (size_t i = 0; i + 2 < ground.triangles.size(); i += 3)
            Measure(ground.positions[size_t(ground.triangles[i])], ground.positions[size_t(ground.triangles[i + 1])],
                    ground.positions[size_t(ground.triangles[i + 2])]);
    }
    Node& at(int column, int row) { return nodes_[size_t(row) * size_t(columns) + size_t(column)]; }

    int columns, rows;
    std::vector<Vec2> waysBelow;

private:
    void AddWayBelow(Vec2 place) {
        constexpr float apart = 20;
        if (std::ranges::none_of(waysBelow, [&](Vec2 known) { return Distance(known, place) < apart; }))
            waysBelow.push_back(place);
    }
    void Measure(const Vec3& a, const Vec3& b, const Vec3& c) {
        const Vec3 low = Min(a, Min(b, c)) / side, high = Max(a, Max(b, c)) / side;
        for (int row = std::max(0, int(std::ceil(low.z))); row < rows && float(row) <= high.z; ++row)
            for (int column = std::max(0, int(std::ceil(low.x))); column < columns && float(column) <= high.x;
                 ++column) {
                Node& node = at(column, row);
                float height;
                if (!HeightOn(a, b, c, float(column) * side, float(row) * side, height)) continue;
                if (const float miss = std::fabs(height - node.level); miss < node.miss) {
                    node.height = height;
                    node.miss = miss;
                }
            }
    }

    std::vector<Node> nodes_;
};

}  // namespace

int64_t CountTileGridCells(const NavMeshSource& ground) {
    const Vec3 end = EndOf(ground);
    const double cells = std::ceil(double(end.x)) * std::ceil(double(end.z));
    constexpr double most = client::ASNodeInfoList::maxCells;
    if (cells <= most) return int64_t(cells);
    throw FormatError(
        fmt::format("the map is too large: its colliders reach up to x = {:.0f}, z = {:.0f}, but a map can only have "
                    "{:.0f} x {:.0f} m",
                    end.x, end.z, std::sqrt(most), std::sqrt(most)));
}

Bytes WriteTileGrid(const NavMeshSource& ground, const NavMeshData& mesh, std::vector<Vec2>& waysBelow) {
    Grid grid(ground, mesh);
    waysBelow = std::move(grid.waysBelow);
    client::ASNodeInfoList list;
    list.unitLength = Grid::side;
    list.numCol = grid.columns;
    list.numRow = grid.rows;
    constexpr float steps = 32;  // per metre: heights in steps of 3 cm take much less space in the packed file
    for (int column = 0; column < grid.columns; ++column)
        for (int row = 0; row < grid.rows; ++row)
            if (const Node& node = grid.at(column, row); node.part)
                list.nodeArray.push_back({column, std::round(node.height * steps) / steps, row, node.part});
    list.walkableNum = int(list.nodeArray.size());
    return list.Write();
}

}  // namespace packing
