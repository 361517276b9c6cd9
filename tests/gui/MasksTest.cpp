// Hides layers of the user interface by their window types, and shows them again.
#include "client/gui/masks/CSGUIMaskManager.h"
#include "client/gui/masks/GUIMasks.h"
#include "client/gui/windows/CSGUIVisibleModule.h"
#include "client/script/LuaHelper.h"
#include "engine/core/Instantiate.h"
#include "engine/render/RenderTypes.h"
#include "engine/tween/Tween.h"
#include "engine/ui/InterfaceTypes.h"
#include "engine/ui/events/EventSystem.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

using enum GUIWindowType;

// When this component is enabled, it destroys another object.
struct Rival : Component {
    Ref<SceneObject> other;
    void OnEnable() override {
        if (other) DestroyImmediate(*other);
    }
    BOOST_DESCRIBE_CLASS(Rival, (Component), (), (), ())
};

struct MasksTest : testing::Test {
    TestWorld world;
    CSGUIMaskManager* manager;
    SceneObject& layer = SceneObject::Create("layer");
    SceneObject& window = SceneObject::Create("window", &layer.transform());

    MasksTest() {
        RegisterRenderTypes();
        RegisterInterfaceTypes();
        Register<CSGUIMaskManager>("CSGUIMaskManager");
        manager = &SceneObject::Create("manager").AddComponent<CSGUIMaskManager>();
        window.AddComponent<Canvas>();
        window.AddComponent<GraphicRaycaster>();
        window.AddComponent<Camera>();
        SceneObject::Create("picture", &window.transform()).AddComponent<Camera>();
    }
    template <class T>
    T& Mask(int types, SceneObject* object, auto fill) {
        Register<T>(engine::NameOf(typeid(T)));
        T& mask = (object ? object : &layer)->template AddComponent<T>([&](T& made) {
            made.windowType = types;
            fill(made);
        });
        world.Frame(0.02f);
        return mask;
    }
    // Returns everything about the window that a player could notice.
    std::string Look() const {
        const Camera& camera = *window.GetComponent<Camera>();
        const Canvas& canvas = *window.GetComponent<Canvas>();
        return fmt::format("scale {} layers {} {} active {} camera {} {} canvas {} {} touch {}",
                           layer.transform().localScale().x, layer.layer(), window.layer(), layer.activeSelf(),
                           camera.enabled(), camera.cullingMask, canvas.enabled(), canvas.planeDistance(),
                           window.GetComponent<GraphicRaycaster>()->enabled());
    }
    template <class T>
    void ExpectHidesAndRestores(const std::string& changed, auto fill) {
        const std::string before = Look();
        T& mask = Mask<T>(int(WindowUI) | int(TopUI), nullptr, fill);
        EXPECT_EQ(manager->MaskWindow(int(HUDName)), 0);
        EXPECT_EQ(Look(), before);
        EXPECT_EQ(manager->MaskWindow(int(TopUI)), int(WindowUI) | int(TopUI)) << "expected all requested types";
        EXPECT_THAT(Look(), testing::HasSubstr(changed));
        EXPECT_EQ(manager->MaskWindow(int(TopUI)), 0) << "these types are hidden already";
        manager->UnMaskWindow(int(WindowUI));
        EXPECT_EQ(Look(), before);
        DestroyImmediate(mask);
    }
};

TEST_F(MasksTest, EachMaskHidesAndRestoresItsWindow) {
    auto nothing = [](auto&) {};
    ExpectHidesAndRestores<GUIMaskByCamera>("camera false", nothing);
    ExpectHidesAndRestores<GUIMaskByCameraLayer>("camera true 0 canvas true 100 touch false", nothing);
    ExpectHidesAndRestores<GUIMaskByCanvasActive>("canvas true -100", nothing);
    ExpectHidesAndRestores<GUIMaskByCanvasActive>("canvas false",
                                                  [](auto& mask) { mask.m_CanvasMode = CanvasMode::enable; });
    ExpectHidesAndRestores<GUIMaskByLayer>("layers 21 21", nothing);
    ExpectHidesAndRestores<GUIMaskByScale>("scale 0", nothing);
    ExpectHidesAndRestores<GUIMaskCanvas>("layers 0 21", nothing);
    ExpectHidesAndRestores<GUIMaskGameObject>("active false", nothing);
    // The masks must not enable the raycaster when they show the window again.
    window.GetComponent<GraphicRaycaster>()->SetEnabled(false);
    ExpectHidesAndRestores<GUIMaskCanvas>("touch false", nothing);
}

