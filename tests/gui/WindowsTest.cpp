// Windows that are loaded from bundles and bound to scripts: opening, hiding, cancelling and closing.
#include "client/common/CommonTypes.h"
#include "client/common/components/LifetimeComponents.h"
#include "client/frame/GameFrame.h"
#include "client/frame/MsgDispatcher.h"
#include "client/frame/config/SceneDefault.h"
#include "client/gui/GUITypes.h"
#include "client/gui/kit/CSGUIManager.h"
#include "client/gui/overlays/BossBornUIController.h"
#include "client/gui/overlays/ShowOspreyObjectManager.h"
#include "client/gui/screen/GUISettings.h"
#include "client/gui/windows/LuaKeyboard.h"
#include "client/gui/windows/UIManager.h"
#include "client/render/quality/SavePowerModeSet.h"
#include "client/script/LuaFunctionTable.h"
#include "client/ui/UITypes.h"
#include "engine/input/Input.h"
#include "engine/json/Records.h"
#include "engine/lua/ScriptState.h"
#include "engine/render/RenderTypes.h"
#include "engine/tween/Tween.h"
#include "engine/ui/InterfaceTypes.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Dropdown.h"
#include "engine/ui/controls/InputField.h"
#include "tests/assets/BundleWorld.h"

namespace client {
namespace {

// A transition that records its calls and takes a while to leave.
struct Curtain : UITransition {
    static inline std::string told;
    static inline bool tears = false;
    float killTime() const override { return 0.3f; }
    void EntryTransition() override { told += "in "; }
    void ExitTransition() override {
        if (std::exchange(tears, false)) throw BadArgument("the curtain tore");
        told += "out ";
    }
    void StopTransition() override { told += "stop "; }
    BOOST_DESCRIBE_CLASS(Curtain, (UITransition), (), (), ())
};

struct WindowsTest : testing::Test {
    BundleWorld world;
    ScriptState scripts;
    CSGUIManager* manager;
    int destroyed = 0;

