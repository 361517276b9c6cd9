// A client with its debug console, and a stand-in for a developer's debug server.
#pragma once

#include <gmock/gmock.h>

#include "client/debug/console/BriskDebugTCP.h"
#include "client/frame/config/DebugServerKey.h"
#include "client/frame/config/GamePath.h"
#include "client/frame/config/PropertiesReader.h"
#include "tests/WaitUntil.h"
#include "tests/script/ScriptWorld.h"
#include "tools/debugging/DebugServer.h"

namespace client {

struct ConsoleWorld : ScriptWorld {
    static inline const std::string key = "0123456789abcdef0123456789abcdef";
    BriskDebugTCP* console;
    std::mutex lock;
    std::vector<std::string> heard;

    ConsoleWorld() {
        GamePath::cachePath = (folder / "cache").string();
        SetKey(key);
        console = &SceneObject::Create("console").AddComponent<BriskDebugTCP>();
    }
    ~ConsoleWorld() {
        DestroyImmediate(console->sceneObject());
        DebugServerKey::Forget();
    }

    static void SetKey(const std::string& text) {
        PropertiesReader shipped = PropertiesReader::Load("debug.serverKey: " + text);
        DebugServerKey::TakeFrom(shipped);
        EXPECT_FALSE(shipped.IsExist("debug.serverKey"));
    }
    auto Listen() {
        return [this](const std::string& line) {
            std::scoped_lock guard(lock);
            heard.push_back(line);
        };
    }
    bool Hears(const std::string& part) {
        std::scoped_lock guard(lock);
        for (const std::string& line : heard)
            if (line.find(part) != line.npos) return true;
        return false;
    }
    // Runs frames until the condition holds.
    bool Until(const std::function<bool()>& isSo) {
        return WaitUntil(isSo, [&] { world.Frame(0.02f); });
    }
    void Connect(const tools::DebugServer& server) {
        console->ConnectDebugTcp({"127.0.0.1", std::to_string(server.port())});
    }
};

}  // namespace client
