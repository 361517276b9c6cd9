#include "client/scene/SceneModel_M3.h"

#include "engine/core/Lists.h"
#include "engine/core/Log.h"

namespace client {

void SceneModel_M3::InitAreaRegion(int w, int h, const sceneconfig* scene, const AttributeArea& areas) {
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

}  // namespace client
