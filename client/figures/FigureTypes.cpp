#include "client/figures/FigureTypes.h"

#include "client/figures/showcase/ShowCaseTypes.h"
#include "client/figures/stage/StageTypes.h"
#include "client/figures/windows/HeroOnMaps.h"
#include "client/figures/windows/WindowTypes.h"

namespace client {

void RegisterFigureTypes() {
    RegisterActorStageTypes();
    RegisterShowCaseTypes();
    RegisterWindowTypes();
    HeroWay::walk = std::make_unique<HeroWalk>();
}

}  // namespace client
