/*
 * Builds a grid of square cells from the origin and notes in each the names of the spheres that
 * overlap it. Fetch takes this snapshot; Update just draws it, so new or resized spheres appear
 * after the next Fetch.
 */
#include "client/debug/maps/SEVisibleGrid.h"

#include "client/render/DebugLines.h"
#include "client/scene/objects/SEVisibleSphere.h"
#include "engine/core/SceneObject.h"

namespace client {

void SEVisibleGrid::Fetch() {
    RectList.clear();
    const float side = float(CellSize), half = side * 0.5f;
    for (int column = 0; column < Column; ++column)
        for (int row = 0; row < Row; ++row) {
            SEVisibleRect& cell = RectList.emplace_back();
            // With a CellSize of 16, column 1 and row 2 have their centre at x = 24, z = 40.
            cell.Setup({half + float(column) * side, half, half + float(row) * side}, {}, side, side, 0);
            // Counts along the rows, while the list is filled column by column: in a 4 by 4 grid,
            // column 1 and row 2 have index 9 but stand at RectList[6].
            cell.index = column + row * Column;
        }
    // A sphere on a border is listed in every cell that it overlaps.
    for (SEVisibleSphere* sphere : SceneObject::FindComponents<SEVisibleSphere>())
        for (SEVisibleRect& cell : RectList)
            if (float distance; cell.IntersectCircle(sphere->boundCenter, sphere->radius, distance))
                cell.Childrens.push_back(sphere->sceneObject().name());
}

void SEVisibleGrid::Update() {
    for (const SEVisibleRect& cell : RectList) {
        const Vec3 middle{cell.center.x, 0, cell.center.y};
        // Objects are looked up by name each frame, so a line follows a moving object and
        // disappears with it.
        for (const std::string& name : cell.Childrens)
            if (const SceneObject* object = SceneObject::Find(name))
                DebugLines::Line(middle, object->transform().position(), Color::red);
        DebugLines::Box(middle, Quat::identity, Vec3::one * float(CellSize), Color::cyan);
    }
}

}  // namespace client
