// The hub of the game's states, `GameModeManager`, as all who live below it see it.
//
//     IGameStateHub::Instance().RegisterControl(*this);      // hears when the game starts, is entered, left and quit
//     IGameStateHub::Instance().LeaveSceneMap(true);         // and tells everybody who listens there
#pragma once

#include "client/frame/contracts/IGameStateListener.h"
#include "engine/core/Object.h"

namespace client {

class IGameStateHub {
public:
    virtual ~IGameStateHub() = default;
    // Without a hub nobody hears.
    static IGameStateHub& Instance() {
        static IGameStateHub nobody;
        IGameStateHub* hub = hub_.get();
        return hub ? *hub : nobody;
    }
    static void Provide(IGameStateHub* hub) { hub_ = hub; }

    // Who joins late catches up on what it missed.
    virtual void RegisterControl(IGameStateListener& control) {}
    virtual void AddSceneMapListener(ISceneMapListener& listener) {}
    virtual void RemoveSceneMapListener(ISceneMapListener& listener) {}

    // By the mode's own name; an unknown one leaves the present mode.
    virtual void ChangeMode(const std::string& newModeName) {}
    virtual void EnterSceneMap(bool param) {}
    virtual void LeaveSceneMap(bool param) {}
    virtual void OnSceneLoadStart() {}
    virtual void OnSceneLoadFinish() {}
    // The server has sent who the local player is.
    virtual bool HasPlayerRecord() { return true; }

    virtual void EnableRealTimeShadow() {}
    virtual void DisableRealTimeShadow() {}

    // The scripts are up: their table "LuaApplication" hears of it.
    virtual void StartLuaApplication() {}
    // None for an unknown listener or method.
    virtual std::optional<std::string> CallScriptGameState(const std::string& name, const std::string& method,
                                                           const std::string& extra) {
        return std::nullopt;
    }

private:
    static inline Ref<IGameStateHub> hub_;
};

}  // namespace client
