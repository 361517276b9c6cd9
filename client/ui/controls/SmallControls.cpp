#include "client/ui/controls/SmallControls.h"

#include "client/ui/controls/CSGUISampleBurnBlender.h"
#include "client/ui/controls/CSGUITreeLineMap.h"
#include "client/ui/controls/CircleRoulette2023.h"
#include "client/ui/controls/GameQuarrin_ShiMingWin.h"
#include "client/ui/controls/SmallMotions.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

void RegisterSmallControls() {
    Register<AutoRotation>("AutoRotation");
    Register<UpgradeFlow>("UpgradeFlow");
    Register<GameQuarrin_ShiMingWin>("GameQuarrin_ShiMingWin");
    Register<CircleRoulette2023>("CircleRoulette2023");
    Register<CSGUISampleBurnBlender>("CSGUISampleBurnBlender");
    Register<CSGUITreeLine>("CSGUITreeLine");
    Register<CSGUITreeLineMap>("CSGUITreeLineMap");
    Register<CSGUITreeNode>("CSGUITreeNode");
    OfferToScripts<CircleRoulette2023>();
    OfferToScripts<CSGUITreeLineMap>();
}

}  // namespace client
