// Opens, shows, hides, masks, cancels and closes windows at random, also from inside their own scripts. Their bundles
// are loaded, slow, damaged or missing. In the end exactly the requested windows must be left.
#include "client/common/CommonTypes.h"
#include "client/frame/GameFrame.h"
#include "client/frame/MsgDispatcher.h"
#include "client/gui/GUITypes.h"
#include "client/gui/effects/CSGUIEffect.h"
#include "client/gui/kit/CSGUIManager.h"
#include "client/gui/masks/GUIMasks.h"
#include "client/gui/windows/UIManager.h"
#include "client/script/LuaFunctionTable.h"
#include "client/ui/UITypes.h"
#include "engine/device/Device.h"
#include "engine/lua/ScriptState.h"
#include "engine/math/Random.h"
#include "engine/render/Render.h"
#include "engine/render/RenderTypes.h"
#include "engine/ui/Interface.h"
#include "engine/ui/InterfaceTypes.h"
#include "engine/ui/events/EventSystem.h"
#include "tests/effects/EffectWorld.h"

namespace client {
namespace {

using testing::HasSubstr;

// {0}: further components, {1}: further fields of the window
constexpr const char* windowTemplate = R"({{"components": {{"RectTransform": {{"sizeDelta": [200, 100]}}, "Image": {{}},
    {}"Lua.CSGUIWindowLua": {{{}"windowPositionStyle": "None"}}}},
    "children": [{{"name": "Glow", "components": {{"RectTransform": {{}},
        "RawImage": {{"raycastTarget": false}}, "CSGUI.CSGUIEffect": {{"winLua": ".."}}}}}}]}})";

struct WindowsRun : testing::TestWithParam<int> {
    enum Source { Plain, Fading, Blurring, Slow, Broken, Missing, Sources };
    struct Window {
        Ref<CSGUIWindowLua> window;
        int layer;
        bool leaves = false;
        bool isGone = false;  // whether the window will be destroyed at the end of the frame, even if it is shown again
    };

    NullDevice device;
    EffectWorld world;
    ScriptState scripts;
    sample::ContentServer server;
    Random chance{uint64_t(GetParam())};
    Camera* eye;
    std::vector<SceneObject*> layers;
    std::vector<Window> windows;       // all windows in the order in which they appeared
    std::map<int, int> asked;          // windows that are still loading: number and layer
    std::map<std::string, int> steps;  // how often each step had an effect
    int depth = 0;                     // nesting depth of the calls
    size_t used = 0;                   // index of the window that was used last; scripts often use the same one again

    WindowsRun() {
        InstallInterface(world);
        Tweens::Install(world);
        RegisterRenderTypes();
        RegisterInterfaceTypes();
        RegisterGUITypes();
        RegisterUITypes();
        RegisterCommonTypes();
        world.AddEffect(7, world.AddTemplate<ParticleSystemLoopController>("spark"));
        GameFrame::isLuaQuitted = false;
        eye = &SceneObject::Create("eye").AddComponent<Camera>();
        GameFrame::UICamera = {};
        GameFrame::UICamera.AddCamera(eye);
        SceneObject::Create("Events").AddComponent<EventSystem>();
        SceneObject::Create("masks").AddComponent<CSGUIMaskManager>();
        AddLayer<GUIMaskByScale>(GUIWindowType::WindowUI);
        AddLayer<GUIMaskGameObject>(GUIWindowType::DialogUI);
        AddLayer<GUIMaskCanvas>(GUIWindowType::TopUI);
        SceneObject::Create("GUI_ROOT").AddComponent<CSGUIManager>([&](CSGUIManager& made) {
            for (SceneObject* layer : layers) made.UICanvas.emplace_back(&layer->transform());
        });
        AddBundles();
        scripts.Set("Act", Delegate<void()>([this] {
                        if (depth < 4 && chance.Range(0, 3) == 0) Step();
                    }));
    }
    ~WindowsRun() override {
        GameFrame::UICamera = {};
        MsgDispatcher::Instance().OnDestroy();
    }

