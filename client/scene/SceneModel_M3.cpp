/*
 * Builds the grid of attribute areas, either by filling in rectangles or directly from stored
 * data, and draws it for developers. Both ways replace the whole grid before they fire the signal,
 * so a listener that calls GetRegionIdx already gets the new areas.
 */
#include "client/scene/SceneModel_M3.h"

#include "client/render/DebugLines.h"
#include "client/scene/ground/GridMap.h"
#include "client/tables/SharedTable.h"
#include "engine/core/Lists.h"
#include "engine/core/Log.h"

namespace client {

void SceneModel_M3::InitAreaRegion(int w, int h, const sceneconfig* scene, const AttributeArea& areas) {
    // Not fatal: the grid is still created, but no rectangle is filled in.
    if (!scene && !areas.empty()) LogError("NO GetCurrentSceneConfig Found");
    _areaRegion.emplace(w, h);
    for (const SETriggerRectData* area : areas)
        if (scene && Contains(scene->area, area->id))
            _areaRegion->Fill({{area->left, area->top},
                               {area->right, area->top},
                               {area->right, area->bottom},
                               {area->left, area->bottom}},
                              area->id);
    onAreaRegionChanged.Fire();
}

void SceneModel_M3::InitAreaRegion(const SEAreaRegionData& data) {
    _areaRegion.emplace(data);
    onAreaRegionChanged.Fire();
}

void SceneModel_M3::DrawAreaRegion() const {
    const GridMap& grid = GridMap::Instance();
    const float unit = grid.gridUnit();
    float height = 0;  // keeps the last known height for cells without ground
    for (int x = 0; x < grid.GridMapWidth(); ++x)
        for (int z = 0; z < grid.GridMapHeight(); ++z) {
            if (!grid.CanMove(x, z)) continue;
            // The middle of the cell in world units: with a unit of 0.5, cell 3 gives (3 + 0.5) *
            // 0.5 = 1.75.
            const Vec2 middle = Vec2{float(x) + 0.5f, float(z) + 0.5f} * unit;
            grid.DetectGround(middle.x, middle.y, height);
            const int area = GetRegionIdx(x, z);
            // Areas 0 and -1 mean no area, so they are never looked up.
            const sceneareaconfig* row = area > 0 ? FindRow<sceneareaconfig>(area) : nullptr;
            // The four colour components are read by index below, so a shorter list must be
            // skipped.
            if (!row || row->attributes.size() == 0 || row->color.size() < 4) continue;
            DebugLines::Box({middle.x, height, middle.y}, Quat::identity, {unit, 0.01f, unit},
                            {row->color[0], row->color[1], row->color[2], row->color[3]});
        }
}

}  // namespace client
