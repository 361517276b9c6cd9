// In which order the modules of one creature get their turn in a frame: lower numbers first.
#pragma once

namespace client {

struct UpdateEventExecutionOrder {
    static constexpr int assetCacheModule = 100, AIStateManager = 200, commandModule = 300, actionModule = 400,
                         footStepModule = 500, regionAttributeModule = 600, mountModule = 700, stateEffectManager = 800,
                         cullModule = 900, loadModule = 1000, visiblityModule = 1100, refreshAllBodyPartsModule = 1200,
                         currentSelectTargetModule = 1300, actorModule = 2000, appearModule = 3000;
};

}  // namespace client