    template <class Mask>
    void AddLayer(GUIWindowType type) {
        SceneObject& layer = SceneObject::Create("layer");
        layer.AddComponent<Canvas>().SetSortingOrder(int(layers.size()));
        layer.AddComponent<GraphicRaycaster>();
        layer.AddComponent<Mask>([&](Mask& made) { made.windowType = int(type); });
        layers.push_back(&layer);
    }
    static std::string BundleOf(int source) { return fmt::format("ui/{}.ab", source); }
    void AddBundles() {
        const auto packed = [](const char* components, const char* fields) {
            return std::vector<BundleWorld::Item>{
                {"Window", "template", fmt::format(windowTemplate, components, fields)}};
        };
        world.Add(BundleOf(Plain), packed("", R"("WindowKillTime": 0, )"));
        world.Add(BundleOf(Fading), packed(R"("CanvasGroup": {}, "TweenUITransition": {"EntryTweenType": "eFadeGroup",
            "EntryTweenDuration": 0.2, "ExitTweenType": "eFadeGroup", "ExitTweenDuration": 0.2}, )",
                                           R"("WindowKillTime": 0.2, "TweenUITransitionList": ["."], )"));
        world.Add(BundleOf(Blurring), packed(R"("CSGUI.CSGUIBlurScreenShotCanvas": {"m_CameraMode": "UICamera",
            "m_RawImage": "Glow", "m_IsExcludeLayers": true, "m_ExcludeLayers": 384}, )",
                                             R"("WindowKillTime": 0.1, )"));
        world.Add(BundleOf(Broken), {{"Window", "template", "{"}});
        for (int here : {Plain, Fading, Blurring, Broken})
            server.Offer({BundleOf(here), 1, 0, ReadTextFile(world.folder / "shipped" / BundleOf(here))});
        world.Know(BundleOf(Slow));
        world.Know(BundleOf(Missing));
        server.Offer({BundleOf(Slow), 2, 0, BundleWorld::Pack(BundleOf(Slow), packed("", ""))});
        server.SetFaults({.pace = {.pieceSize = 100, .pauseMs = 2}});
        world.StartBundles(server.address() + "/files");
        world.FetchList(server.address() + "/list");
    }

    int Any(int count) { return chance.Range(0, count); }

    // ---- random steps

    // Requests a window by a random number, which also determines its bundle.
    void Ask() {
        const int number = Any(12), layer = Any(int(layers.size()));
        asked[number] = layer;
        UIManager::ShowWindow(std::to_string(number), BundleOf(number % Sources), "", layer, true,
                              [this, number](const std::string&, CSGUIWindowLua* window) { Arrive(number, *window); });
    }
    void Arrive(int number, CSGUIWindowLua& window) {
        ++steps["arrived"];
        windows.push_back({&window, asked.at(number)});
        asked.erase(number);
        scripts.Run(Any(5) == 0 ? "made = {OnEnable = function() error('torn') end}"
                                : "made = {Start = Act, OnEnable = Act, OnDisable = Act}");
        window.SetScriptObject(std::make_shared<LuaStringMethodTable>(scripts.Table("made")));
        window.SetupBriskEvent(true, false, true, true);
        scripts.Function("Act")();
    }
    void Cancel() {
        if (asked.empty()) return;
        UIManager::CancelShowWindow(std::to_string(asked.begin()->first));
        asked.erase(asked.begin());
        ++steps["cancelled"];
    }
    void Mask() {
        const int id = Any(3);
        CSGUIMaskManager& masks = *CSGUIMaskManager::Instance();
        if (Any(2))
            steps["masked"] += masks.MaskWindowWithId(id, 32 << Any(3)) != 0;
        else
            masks.UnMaskWindowWithId(id);
    }
    void Use(size_t which) {
        used = which;
        const Ref<CSGUIWindowLua> window = windows[which].window;
        if (!window) return;
        // A closed window that doesn't wait for its exit animation can't be kept by showing it again. Disabling its
        // layer also ends the wait.
        windows[which].isGone |= windows[which].leaves && !window->IsKilling();
        switch (Any(7)) {
            case 0:
                ++steps["shown"];
                windows[which].leaves &= windows[which].isGone;
                window->Show();
                return;
            case 1:
                ++steps["hidden"];
                return window->SetVisible(false);
            case 2:
                return window->SetActive(!window->sceneObject().activeSelf());
            case 3:
                ++steps["lit"];
                return window->sceneObject().GetComponentInChildren<CSGUIEffect>(true)->PlayEffect(7);
            case 4:
                ++steps["destroyed"];
                windows[which].leaves = true;
                return window->DestroySelf();
            default:
                ++steps["closed"];
                windows[which].leaves = true;
                window->Close();
        }
    }
    void Step() {
        ++depth;
        const int what = Any(10);
        try {
            if (what < 3)
                Ask();
            else if (what == 3)
                Cancel();
            else if (what == 4)
                Mask();
            else if (!windows.empty())
                Use(depth > 1 && used < windows.size() && Any(2) ? used : size_t(Any(int(windows.size()))));
        } catch (const NotImplemented&) {  // Thrown if the random step closes a window that is already closing.
        }
        --depth;
    }

    // ---- checks

    void Settle() {
        depth = 9;  // Prevents further random steps.
        for (int id = 0; id < 3; ++id) CSGUIMaskManager::Instance()->UnMaskWindowWithId(id);
        world.RunUntil([&] {
            return std::none_of(asked.begin(), asked.end(), [](auto& each) { return each.first % Sources < Broken; });
        });
        world.Frames(10, 0.05f);
        for (Window& each : windows)
            if (each.window && !each.leaves) each.window->Show();
        world.Frames(10, 0.05f);
    }
    std::vector<CSGUIWindowLua*> WantedOn(int layer) const {
        std::vector<CSGUIWindowLua*> wanted;
        for (const Window& each : windows)
            if (each.layer == layer && !each.leaves) wanted.push_back(each.window.get());
        return wanted;
    }
    std::vector<CSGUIWindowLua*> FoundOn(int layer) const {
        std::vector<CSGUIWindowLua*> found;
        for (Transform* each : layers[size_t(layer)]->transform().children())
            found.push_back(each->GetComponent<CSGUIWindowLua>());
        return found;
    }
    static const SceneObject* Touched() {
        std::vector<RaycastResult> met;
        EventSystem::current()->RaycastAll({float(Render::screenWidth()) / 2, float(Render::screenHeight()) / 2}, met);
        return met.empty() ? nullptr : met[0].object.get();
    }
    void CheckWindows() {
        for (int layer = int(layers.size()); layer-- > 0;) {
            const auto wanted = WantedOn(layer);
            EXPECT_EQ(FoundOn(layer), wanted) << "on layer " << layer << ", the last on top";
            if (!wanted.empty() && wanted.back())
                EXPECT_EQ(Touched(), &wanted.back()->sceneObject()) << "on layer " << layer;
            layers[size_t(layer)]->SetActive(false);
        }
        for (SceneObject* layer : layers) layer->SetActive(true);
        world.Frame(0.05f);
    }
};