TEST_F(MasksTest, DifferentMasksOnOneWindowEndInAnyOrder) {
    const std::string before = Look();
    Mask<GUIMaskByLayer>(int(WindowUI), &layer, [](auto&) {});
    Mask<GUIMaskCanvas>(int(TopUI), &window, [](auto& mask) { mask.maskLayer = 22; });
    Mask<GUIMaskGameObject>(int(HUDName), &window, [](auto&) {});
    for (const int first : {int(WindowUI), int(TopUI)}) {
        manager->MaskWindow(int(WindowUI));
        manager->MaskWindow(int(TopUI));
        manager->MaskWindow(int(HUDName));
        window.SetActive(true);  // A script shows the window meanwhile.
        EXPECT_FALSE(window.activeSelf());
        manager->UnMaskWindow(first);
        EXPECT_EQ(window.layer(), first == int(WindowUI) ? 22 : 21);
        manager->UnMaskWindow(int(WindowUI) | int(TopUI) | int(HUDName));
        EXPECT_EQ(Look(), before);
        EXPECT_TRUE(window.activeSelf());
    }
}

TEST_F(MasksTest, EqualMasksOnOneWindowEndInAnyOrder) {
    SceneObject::Create("map", &window.transform()).AddComponent<Camera>();
    const std::string before = Look();
    auto nothing = [](auto&) {};
    for (const int types : {int(WindowUI), int(TopUI)}) {
        Mask<GUIMaskByCameraLayer>(types, &layer, nothing);
        Mask<GUIMaskByScale>(types, &layer, nothing);
    }
    for (const int first : {int(WindowUI), int(TopUI)}) {
        manager->MaskWindow(int(WindowUI));
        layer.transform().SetLocalScale(Vec3::one);  // A script or a tween changes the scale.
        manager->MaskWindow(int(TopUI));
        const std::string hidden = Look();
        EXPECT_THAT(hidden, testing::HasSubstr("scale 0"));
        manager->UnMaskWindow(first);
        EXPECT_EQ(Look(), hidden) << "the other mask must still hide it";
        manager->UnMaskWindow(int(WindowUI) | int(TopUI));
        EXPECT_EQ(Look(), before);
    }
}

TEST_F(MasksTest, VisibilitySetWhileMaskedAppliesAfterwards) {
    Mask<GUIMaskByScale>(int(WindowUI), &window, [](auto&) {});
    CSGUIVisibleModule script(window, HideType::scale);
    for (const bool isShown : {false, true}) {
        manager->MaskWindow(int(WindowUI));
        script.SetVisible(isShown);
        EXPECT_EQ(window.transform().localScale().x, 0);
        manager->UnMaskWindow(int(WindowUI));
        EXPECT_EQ(window.transform().localScale().x, isShown);
    }
}

TEST_F(MasksTest, MaskedWindowStaysHiddenWhileItIsScaled) {
    Tweens::Install(world);
    Mask<GUIMaskByScale>(int(WindowUI), &window, [](auto&) {});
    manager->MaskWindow(int(WindowUI));
    Tweens::ScaleAxis(window.transform(), 0, 2, 0.1f);
    for (int i = 0; i < 5; ++i) {
        world.Frame(0.05f);
        EXPECT_EQ(window.transform().localScale(), Vec3::zero);
    }
    manager->UnMaskWindow(int(WindowUI));
    EXPECT_EQ(window.transform().localScale(), Vec3(2, 1, 1));

    manager->MaskWindow(int(WindowUI));
    LuaHelper::Transform_SetLocalScale(window.transform(), 3, 3, 3);
    EXPECT_EQ(window.transform().localScale(), Vec3::zero);
    manager->UnMaskWindow(int(WindowUI));
    EXPECT_EQ(window.transform().localScale(), Vec3(3, 3, 3));
}

TEST_F(MasksTest, MaskReleasedDuringACutSceneIsNotRestoredAfterwards) {
    const GUIMaskByScale& mask = Mask<GUIMaskByScale>(int(WindowUI), nullptr, [](auto&) {});
    const int boss = CSGUIMaskManager::NextId(), story = CSGUIMaskManager::NextId();
    for (const bool letsGo : {false, true})
        for (const bool byId : {false, true}) {
            byId ? manager->MaskWindowWithId(boss, int(WindowUI)) : manager->MaskWindow(int(WindowUI));
            manager->UncoverWithId(story, int(WindowUI));
            EXPECT_FALSE(mask.currentMaskState);
            if (letsGo) byId ? manager->UnMaskWindowWithId(boss) : manager->UnMaskWindow(int(WindowUI));
            manager->UnMaskWindowWithId(story);
            EXPECT_EQ(mask.currentMaskState, !letsGo) << byId;
            manager->Reset();
        }
}

