// In which order all ends when the player quits: scripts, modes, listeners, effects, events.
#include "client/app/GameModeManager.h"
#include "client/assets/pools/PooledAsset.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/frame/MsgDispatcher.h"
#include "client/frame/config/AppDataModel.h"
#include "client/net/NetWorkProtocolParser.h"
#include "client/script/LuaManager.h"
#include "engine/core/World.h"

namespace client {

// Whatever fails on the way, the scripts end in order and the log closes.
void GameModeManager::QuitApp(bool leaveGameState) {
    auto step = [](auto call) { Attempt("the end of the application", call); };
    PooledAsset::IsApplicationQuited = true;
    step([] { AppDataModel::WriteVersionJson2File(true); });
    step([] { NetWorkProtocolParser::Instance().OnLuaQuit(); });
    CallHook(LuaAppEvent::onQuitApplication);
    if (leaveGameState) step([this] { LeaveGameState(); });
    if (auto hooks = std::exchange(mLuaFunctionTable, nullptr)) hooks->Dispose();
    GameStateListeners.ForEachReversed([](IGameStateListener& each) { each.QuitApplication(); });
    for (GameMode* mode : Modes()) step([&] { mode->Fini(); });
    step([] { EffectSystemLocator::effectManager->StopAllEffect(); });
    step([] { MsgDispatcher::Instance().OnDestroy(); });
    if (LuaManager* scripts = LuaManager::Singleton()) scripts->DOApplicationQuit();
}

Sequence GameModeManager::QuitLater(float time) {
    co_await Seconds(time);
    World::current().Quit();
}

}  // namespace client
