// Listeners for the state of the game. `GameModeManager` calls them in the order in which they registered.
#pragma once

#include "client/Common.h"

namespace client {

class IGameStateListener {
public:
    virtual ~IGameStateListener() = default;
    virtual void StartupApplication() {}  // called when the first loading has finished
    virtual void EnterGameState() {}
    virtual void LeaveGameState() {}
    virtual void QuitApplication() {}  // the listener that registered last is called first
};

// Notified before and after map changes.
class ISceneMapListener {
public:
    virtual ~ISceneMapListener() = default;
    virtual void EnterSceneMap(bool param) {}
    virtual void LeaveSceneMap(bool param) {}
    virtual void OnSceneLoadStart() {}
    virtual void OnSceneLoadFinish() {}
};

// A listener that scripts can call by its class name.
class IScriptGameState {
public:
    virtual ~IScriptGameState() = default;
    virtual std::string ScriptEnterGameState(const std::string& input) = 0;
    virtual std::string ScriptLeaveGameState(const std::string& input) = 0;
};

class IGameMode {
public:
    virtual ~IGameMode() = default;
    virtual const std::string& name() const = 0;
};

class IGameModeListener {
public:
    virtual ~IGameModeListener() = default;
    virtual void EnterMode(IGameMode* oldMode) {}
    virtual void LeaveMode(IGameMode* newMode) {}
    virtual bool IsDataReady() { return true; }
};

}  // namespace client
