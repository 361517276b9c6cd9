/*
 * Turns the tile grid into lists of world positions and draws any such list as unit cubes. The
 * three list functions just read the grid and share no state, so their results can be combined or
 * cached freely. DrawCubes takes the positions in batches and has to be called again for each
 * frame in which the cubes should show.
 */
#include "client/debug/maps/GridCubes.h"

#include "engine/render/Render.h"

namespace client {

static constexpr float markHeight = 100;

std::vector<Vec3> WalkableCells(const GridMap& grid) {
    std::vector<Vec3> places;
    // Kept across cells and columns, so a cell without ground takes the height found before it.
    // Cells ahead of the first hit lie at 0.
    float height = 0;
    for (int column = 0; column < grid.GridMapWidth(); ++column)
        for (int row = 0; row < grid.GridMapHeight(); ++row) {
            if (!grid.CanMove(column, row)) continue;
            // The half moves the point from the cell's corner to its centre: with a unit of 1,
            // column 2 and row 3 give (2.5, 3.5).
            const float x = grid.gridUnit() * (float(column) + 0.5f), z = grid.gridUnit() * (float(row) + 0.5f);
            if (float ground; grid.DetectGround(x, z, ground)) height = ground;
            places.push_back({x, height, z});
        }
    return places;
}

std::vector<Vec3> GridCorners(const GridMap& grid) {
    const float right = float(grid.GridMapWidth()) - 0.5f, top = float(grid.GridMapHeight()) - 0.5f;
    return {{0.5f, markHeight, 0.5f}, {right, markHeight, top}, {0.5f, markHeight, top}, {right, markHeight, 0.5f}};
}

std::vector<Vec3> GridBorders(const GridMap& grid) {
    const float right = float(grid.GridMapWidth()) - 0.5f, top = float(grid.GridMapHeight()) - 0.5f;
    std::vector<Vec3> places;
    // Steps from centre to centre: a width of 4 gives 0.5, 1.5, 2.5 and 3.5. Both loops include
    // the corners, so these are listed twice.
    for (float x = 0.5f; x <= right; ++x)
        for (float z : {0.5f, top}) places.push_back({x, markHeight, z});
    for (float z = 0.5f; z <= top; ++z)
        for (float x : {0.5f, right}) places.push_back({x, markHeight, z});
    return places;
}

void DrawCubes(const std::vector<Vec3>& places, Material& material, int layer) {
    constexpr size_t most = 1000;  // number of cubes per draw call
    std::vector<Matrix4> matrices;
    for (const Vec3& place : places) {
        matrices.push_back(Matrix4::TRS(place, Quat::identity, Vec3::one));
        // Goes on collecting until the batch is full or the last place is reached: 2500 places
        // make batches of 1000, 1000 and 500. The address comparison needs the loop variable to be
        // a reference.
        if (matrices.size() < most && &place != &places.back()) continue;
        Render::DrawMeshInstanced(Mesh::cube(), 0, material, matrices, nullptr, layer);
        matrices.clear();
    }
}

}  // namespace client
