// A script changes the text, fill amount and activity of 1,000 children of a widget: one by one, and with one table
// that it reuses. The baseline makes the same changes in C++ through stored pointers, plus script calls with the same
// arguments that do nothing.
#include <benchmark/benchmark.h>
#include <lua.hpp>

#include "client/Client.h"
#include "client/gui/kit/ChildOperations.h"
#include "engine/core/World.h"
#include "engine/lua/ScriptOffers.h"
#include "engine/lua/ScriptState.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Interface.h"
#include "engine/ui/text/Text.h"

namespace client {
namespace {

// The script in `Window` repeats this number as 999, 1000 and ' of 1000', so both must change
// together.
constexpr int children = 1000;

// the index of a child, and its new value
using Change = std::pair<int, std::variant<bool, float, std::string>>;
// Reads the changes from a script's table. Every C++ function that takes such a table has this cost, even if it does
// nothing else.
std::vector<Change> ReadChanges(const ScriptTable& table) {
    std::vector<Change> changes;
    // Nothing below pops the table, and a throw leaves a key and a value as well, so the stack is
    // left to this guard.
    engine::script::StackGuard stack(table.home());
    lua_State* state = stack.state;
    table.Push(state);
    // `lua_next` takes the previous key from the top and pushes the next key and its value. The
    // pop of one element removes the value but keeps the key, without which the walk couldn't
    // continue. The order of the entries is unspecified, so the changes aren't sorted by key.
    for (lua_pushnil(state); lua_next(state, -2); lua_pop(state, 1)) {
        // Checks the type itself, so a text that looks like a number is refused as a key too.
        if (lua_type(state, -2) != LUA_TNUMBER) throw BadArgument("a key is no number");
        const int key = int(lua_tointeger(state, -2));
        size_t length = 0;
        switch (lua_type(state, -1)) {
            case LUA_TBOOLEAN:
                changes.emplace_back(key, bool(lua_toboolean(state, -1)));
                break;
            case LUA_TNUMBER:
                changes.emplace_back(key, float(lua_tonumber(state, -1)));
                break;
            case LUA_TSTRING:
                // The length is passed on, so a text with zero bytes in it isn't cut short.
                if (const char* text = lua_tolstring(state, -1, &length))
                    changes.emplace_back(key, std::string(text, length));
                break;
            default:
                throw BadArgument("a value is of no known kind");
        }
    }
    return changes;
}
void TakeTable(CSGUIWidgetBase&, const ScriptTable& table) {
    // Keeps the compiler from dropping the list, whose contents are not used here.
    benchmark::DoNotOptimize(ReadChanges(table).data());
}

// The pointers don't own their objects. Members are destroyed in reverse order, so the scripts go
// before the world.
struct Window {
    engine::NullDevice device;
    World world;
    ScriptState scripts;
    CSGUIWidgetBase* widget;
    std::vector<Text*> texts;
    std::vector<UIImage*> images;
    std::vector<SceneObject*> objects;
    std::array<std::vector<std::string>, 2> words;