TEST_F(MasksTest, LatestHideOrShowRequestDecidesAboutAWindow) {
    const GUIMaskByScale& mask = Mask<GUIMaskByScale>(int(WindowUI) | int(TopUI), nullptr, [](auto&) {});
    // Each step: the requesting id (0 for a request without an id); hide (-), show (+) or release (.); the window
    // types.
    const struct {
        const char *steps, *what;
        bool isHidden;
    } cases[] = {
        {"1+W 2-W 3+W 3.", "one story shows it for good, a boss hides it, another story shows it for a while", true},
        {"1+W 2-W 3+W 3. 2.", "and the boss has gone", false},
        {"0-T 1+WT 0+T 1.", "a script stops hiding it while a story shows it", false},
        {"1-W 2+W 1-W 2.", "who hides it again is the latest", true},
        {"1-W 2-T 1.", "two hide it by different layers", true},
        {"1-W 0+T 2-T 2.", "a script has shown it, whoever hid it", false},
        {"1+W 0-T 1.", "a script hides what a story shows", true},
        {"1-W 1+W 1.", "one that hides and then shows it lets go of both", false},
    };
    for (const auto& [steps, what, isHidden] : cases) {
        std::istringstream words(steps);
        for (std::string step; words >> step;) {
            const int who = step[0] - '0', layers = (step.find('W') != step.npos ? int(WindowUI) : 0) |
                                                    (step.find('T') != step.npos ? int(TopUI) : 0);
            if (step[1] == '.') manager->UnMaskWindowWithId(who);
            if (step[1] == '-') who ? manager->MaskWindowWithId(who, layers) : manager->MaskWindow(layers);
            if (step[1] == '+') who ? manager->UncoverWithId(who, layers) : manager->UnMaskWindow(layers);
        }
        EXPECT_EQ(mask.currentMaskState, isHidden) << steps << ": " << what;
        manager->Reset();
    }
}

TEST_F(MasksTest, DestroyingOneWindowKeepsTheOthersVisible) {
    Register<Rival>("Rival");
    std::vector<SceneObject*> windows;
    for (const char* name : {"first", "second", "third"}) {
        windows.push_back(&SceneObject::Create(name));
        Mask<GUIMaskGameObject>(int(WindowUI), windows.back(), [](auto&) {});
    }
    manager->MaskWindow(int(WindowUI));
    windows[1]->AddComponent<Rival>().other = windows[0];
    manager->UnMaskWindow(int(WindowUI));
    EXPECT_TRUE(windows[1]->activeSelf() && windows[2]->activeSelf());
}

TEST_F(MasksTest, LayersStayHiddenUntilTheLastCutSceneEnds) {
    using Types = CSGUIMaskManager::Types;
    EXPECT_EQ(CSGUIMaskManager::GetMaskValue(Types{None}, Types{WindowUI}), -33);
    EXPECT_EQ(CSGUIMaskManager::GetMaskValue(Types{WindowUI}, Types{TopUI}), -96)
        << "the result must be calculated from numbers, not from sets";
    auto nothing = [](auto&) {};
    GUIMaskByScale& scale = Mask<GUIMaskByScale>(int(WindowUI), nullptr, nothing);
    const int first = CSGUIMaskManager::NextId(), second = CSGUIMaskManager::NextId();
    EXPECT_GE(first, 1 << 30);
    EXPECT_EQ(manager->MaskWindowWithId(first, int(WindowUI)), int(WindowUI));
    EXPECT_EQ(manager->MaskWindowWithId(second, Types{WindowUI, TopUI}), 0);

    // A layer that is created while its type is hidden must start hidden if its settings say so.
    SceneObject& late = SceneObject::Create("late");
    EXPECT_TRUE(
        Mask<GUIMaskGameObject>(int(WindowUI), &late, [](auto& mask) { mask.isMaskInStart = true; }).currentMaskState);
    SceneObject& talk = SceneObject::Create("talk");
    Mask<GUIMaskGameObject>(int(WindowUI), &talk, [](auto&) {});
    manager->UnMaskWindowWithId(first);
    EXPECT_TRUE(scale.currentMaskState && !late.activeSelf()) << "a second cut-scene is still playing";
    EXPECT_TRUE(talk.activeSelf()) << "the cut-scene's own window must stay visible";
    manager->UnMaskWindowWithId(second);
    EXPECT_TRUE(!scale.currentMaskState && late.activeSelf());
    EXPECT_EQ(manager->currentMaskValue, 0);
    manager->MaskWindowWithId(first, int(WindowUI));
    manager->UnMaskWindow(int(WindowUI));
    EXPECT_FALSE(scale.currentMaskState) << "a cut-scene must be able to show a window";

    manager->MaskWindow(int(None));
    EXPECT_TRUE(scale.currentMaskState);
    manager->LeaveGameState();
    EXPECT_TRUE(!scale.currentMaskState && late.activeSelf()) << "nothing must stay hidden at the login";
    manager->MaskWindow(int(None));
    DestroyImmediate(layer);
    manager->Reset();
    EXPECT_TRUE(late.activeSelf());
}

}  // namespace
}  // namespace client
