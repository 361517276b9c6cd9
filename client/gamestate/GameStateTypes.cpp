#include "client/gamestate/GameStateTypes.h"

#include "client/gamestate/ai/AIMachines.h"
#include "client/gamestate/input/PCKeyBoard_Set.h"
#include "client/gamestate/models/GameConfigLoader.h"
#include "client/gamestate/modes/GameMode.h"
#include "client/gamestate/trees/TreeTasks.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

void RegisterGameStateTypes() {
    Register<ARPGMode>("ARPGMode");
    Register<GameConfigLoader>("GameConfigLoader");
    Register<GameMode>("GameMode");
    Register<PCKeyBoard_PCZuJian>("PCKeyBoard_PCZuJian");
    Register<PCKeyBoard_Set>("PCKeyBoard_Set");
    Register<PCKeyBoard_Set_Child>("PCKeyBoard_Set_Child");
    Register<PCKeyMapName>("PCKeyMapName");
    OfferToScripts<GameConfigLoader>();
    OfferToScripts<PCKeyBoard_Set>();
    ProvideAIMachines();
    RegisterTreeTasks();
}

}  // namespace client