    // The types are installed before the first component is added, and the test functions are
    // added before the script that calls them runs.
    Window() {
        InstallInterface(world);
        InstallClient();
        Canvas& canvas = SceneObject::Create("Canvas").AddComponent<Canvas>();
        widget = &SceneObject::Create("Window", &canvas.transform()).AddComponent<CSGUIWidgetBase>();
        for (int i = 0; i < children; ++i) {
            SceneObject& child = SceneObject::Create("Child", &widget->transform());
            texts.push_back(&child.AddComponent<Text>());
            images.push_back(&SceneObject::Create("Bar", &child.transform()).AddComponent<UIImage>());
            widget->ChildTransformArray.emplace_back(&child.transform());
            // Child 5 gets "5 of 1000" in the first list and "10 of 1000" in the second. The
            // script builds the same texts, and `Run` compares them at the end.
            for (int k = 0; k < 2; ++k) words[size_t(k)].push_back(fmt::format("{} of {}", i * (k + 1), children));
        }
        for (int i = 0; i < children; ++i) {  // further children, for the script to show and hide
            objects.push_back(&SceneObject::Create("Mark", &widget->transform()));
            // These follow the first 1,000 entries, so mark i has index 1000 + i. That is why the
            // script adds 1000 when it switches activity.
            widget->ChildTransformArray.emplace_back(&objects.back()->transform());
        }
        for (ScriptOffer bind : ScriptOffers()) bind();
        {
            ChildOperations bound;
            // The unary plus turns each lambda into a plain function pointer.
            bound.AddPlain("TakeText", +[](CSGUIWidgetBase&, int, const std::string&) {});
            bound.AddPlain("TakeNumber", +[](CSGUIWidgetBase&, int, float) {});
            bound.AddPlain("TakeSwitch", +[](CSGUIWidgetBase&, int, bool) {});
            bound.AddPlain("TakeTable", TakeTable);
        }
        scripts.Set("w", widget);
        // All texts and tables are built here, so that the timed functions needn't join strings.
        // Each table has 3,000 entries, one for each call that `OneByOne` makes. For k = 1 the
        // share is 0.25 and the marks are on; for k = 2 it is 0.5 and they are off.
        scripts.Run(R"(
            words, tables = {{}, {}}, {{}, {}}
            for k = 1, 2 do
                for i = 0, 999 do
                    words[k][i] = i * k .. ' of 1000'
                    tables[k][80000000 + i] = words[k][i]
                    tables[k][60000000 + i] = k / 4
                    tables[k][20001000 + i] = k == 1
                end
            end
            function OneByOne(k)
                local words, share, on = words[k], k / 4, k == 1
                for i = 0, 999 do
                    w:SetChildText(i, words[i])
                    w:SetChildIconFillAmount(i, share)
                    w:SetChildActive(i + 1000, on)
                end
            end
            function EmptyOneByOne(k)
                local words, share, on = words[k], k / 4, k == 1
                for i = 0, 999 do
                    w:TakeText(i, words[i])
                    w:TakeNumber(i, share)
                    w:TakeSwitch(i + 1000, on)
                end
            end
            function Batch(k) w:SetLuaTable(tables[k]) end
            function EmptyBatch(k) w:TakeTable(tables[k]) end)");
    }
    // Expects k to be 1 or 2, as in the script, and uses the same values; the lists of words count
    // from 0, hence k - 1.
    void ByHost(int k) {
        for (size_t i = 0; i < children; ++i) {
            texts[i]->SetText(words[size_t(k - 1)][i]);
            images[i]->SetFillAmount(float(k) / 4);
            objects[i]->SetActive(k == 1);
        }
    }
};

void Run(benchmark::State& state, const char* function, bool byHost) {
    Window window;
    const ScriptFunction script = window.scripts.Function(function);
    int turn = 0;
    for (auto _ : state) {
        // Alternates between the two sets of values, so that a pass doesn't just repeat the
        // previous one: turn 1 gives k = 2, turn 2 gives k = 1.
        const int k = 1 + (++turn & 1);
        script(k);
        if (byHost) window.ByHost(k);
    }
    // `turn & 1` equals the last k - 1. After an odd number of turns, child 5 must show "10 of
    // 1000". Child 0 would prove nothing, because its text is the same in both sets.
    if (window.texts[5]->text() != window.words[size_t(turn & 1)][5]) state.SkipWithError("the texts are others");
}

// The function names must match the globals that the script in `Window` defines.
BENCHMARK_CAPTURE(Run, WidgetsOneByOne, "OneByOne", false);
BENCHMARK_CAPTURE(Run, WidgetsOneByOneByHost, "EmptyOneByOne", true);
BENCHMARK_CAPTURE(Run, WidgetsBatch, "Batch", false);
BENCHMARK_CAPTURE(Run, WidgetsBatchByHost, "EmptyBatch", true);

}  // namespace
}  // namespace client