    WindowsTest() {
        Tweens::Install(world);
        RegisterRenderTypes();
        RegisterInterfaceTypes();
        RegisterGUITypes();
        RegisterUITypes();
        RegisterCommonTypes();
        Register<SavePowerModeSet>("SavePowerModeSet");
        Register<Curtain>("Curtain");
        Curtain::told.clear();
        GameFrame::isLuaQuitted = false;
        SceneObject& layer = SceneObject::Create("layer");
        manager = &SceneObject::Create("GUI_ROOT").AddComponent<CSGUIManager>([&](CSGUIManager& made) {
            made.defaultCanvas = &layer.AddComponent<Canvas>();
        });
        MsgDispatcher::AddEventListener(GlobalEventType::EVT_UI_WINDOW_DESTROY,
                                        {[this](auto&) { ++destroyed; }, {1, 0}});
        world.Add("ui/bag.ab", {{"Bag", "template",
                                 R"({"components": {"Lua.CSGUIWindowLua": {"ChildTransformArray": ["Title", "Close"]}},
            "children": [{"name": "Title", "components": {"RectTransform": {}, "Text": {}}}, {"name": "Close", "components": {"Button": {}}}]})"}});
        world.Add("ui/shop.ab", {{"Shop", "template", R"({"components": {"Curtain": {}, "Lua.CSGUIWindowLua": {
            "WindowKillTime": 0.1, "TweenUITransitionList": ["."]}}})"}});
        world.Add("ui/windows/bossborn/uibossborn.ab",
                  {{"Banner", "template", R"({"components": {"Lua.CSGUIWindowLua": {}},
            "children": [{"name": "BossBornBG", "components": {"Image": {}}},
                {"name": "BossBornText", "components": {"Image": {}}}]})"}});
        world.Add("ui/windows/bossborn/other.ab",
                  {{"Other", "template", R"({"components": {"Lua.CSGUIWindowLua": {}}})"}});
        world.Add("ui/windows/ospreyobjects/stamp.ab",
                  {{"Stamp", "template", R"({"components": {"RectTransform": {}}})"}});
        world.Add("ui/tree.ab", {{"Tree", "template", "{}"}});
        world.StartBundles();
    }
    ~WindowsTest() { MsgDispatcher::Instance().OnDestroy(); }

    CSGUIWindowLua* Open(const std::string& name, const std::string& script = "") {
        CSGUIWindowLua* made = nullptr;
        UIManager::ShowWindow(name, "ui/" + name + ".ab", "", -1, true,
                              [&](const std::string&, CSGUIWindowLua* window) { made = window; });
        world.RunUntil([&] { return made != nullptr; });
        if (made && !script.empty()) {
            scripts.Run("table_ = " + script);
            made->SetScriptObject(std::make_shared<LuaStringMethodTable>(scripts.Table("table_")));
        }
        return made;
    }
    std::string Told() {
        scripts.Run("function Told() local said = told or '' told = '' return said end");
        return scripts.Function("Told").Call<std::string>();
    }
};

TEST_F(WindowsTest, ScriptFillsItsWindowAndGetsButtonClicks) {
    CSGUIWindowLua& bag = *Open("bag", "{OnClose = function(self) told = 'close' end}");
    EXPECT_EQ(bag.name(), "bag");
    EXPECT_EQ(bag.transform().parent()->name(), "layer");
    EXPECT_EQ(bag.assetBundleName, "ui/bag.ab");
    scripts.Run(
        "changes = {[80000000] = 'Full', [20000005] = true, [400000000] = 0.5, [230000000] = 1, [140000001] = "
        "'Button'}");
    bag.SetLuaTable(scripts.Table("changes"));
    EXPECT_EQ(bag.GetChildTextText(0), "Full");
    EXPECT_EQ(bag.transform().localScale().x, 0.5f);
    EXPECT_FALSE(bag.GetChildTransform(1)->GetComponent<Button>()->enabled());
    EXPECT_THAT(world.TakeComplaints(),
                testing::ElementsAre("bag's childTransformArray out of bound 5 return this.transform as result"));
    EXPECT_EQ(bag.GetChildTextText(-1), "Full") << "must find the first text below the window";
    EXPECT_THROW(bag.SetChildToggle(0, true), MissingObject);

    bag.SetChildClick(1, "OnClose", true);
    bag.InvokeChildButtonOnClick(1);
    EXPECT_EQ(Told(), "close");
    bag.SetChildClick(1, "OnClsoe", true);
    bag.InvokeChildButtonOnClick(1);
    EXPECT_THAT(world.TakeComplaints(), testing::ElementsAre(testing::HasSubstr("no function \"OnClsoe\"")));
    bag.SetChildClick(1, "OnClose", true);
    bag.SetVisible(false);
    bag.InvokeChildButtonOnClick(1);
    EXPECT_EQ(Told(), "") << "a hidden window must not call its script";
    EXPECT_EQ(bag.transform().localScale(), Vec3::zero);
    bag.SetVisible(true);
    bag.InvokeChildButtonOnClick(1);
    EXPECT_EQ(Told(), "close");
    const int id = bag.objectLookupID;
    bag.Close();
    world.Frame(0.02f);
    CSGUIWindowLua* gone = nullptr;
    EXPECT_FALSE(CSGUIWindowLua::GetObject(id, gone));
    EXPECT_EQ(destroyed, 1);
}

TEST_F(WindowsTest, HidingAWindowClosesItsInputFieldsAndDropdowns) {
    Input::Install(world);
    SceneObject::Create("events").AddComponent<EventSystem>();
    CSGUIWindowLua& letter = *Open("bag");
    InputField& field = SceneObject::Create("field", &letter.transform()).AddComponent<InputField>();
    SceneObject& choice = SceneObject::Create("choice", &letter.transform());
    SceneObject& list = SceneObject::Create("list", &choice.transform());
    list.AddComponent<Toggle>();
    Dropdown& reader =
        choice.AddComponent<Dropdown>([&](Dropdown& made) { made.listTemplate = &RectTransform::Of(list); });
    reader.Open();
    field.ActivateInputField();
    EXPECT_TRUE(reader.isOpen() && Input::typing());
    letter.SetVisible(false);
    EXPECT_FALSE(reader.isOpen()) << "the dropdown's list lies outside the window";
    EXPECT_FALSE(Input::typing()) << "otherwise the keys couldn't move the player";
}

TEST_F(WindowsTest, WindowKeysAreDisabledWhileTyping) {
    Input::Install(world);
    CSGUIWindowLua& bag = *Open("bag", "{OnEscape = function(self) told = 'escape' end}");
    bag.sceneObject().AddComponent<LuaKeyboard>([](LuaKeyboard& keys) {
        keys.keywordMaps = {ReadJson<KeywordMap>(R"({"keyCode": "Escape", "function": "OnEscape"})")};
    });
    SceneObject::Create("events").AddComponent<EventSystem>();
    InputField& field = SceneObject::Create("field", &manager->defaultCanvas->transform()).AddComponent<InputField>();
    world.Frame(0.02f);
    const auto escape = [&] {
        Input::Take(InputEvent{.kind = InputEvent::KeyDown, .id = int(KeyCode::Escape)});
        Input::Take(InputEvent{.kind = InputEvent::KeyUp, .id = int(KeyCode::Escape)});
        world.Frame(0.02f);
    };
    field.ActivateInputField();
    escape();
    EXPECT_FALSE(field.isFocused());
    EXPECT_EQ(Told(), "") << "the key press must go to the input field only";
    escape();
    EXPECT_EQ(Told(), "escape");
    field.Select();
    escape();
    EXPECT_EQ(Told(), "escape") << "a field that is selected but not edited must not take the key";
    Input::Reset();
}

TEST_F(WindowsTest, ClosingWindowPlaysItsTransitionUnlessShownAgain) {
    Ref<CSGUIWindowLua> shop = Open("shop");
    shop->Show();
    shop->Close();
    EXPECT_THROW(shop->Close(), NotImplemented);
    world.Frames(5, 0.02f);
    shop->Show();
    world.Frames(30, 0.02f);
    ASSERT_TRUE(shop) << "the window was shown again in time";
    EXPECT_EQ(Curtain::told, "in out stop in ");
    shop->Close();
    world.Frames(10, 0.02f);
    EXPECT_TRUE(shop) << "the exit transition takes 0.3 s";
    world.Frames(10, 0.02f);
    EXPECT_FALSE(shop);
    // Disabling the layer must not keep a closing window alive.
    shop = Open("shop");
    shop->Show();
    shop->Close();
    manager->defaultCanvas->sceneObject().SetActive(false);
    world.Frames(2, 0.02f);
    EXPECT_FALSE(shop);
}

TEST_F(WindowsTest, WindowDisabledWhileItIsHidingStaysHidden) {
    CSGUIWindowLua& shop = *Open("shop");
    SceneObject& layer = manager->defaultCanvas->sceneObject();
    shop.SetVisible(false);
    layer.SetActive(false);
    layer.SetActive(true);
    EXPECT_EQ(shop.transform().localScale(), Vec3::zero) << "the layer was disabled before the delay was over";
    shop.Show();
    world.Frames(30, 0.02f);
    EXPECT_EQ(shop.transform().localScale(), Vec3::one);
    EXPECT_FALSE(shop.IsKilling());
    shop.SetVisible(false);
    shop.SetActive(false);
    shop.SetActive(true);
    EXPECT_EQ(shop.transform().localScale(), Vec3::zero);
}

// A script may find nothing to show, and close its window while it is still opening.
TEST_F(WindowsTest, ScriptCanCloseItsWindowWhileItOpens) {
    for (bool wasHidden : {false, true}) {
        Ref<CSGUIWindowLua> shop = Open("shop", "{OnEnable = function() Close() end}");
        shop->SetupBriskEvent(false, false, true, false);
        shop->SetVisible(!wasHidden);
        world.Frames(30, 0.02f);
        shop->SetActive(false);
        scripts.Set("Close", Delegate<void()>([&] { shop->Close(); }));
        shop->Show();
        EXPECT_TRUE(shop->IsKilling());
        world.Frames(30, 0.02f);
        EXPECT_FALSE(shop) << (wasHidden ? "after it was hidden" : "at first");
    }
    EXPECT_THAT(world.TakeComplaints(), testing::IsEmpty());
}

TEST_F(WindowsTest, WindowClosesEvenIfItsTransitionFails) {
    Ref<CSGUIWindowLua> shop = Open("shop");
    shop->Show();
    Curtain::tears = true;
    EXPECT_THROW(shop->Close(), BadArgument);
    world.Frames(20, 0.02f);
    EXPECT_FALSE(shop);
}

TEST_F(WindowsTest, WindowRequestsAreReplacedByKeyAndCanBeCancelled) {
    std::string answers;
    auto show = [&](const char* name, const char* who) {
        return UIManager::ShowWindow("w", std::string("ui/") + name, "", -1, true,
                                     [&answers, who](const std::string&, CSGUIWindowLua*) { answers += who; });
    };
    EXPECT_EQ(show("bag.ab", "a"), 1);
    EXPECT_EQ(show("shop.ab", "b"), 1);
    world.RunUntil([&] { return !answers.empty(); });
    EXPECT_EQ(answers, "b");
    EXPECT_THAT(world.TakeComplaints(),
                testing::ElementsAre("Invoking ShowWindow with Existing Window w overwrite canvasIndex callback"));
    show("bag.ab", "c");
    UIManager::CancelShowWindow("w");
    world.Frames(30, 0.02f);
    show("tree.ab", "d");
    world.RunUntil([&] { return !world.complaints.empty(); });
    EXPECT_EQ(answers, "b");
    EXPECT_THAT(world.TakeComplaints(), testing::ElementsAre("Tree is no window: it lacks CSGUIWindowLua"));
    std::shared_ptr<Template> bag;
    UIManager::sOnCSGUIWindowLuaLoaded = [&](const std::string& key, const std::shared_ptr<Template>& go,
                                             const std::string& bundle) {
        answers += key + bundle;
        bag = go;
    };
    EXPECT_EQ(UIManager::LoadWindow("t", "ui/bag.ab", "", false, false), 1);
    world.RunUntil([&] { return bool(bag); });
    UIManager::sOnCSGUIWindowLuaLoaded = {};
    EXPECT_EQ(answers, "btui/bag.ab");
    EXPECT_EQ(UIManager::CreateWindow(*bag, 0, "ui/bag.ab")->assetBundleName, "ui/bag.ab")
        << "the template must still be kept";
    SceneObject::Create("layers").AddComponent<GUISettings>();  // From now on, windows are created on its layers.
    UIManager::CreateWindow(*bag, 7, "ui/bag.ab");
    EXPECT_THAT(world.TakeComplaints(), testing::ElementsAre("window Bag stays invisible: there is no canvas 7"));
    UIManager::CreateWindow(*Template::FromJson(R"({"components": {"Canvas": {}, "Lua.CSGUIWindowLua": {}}})"), 7, "");
    EXPECT_THAT(world.TakeComplaints(), testing::IsEmpty()) << "the window has a canvas of its own";
    EXPECT_EQ(UIManager::ShowWindow("x", "", "", -1, true, {}), -1);
    EXPECT_THAT(world.TakeComplaints(), testing::ElementsAre("window x has no bundle"));
}

TEST_F(WindowsTest, WindowWithASceneViewEnablesItsCameraAgain) {
    Camera& eye = SceneObject::Create("eye").AddComponent<Camera>();
    auto& view = SceneObject::Create("view").AddComponent<CSGUIWindowLua3DView>(
        [&](CSGUIWindowLua3DView& made) { made.m_Cameras = {&eye}; });
    view.SetVisible(false);
    EXPECT_FALSE(eye.activeAndEnabled());
    view.Show();
    EXPECT_TRUE(eye.activeAndEnabled());
}

TEST_F(WindowsTest, BossBannerAppearsEndsAndCanBeCancelled) {
    BossBornUIController& banners = *BossBornUIController::Instance();
    banners.Init();
    const BossBornUIController::Request boss{
        .name = "UIBossBorn", .parameter = 3, .timings = {0.2f, 2, 0.6f, 0.2f}, .pulse = 0.1f};
    banners.Open(boss);
    banners.Close(boss);
    world.Frames(30, 0.02f);
    EXPECT_FALSE(SceneObject::Find("uibossborn_3")) << "the banner was closed before it appeared";

    banners.Open(boss);
    ASSERT_TRUE(world.RunUntil([] { return SceneObject::Find("uibossborn_3"); }));
    const Ref<SceneObject> window = SceneObject::Find("uibossborn_3");
    const RectTransform& text = RectTransform::Of(window->transform().Find("BossBornText")->sceneObject());
    EXPECT_GT(text.anchoredPosition().x, 300);
    MsgDispatcher::SendMessage(GlobalEventType::REQ_SHOW_WINDOW, {true, false, "Other", Variant(), Variant()});
    ASSERT_TRUE(world.RunUntil([] { return SceneObject::Find("other_0"); }));
    banners.Close({.name = "OTHER"});
    for (int i = 0; i < 10; ++i) world.Frame(0.02f);
    EXPECT_EQ(text.anchoredPosition(), Vec2(0, 256)) << "closing another banner must not stop this one";
    for (int i = 0; i < 20; ++i) world.Frame(0.02f);
    EXPECT_FALSE(window) << "must be destroyed after its fade, although it is still growing";
    EXPECT_FALSE(SceneObject::Find("other_0"));
    banners.UnRegesterEventListener();
}

TEST_F(WindowsTest, TimedObjectIsReplacedByOneOfTheSameName) {
    ShowOspreyObjectManager& objects = ShowOspreyObjectManager::Instance();
    const auto shown = [] { return int(SceneObject::FindComponents<GameObjectDelayDestroy>().size()); };
    objects.CreateUI("Stamp", {.lifeTime = 5});
    objects.DestoryUI("Stamp");
    world.Frames(30, 0.02f);
    EXPECT_EQ(shown(), 0) << "the object was removed before it appeared";
    objects.CreateUI("Stamp", {.lifeTime = 0.1f, .canvasIndex = -1});
    ASSERT_TRUE(world.RunUntil([&] { return shown() == 1; }));
    objects.CreateUI("Stamp", {.lifeTime = 1, .canvasIndex = -1});
    for (int i = 0; i < 10; ++i) world.Frame(0.03f);
    EXPECT_EQ(shown(), 1) << "the end of the first object must not remove the second";
    objects.DestoryUI("Stamp");
    world.Frame(0.02f);
    EXPECT_EQ(shown(), 0);
}

}  // namespace
}  // namespace client
