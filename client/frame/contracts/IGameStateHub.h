// Lower layers use this interface of `GameModeManager` to follow and change the state of the game.
//
//     IGameStateHub::Instance().RegisterControl(*this);      // notified when the game starts, is entered, left, quit
//     IGameStateHub::Instance().LeaveSceneMap(true);         // notifies the listeners of map changes
#pragma once

#include "client/frame/contracts/IGameStateListener.h"
#include "engine/core/Object.h"

namespace client {

class IGameStateHub {
public:
    virtual ~IGameStateHub() = default;
    // Returns the hub. If there is none, returns an object that does nothing.
    static IGameStateHub& Instance() {
        static IGameStateHub nobody;
        IGameStateHub* hub = hub_.get();
        return hub ? *hub : nobody;
    }
    static void Provide(IGameStateHub* hub) { hub_ = hub; }

    // Registers a listener. One that registers late gets the notifications that it missed.
    virtual void RegisterControl(IGameStateListener& control) {}
    virtual void AddSceneMapListener(ISceneMapListener& listener) {}
    virtual void RemoveSceneMapListener(ISceneMapListener& listener) {}

    // Switches to the game mode with this name. An unknown name only leaves the present mode.
    virtual void ChangeMode(const std::string& newModeName) {}
    virtual void EnterSceneMap(bool param) {}
    virtual void LeaveSceneMap(bool param) {}
    virtual void OnSceneLoadStart() {}
    virtual void OnSceneLoadFinish() {}
    // Returns whether the server has sent the local player's data.
    virtual bool HasPlayerRecord() { return true; }

    virtual void EnableRealTimeShadow() {}
    virtual void DisableRealTimeShadow() {}

    // Notifies the scripts' table "LuaApplication" that the scripts are loaded.
    virtual void StartLuaApplication() {}
    // Calls a method of a listener, both given by name, and returns its result. Returns null if there is no such
    // listener or method.
    virtual std::optional<std::string> CallScriptGameState(const std::string& name, const std::string& method,
                                                           const std::string& extra) {
        return std::nullopt;
    }

private:
    static inline Ref<IGameStateHub> hub_;
};

}  // namespace client
