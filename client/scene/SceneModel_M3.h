// The attribute area, such as a safe zone or an arena, of each cell of the current scene. The areas are computed from
// the rectangles in the scene's data.
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/scene/ground/AreaRegion.h"
#include "client/scene/objects/SESceneData.h"
#include "client/tables/SceneTables.h"
#include "engine/core/Signal.h"

namespace client {

// Rectangles, each of which defines one attribute area.
using AttributeArea = std::vector<const SETriggerRectData*>;

class SceneModel_M3 : public Singleton<SceneModel_M3> {
public:
    // Fired when the areas have changed, so that creatures determine their area again.
    static inline Signal<void()> onAreaRegionChanged;

    // Assigns areas to the cells from the rectangles in `areas`. Ignores rectangles that the scene's table row doesn't
    // list; without a row there are no areas. Where rectangles overlap, the last one counts.
    void InitAreaRegion(int w, int h, const sceneconfig* scene, const AttributeArea& areas);
    void InitAreaRegion(const SEAreaRegionData& data);
    bool isAreaRegionInit() const { return _areaRegion.has_value(); }
    // Returns the number of the cell's area, 0 if it has no area, and -1 outside the grid or before it has been
    // initialised.
    int GetRegionIdx(int x, int y) const { return _areaRegion ? _areaRegion->GetRegionIdx(x, y) : -1; }
    // Developer display: draws each cell that has attributes in the colour of its area, for one frame.
    void DrawAreaRegion() const;

private:
    std::optional<AreaRegion> _areaRegion;
};

}  // namespace client
