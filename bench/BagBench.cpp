// A frame of the sample with its full inventory window open and nothing moving, compared with the same frame and the
// window closed.
#include <benchmark/benchmark.h>

#include "client/Client.h"
#include "client/gui/lists/EnhancedScrollerLua.h"
#include "client/gui/windows/CSGUIWindowLua.h"
#include "client/script/LuaFunctionTable.h"
#include "engine/content/Template.h"
#include "engine/core/Instantiate.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "engine/input/Input.h"
#include "engine/lua/ScriptOffers.h"
#include "engine/lua/ScriptState.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Interface.h"
#include "engine/ui/InterfaceTypes.h"
#include "engine/ui/controls/RecyclingList.h"

namespace client {
namespace {

// Sets up the client with an interface and a script state but a null device, opens the bag window
// from its template and lets a Lua table fill the rows of its list. After some frames to settle,
// the window is left open or closed according to the benchmark's argument, and only then are still
// frames timed. The order of the setup matters, since the script bindings need the script state
// and the list needs the table that the script creates.
constexpr int things = 1000;

void FrameWithBag(benchmark::State& state) {
    Log::echo = false;  // hides the errors about the window's pictures, which aren't loaded here
    NullDevice device;
    World world;
    ScriptState scripts;
    InstallClient();
    InstallInterface(world);
    RegisterInterfaceTypes();
    Input::Install(world);
    Tweens::Install(world);
    for (ScriptOffer bind : ScriptOffers()) bind();
    Canvas& canvas = SceneObject::Create("Canvas").AddComponent<Canvas>();
    canvas.sceneObject().AddComponent<GraphicRaycaster>();
    SceneObject::Create("Events").AddComponent<EventSystem>();
    // The path is relative, so the benchmark must be started from the folder that contains sample.
    const auto bag = Template::FromJson(ReadTextFile("sample/content/ui/windows.ab/Bag.template.json"), "Bag");
    SceneObject& window = Instantiate(*bag, {.parent = &canvas.transform()});
    // Dereferenced without a check, so the template must contain this component.
    auto& list = *window.GetComponentInChildren<EnhancedScrollerLua>();
    scripts.Run(R"(rows = {}
        function rows:OnSetCellView(place, _, row)
            row:SetChildText(2, 'thing ' .. place)
            row:SetChildText(3, 'x' .. place)
        end)");
    // The table exists only after the script above has run.
    list.SetScriptObject(std::make_shared<LuaStringMethodTable>(scripts.Table("rows")));
    list.InitData(things, 58);
    for (int i = 0; i < 50; ++i) world.Frame(0.02f);
    const size_t rows = list.Scroller->activeCellViews().size();
    // The list has 1,000 cells but creates views only for the few that fit. Fewer than 3 means
    // that nothing was laid out, and more than 20 that views aren't being recycled.
    if (list.Scroller->numberOfCells() != things || rows < 3 || rows > 20) state.SkipWithError("the list isn't filled");
    window.SetActive(state.range(0) != 0);
    // These frames absorb the work that switching the window causes, so that it isn't measured.
    for (int i = 0; i < 5; ++i) world.Frame(0.02f);
    for (auto _ : state) world.Frame(0.02f);
    // The setting is global and would otherwise stay off for later benchmarks.
    Log::echo = true;
}
BENCHMARK(FrameWithBag)->Name("a still frame/open bag")->Arg(1)->Arg(0);

}  // namespace
}  // namespace client
