#include "client/app/AppTypes.h"

#include "client/app/FirstInstallScript.h"
#include "client/app/GameModeManager.h"
#include "client/app/LoadingScript.h"
#include "client/app/MainEntry.h"
#include "client/app/MapLoadingScreen.h"
#include "client/app/StartTrouble.h"
#include "client/app/UpdateScript.h"
#include "client/app/UpdateScriptUtils.h"

namespace client {

void RegisterAppTypes() {
    Register<FirstInstallScript>("FirstInstallScript");
    Register<GameModeManager>("GameModeManager");
    Register<LoadingScript>("LoadingScript");
    Register<MainEntry>("MainEntry");
    Register<MapLoadingScreen>("MapLoadingScreen");
    Register<StartTrouble>("StartTrouble");
    Register<UpdateScript>("UpdateScript");
    Register<UpdateScriptUtils>("UpdateScriptUtils");
}

}  // namespace client
