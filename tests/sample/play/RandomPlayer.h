// A player who does random things, the same ones for the same seed.
//
//     RandomPlayer player(game, 7);
//     player.Live(12);
//     fmt::print("{}", player.deeds);
#pragma once

#include <sys/prctl.h>
#include <unistd.h>

#include "engine/lua/ScriptState.h"
#include "engine/math/Random.h"
#include "tests/sample/play/ValleyGame.h"

namespace client {

// Returns a number from the environment, or `otherwise`.
inline int Wish(const char* name, int otherwise) {
    const char* wish = getenv(name);
    return wish ? std::atoi(wish) : otherwise;
}

// Starts a process that runs the given test as another player in this server's valley. The process ends with this one.
// Both exchange files in the folder `meeting`.
inline pid_t StartOther(const char* test, uint16_t server, const fs::path& meeting) {
    const pid_t process = fork();
    if (process != 0) return process;
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    setenv("VALLEY_SERVER", std::to_string(server).c_str(), true);
    setenv("VALLEY_MEETING", meeting.c_str(), true);
    execl("/proc/self/exe", test, fmt::format("--gtest_filter={}", test).c_str(), "--gtest_also_run_disabled_tests",
          nullptr);
    _exit(127);
}

struct RandomPlayer {
    ValleyGame& game;
    Random chance;
    std::string deeds = {};  // a log of the player's actions

    RandomPlayer(ValleyGame& played, int seed) : game(played), chance(uint64_t(seed)) {}

    static void Run(const std::string& script) { ScriptState::current().Run(script); }

    struct Deed {
        const char* name;
        void (*happens)(RandomPlayer&);
    };
    static const std::vector<Deed>& all() {
        static const std::vector<Deed> deeds{
            {"walks", [](RandomPlayer& his) { his.Press("wasd", 2); }},
            {"strikes", [](RandomPlayer& his) { his.Press(" ", 1.5f); }},
            {"casts", [](RandomPlayer& his) { his.Press("1234", 0.1f); }},
            {"gets on or off", [](RandomPlayer&) { Run("require('lua.windows.menu').OnRide()"); }},
            {"falls", [](RandomPlayer& his) { his.Say("@fall"); }},
            {"says something", [](RandomPlayer& his) { his.Say("Hello! #1"); }},
            {"goes to the other map",
             [](RandomPlayer&) {
                 Run("local t = require 'lua.travel' t.To(3 - t.scene, t.scene == 1 and 50 or 60, 51)");
             }},
            {"goes to the elder", [](RandomPlayer&) { Run("require('lua.travel').To(1, 61.3, 67.7)"); }},
            {"goes to the train", [](RandomPlayer&) { Run("require('lua.travel').To(2, 94.5, 71.5)"); }},
            {"takes or puts down his shield", [](RandomPlayer&) { Run("CS.SendNetPacket(200, 23, 0, 3003)"); }},
            {"chooses a quality", [](RandomPlayer& his) { his.Choose(his.chance.Range(1, 4)); }},
            {"opens or closes a window",
             [](RandomPlayer& his) {
                 const char* windows[] = {"ToggleHero()", "ToggleMap()", "ToggleSettings()",
                                          "require('lua.windows').Toggle('Bag')"};
                 Run(windows[his.chance.Range(0, 4)]);
             }},
            {"fights alone or stops", [](RandomPlayer&) { Run("ToggleAutoPlay()"); }},
            {"loses the connection",
             [](RandomPlayer& his) {
                 if (his.game.valley) his.game.valley->server().BreakConnections();
             }},
            {"waits", [](RandomPlayer& his) { his.game.Pass(10); }},
        };
        return deeds;
    }
    void Press(std::string_view keys, float seconds) {
        const KeyCode key{uint8_t(keys[size_t(chance.Range(0, int(keys.size())))])};
        game.Play(sample::Hand::Press(key, chance.Range(0.05f, seconds)));
    }
    void Say(const std::string& text) {
        game.Play(sample::Hand::Press(KeyCode::Return));
        game.Play(sample::Hand::Type(text));
        game.Play(sample::Hand::Press(KeyCode::Return));
    }
    static void Choose(int quality) {
        Run(fmt::format("require('lua.memory').quality = {} require('lua.windows.settings').Apply()", quality));
    }

    void Live(int count) {
        for (int i = 0; i < count && game.errors.empty(); ++i) {
            const Deed& deed = all()[size_t(chance.Range(0, int(all().size())))];
            deeds += fmt::format("{:.1f} he {}\n", game.now, deed.name);
            deed.happens(*this);
            game.Pass(chance.Range(0, 4) == 0 ? chance.Range(3.0f, 12.0f) : chance.Range(0.0f, 1.5f));
        }
    }
};

}  // namespace client
