// To which attribute area each cell of the present scene belongs, made from the rectangles of its data.
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/scene/ground/AreaRegion.h"
#include "client/scene/objects/SESceneData.h"
#include "client/tables/SceneTables.h"
#include "engine/core/Signal.h"

namespace client {

// Rectangles that give their cells attributes.
using AttributeArea = std::vector<const SETriggerRectData*>;

class SceneModel_M3 : public Singleton<SceneModel_M3> {
public:
    // Whoever stands in an area looks where he is now.
    static inline Signal<void()> onAreaRegionChanged;

    // Those that the scene's row lists; later ones lie on top. An unknown scene has none.
    void InitAreaRegion(int w, int h, const sceneconfig* scene, const AttributeArea& areas);
    void InitAreaRegion(const SEAreaRegionData& data);
    bool isAreaRegionInit() const { return _areaRegion.has_value(); }
    // 0 for none, -1 outside, and before there are any.
    int GetRegionIdx(int x, int y) const { return _areaRegion ? _areaRegion->GetRegionIdx(x, y) : -1; }
    // For developers: each cell with attributes in its area's colour, for one frame.
    void DrawAreaRegion() const;

private:
    std::optional<AreaRegion> _areaRegion;
};

}  // namespace client
