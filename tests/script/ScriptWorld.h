// A client with scripts, running from a folder of files.
#pragma once

#include "client/Client.h"
#include "client/app/GameModeManager.h"
#include "client/frame/GameFrame.h"
#include "client/frame/MsgDispatcher.h"
#include "client/frame/config/AppDataModel.h"
#include "client/frame/config/GamePath.h"
#include "client/script/LuaManager.h"
#include "client/script/TimerHelper.h"
#include "client/script_api/ScriptEventInterface.h"
#include "engine/files/Files.h"
#include "tests/engine/core/TestWorld.h"

namespace client {

struct ScriptWorld {
    TestWorld world;
    ScratchFolder folder;
    SceneObject* managers;

    explicit ScriptWorld(const std::map<std::string, std::string>& scripts = {}) {
        InstallClient();
        GamePath::writablePath = folder.path().string();
        LuaManager::lua_from_bundle = false;
        WriteAtomically(folder / "main.lua", std::string_view("function Main() end LuaApplication = {}"));
        for (auto& [name, text] : scripts) WriteAtomically(folder / (name + ".lua"), text);
        managers = &SceneObject::Create("[Runtime]GameModeManager");
        managers->AddComponent<ARPGMode>().GameModeName = "arpg";
        managers->AddComponent<GameModeManager>();
        managers->AddComponent<TimerHelper>();
    }
    ~ScriptWorld() {
        world.Quit();
        if (LuaManager* host = LuaManager::Singleton()) host->DOApplicationQuit();
        MsgDispatcher::Instance().OnDestroy();
        ApplicationStateController::m_Events.clear();
        GameFrame::isLuaQuitted = false;
        LuaManager::lua_from_bundle = LuaManager::enableLuaLooper = true;
        LuaManager::loadEntryScript = nullptr;
    }

    // Starts the scripts, as the client's start-up does.
    void Start() {
        LuaManager::Create(SceneObject::Create("root").transform());
        LuaManager::Singleton()->AddLuaReference(ScriptEventInterface::Instance());
        for (int i = 0; i < 2000 && !isUp(); ++i) world.Frame(0.02f);
        world.Frames(2);
    }
    bool isUp() const { return LuaManager::Singleton()->IsLuaStateReady(); }

    void Run(const std::string& text) { ScriptState::current().Run(text); }
    template <class T = std::string>
    T Eval(const std::string& expression) {
        Run("function Eval() return " + expression + " end");
        return ScriptState::current().Function("Eval").Call<T>();
    }
};

}  // namespace client
