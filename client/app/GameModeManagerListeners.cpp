// The order in which listeners are notified when the game starts, is entered, left, and quits.
#include "client/app/GameModeManager.h"
#include "client/app/ResourceStateManager.h"
#include "client/chat/service/ChatInterface.h"
#include "client/effects/play/GameEffectMgr.h"
#include "client/entity/casts/SkillControl.h"
#include "client/entity/control/AIControl.h"
#include "client/entity/control/BufferControl.h"
#include "client/entity/control/MoveControl.h"
#include "client/entity/drops/DropObjectControl.h"
#include "client/entity/player/PlayerInput.h"
#include "client/entity/player/StorySystem.h"
#include "client/gamestate/GameUtilityControl.h"
#include "client/gui/masks/CSGUIMaskManager.h"
#include "client/script/TimerHelper.h"
#include "client/script_api/GameInterface.h"
#include "client/script_api/entity/EntityDetector.h"

namespace client {

// Listeners start in this order and quit in reverse order. Listeners that register later are appended.
void GameModeManager::RegisterFixedListeners() {
    const std::initializer_list<IGameStateListener*> listeners{
        &ResourceStateManager::Instance(),
        &GameUtilityControl::Instance(),
        &GameInterface::Instance(),
        ChatInterface::Instance(),
        &SkillControl::Instance(),
        &BufferControl::Instance(),
        &AIControl::Instance(),
        &MoveControl::Instance(),
        PlayerInput::Instance(),
        TimerHelper::Instance(),
        &DropObjectControl::Instance(),
        EntityDetector::Instance(),
        CSGUIMaskManager::Instance(),
        GameEffectMgr::Instance(),
        &StorySystem::Instance(),
    };
    for (IGameStateListener* each : listeners)
        if (each) RegisterControl(*each);
}

void GameModeManager::RegisterControl(IGameStateListener& control) {
    GameStateListeners.Add(control);
    if (m_OnApplicationLoadingFinished) control.StartupApplication();
    // A listener that is registered during a notification is reached by that notification anyway.
    if (m_HasEnterGameState && !GameStateListeners.isCalling()) control.EnterGameState();
    auto* forScripts = dynamic_cast<IScriptGameState*>(&control);
    if (!forScripts) return;
    std::string name = engine::NameOf(typeid(control));
    name = name.substr(name.find_last_of(".:") + 1);
    Listener<IScriptGameState>& known = m_ScriptGameStates[name];
    if (known.isAlive()) throw DuplicateKey(fmt::format("there is a script game state \"{}\" already", name));
    known = *forScripts;
}

}  // namespace client