TEST_P(WindowsRun, OnlyRequestedWindowsRemainAfterRandomUse) {
    const int seen = eye->cullingMask;
    for (int round = 0; round < 20 && !HasFailure(); ++round) {
        depth = 0;
        for (int step = 0; step < 150; ++step) {
            Step();
            std::erase_if(windows, [](const Window& each) { return each.leaves && !each.window; });
            if (Any(3) == 0) world.Frame(0.03f);
            if (Any(50) == 0) usleep(2000);  // Gives the server time to answer.
        }
        Settle();
        CheckWindows();
        EXPECT_EQ(CSGUIMaskManager::Instance()->currentMaskValue, 0);
        EXPECT_EQ(eye->cullingMask, seen);
    }
    for (const auto& [step, count] : steps) {
        fmt::print("{} {}, ", step, count);
        EXPECT_GT(count, 20) << step;
    }

    for (Window& each : windows)
        if (each.window) each.window->DestroySelf();
    world.Frames(20, 0.05f);
    // The last downloads may still be running, although no window needs them.
    EXPECT_TRUE(world.RunUntil([] { return AssetBundleRef::count() == 0; })) << AssetBundleRef::count();
    EXPECT_EQ(world.effects->EffectObjectCount(), 0);
    EXPECT_THAT(Tweens::Matching(), testing::IsEmpty());
    EXPECT_TRUE(eye->enabled());
    const std::vector<std::string> complaints = world.TakeComplaints();
    EXPECT_THAT(complaints, testing::Contains(HasSubstr("torn")));
    EXPECT_THAT(complaints, testing::Each(testing::AnyOf(HasSubstr("torn"), HasSubstr("overwrite canvasIndex callback"),
                                                         HasSubstr("loading window"), HasSubstr(BundleOf(Missing)),
                                                         HasSubstr(BundleOf(Broken)), HasSubstr("Window"))));
}

// Use testing::Range(0, 300) after changes to windows or masks.
INSTANTIATE_TEST_SUITE_P(Seeds, WindowsRun, testing::Values(9, 24));

}  // namespace
}  // namespace client
