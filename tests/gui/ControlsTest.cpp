// Cool-downs, radio groups, stage maps, elliptic card lists and animation slots.
#include "client/effects/EffectTypes.h"
#include "client/gui/GUITypes.h"
#include "client/gui/controls/AnimationBindSlot.h"
#include "client/gui/controls/CSGUICoolDown.h"
#include "client/gui/controls/CSGUIEllipseListExtend.h"
#include "client/gui/controls/CSGUIPointLineMap.h"
#include "client/gui/controls/CSGUIRadioGroup.h"
#include "client/gui/controls/Toggles.h"
#include "client/gui/controls/UIApplicationStartup.h"
#include "client/gui/controls/preview/CSGUICodeGenScene.h"
#include "client/gui/controls/preview/UIEnhanceScrollViewHorizontalCardDemo.h"
#include "client/gui/display/DOTweenProxyExtensions.h"
#include "client/gui/kit/CSGUIManager.h"
#include "client/gui/style/UIGraphicStyleStateBriskBehaviour.h"
#include "client/script/LuaFunctionTable.h"
#include "client/tables/Language.h"
#include "client/tables/TableHost.h"
#include "client/ui/UITypes.h"
#include "client/ui/touch/TouchEffect.h"
#include "engine/lua/ScriptState.h"
#include "engine/render/RenderTypes.h"
#include "engine/ui/InterfaceTypes.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/text/TextEffects.h"
#include "engine/ui/text/TextMeshGraphic.h"
#include "tests/engine/ui/TestScreen.h"

namespace client {
namespace {

using testing::ElementsAre;

struct ControlsTest : testing::Test {
    TestScreen screen;
    ScriptState scripts;

    ControlsTest() {
        Tweens::Install(screen.world);
        RegisterRenderTypes();
        RegisterInterfaceTypes();
        RegisterGUITypes();
        RegisterUITypes();
        RegisterEffectTypes();
    }
    void Pass(float seconds) {
        for (float passed = 0; passed < seconds - 0.01f; passed += 0.05f) screen.world.Frame(0.05f);
    }
    SceneObject& Box(const std::string& name, Transform* parent = nullptr) {
        return screen.Add<UIImage>(name, {0, 0, 20, 20}, parent).sceneObject();
    }
    // Creates a window whose script records its calls.
    CSGUIWindowLua& Window(const std::string& name = "window") {
        auto& window = screen.Add<CSGUIWindowLua>(name, {0, 0, 400, 300});
        scripts.Run(R"(told = ""
            table_ = setmetatable({}, {__index = function(_, name)
                return function(self, ...)
                    local parts = {name}
                    for i = 1, select("#", ...) do
                        local value = select(i, ...)
                        if type(value) ~= "userdata" then parts[#parts + 1] = tostring(value) end
                    end
                    told = told .. table.concat(parts, " ") .. ";"
                end
            end}))");
        window.SetScriptObject(std::make_shared<LuaStringMethodTable>(scripts.Table("table_")));
        return window;
    }
    std::string Told() {
        scripts.Run("function Told() local said = told told = '' return said end");
        return scripts.Function("Told").Call<std::string>();
    }
};

TEST_F(ControlsTest, ButtonHeldAtTheEndOfItsCoolDownRestoresItsSize) {
    UIImage& image = screen.Add<UIImage>("skill", {0, 0, 50, 50});
    auto& press = image.sceneObject().AddComponent<TouchEffect>();
    auto& coolDown = image.sceneObject().AddComponent<CSGUICoolDown>();
    PointerEventData finger;
    for (const float held : {0.3f, 0.5f, 1.2f}) {
        coolDown.SetCoolDown(0.3f);
        press.OnPointerDown(finger);
        Pass(held);
        press.OnPointerUp(finger);
        Pass(1);
        EXPECT_NEAR((image.transform().localScale() - Vec3::one).length(), 0, 1e-4) << held;
    }
    image.transform().SetLocalScale(Vec3::zero);
    coolDown.SetCoolDown(0.3f);
    Pass(2);
    press.SetEnabled(false);
    Pass(1);
    EXPECT_EQ(image.transform().localScale(), Vec3::zero)
        << "a button that isn't held must keep the size that scripts have set";
    press.SetEnabled(true);
    for (const float hidden : {0.1f, 0.4f}) {  // The button is hidden during the cool-down, or just after it.
        image.transform().SetLocalScale(Vec3::one);
        press.OnPointerDown(finger);
        coolDown.SetCoolDown(0.3f);
        Pass(hidden);
        image.transform().SetLocalScale(Vec3::zero);
        Pass(0.3f);
        EXPECT_EQ(image.transform().localScale(), Vec3::zero);
        press.OnPointerUp(finger);
        Pass(1);
        EXPECT_EQ(image.transform().localScale(), Vec3::zero);
        EXPECT_FALSE(CSGUICoolDown::Punch(image.transform())) << "an icon without a size must not be animated";
    }
    image.transform().SetLocalScale(Vec3::one);
    press.OnPointerDown(finger);
    Pass(0.3f);
    image.transform().SetLocalScale(Vec3::zero);
    press.SetEnabled(false);
    Pass(0.3f);
    press.SetEnabled(true);
    image.transform().SetLocalScale(Vec3::one * 0.8f);
    coolDown.SetCoolDown(0.3f);
    Pass(2);
    EXPECT_NEAR(image.transform().localScale().x, 0.8f, 1e-4f) << "the press is over and a script has set another size";
}

// Tabs grow while they are pressed, and the click plays another animation of their size.
TEST_F(ControlsTest, TabThatIsPunchedByAClickReturnsToItsSize) {
    const auto chosen = MakeAsset<UIGraphicStyleState>();
    chosen->m_StateName = "chosen";
    chosen->onChangeStateEventMode = UIGraphicStyleState::OnChangeStateAnimationMode::DOTweenPunchScale;
    for (const bool byScript : {false, true}) {
        UIImage& tab = screen.Add<UIImage>("tab", {0, 0, 50, 50});
        auto& press = tab.sceneObject().AddComponent<TouchEffect>();
        auto& style = tab.sceneObject().AddComponent<UIGraphicStyleStateBriskBehaviour>([&](auto& made) {
            made.group = MakeAsset<UIGraphicStyleStateGroup>();
            made.group->states = {chosen};
        });
        PointerEventData finger;
        press.OnPointerDown(finger);
        Pass(0.3f);
        press.OnPointerUp(finger);
        if (byScript)
            DOTweenProxyExtensions::DOPunchScale(tab.transform(), Vec3::one * 0.2f, 1, 5, 1);
        else
            style.Apply("chosen", false, true);
        Pass(1.5f);
        EXPECT_NEAR(tab.transform().localScale().x, 1, 1e-4f) << (byScript ? "by a script" : "by its style");

        tab.transform().SetLocalScale(Vec3::zero);
        style.Apply("chosen", true, true);
        Pass(0.1f);
        tab.transform().SetLocalScale(Vec3::one);
        Pass(1.5f);
        EXPECT_EQ(tab.transform().localScale(), Vec3::one) << "it was hidden when it was chosen";
    }
}

TEST_F(ControlsTest, WindowShownWhileItHidesIsVisible) {
    for (const HideType kind : {HideType::scale, HideType::position, HideType::canvas}) {
        CSGUIWindowLua& window = Window();
        window.hideType = kind;
        window.WindowKillTime = 0;
        Transform& place = window.transform();
        const Vec3 home = place.localPosition();
        Tweens::MoveLocal(place, home, 1).OnComplete([&] { window.SetVisible(true); });
        Pass(0.2f);
        window.SetVisible(false);
        EXPECT_TRUE(window.isVisible());
        EXPECT_EQ(place.localScale(), Vec3::one);
        EXPECT_EQ(place.localPosition(), home);
        if (const Canvas* canvas = window.GetComponent<Canvas>()) EXPECT_TRUE(canvas->enabled());
        DestroyImmediate(window.sceneObject());
    }
}

TEST_F(ControlsTest, AnimationThatIsRewoundInAHiddenWindowStartsFromThereWhenItOpens) {
    for (const HideType kind : {HideType::scale, HideType::position, HideType::canvas, HideType::active}) {
        SceneObject& panel = Box("panel");
        Transform& place = panel.transform();
        const Vec3 home = place.localPosition();
        const Tween slide = Tweens::MoveLocal(place, home + Vec3{100, 0, 0}, 0.2f).SetAutoKill(false);
        Pass(0.3f);
        CSGUIVisibleModule window(panel, kind);
        window.SetVisible(false);
        slide.Rewind();
        Pass(0.1f);
        window.SetVisible(true);
        EXPECT_EQ(place.localPosition(), home) << int(kind);
        EXPECT_EQ(place.localScale(), Vec3::one) << int(kind);
    }
}

TEST_F(ControlsTest, PartHiddenByItsCanvasStaysHiddenWhenItsWindowOpensAgain) {
    CSGUIWindowLua& window = Window();
    auto& part = screen.Add<CSGUIWindowLua>("part", {0, 0, 20, 20}, &window.transform());
    for (CSGUIWindowLua* each : {&window, &part}) {
        each->hideType = HideType::canvas;
        each->WindowKillTime = 0;
    }
    part.SetVisible(false);
    window.SetVisible(false);
    window.SetVisible(true);
    EXPECT_TRUE(window.GetComponent<Canvas>()->enabled());
    EXPECT_FALSE(part.GetComponent<Canvas>()->enabled());
    part.SetVisible(true);
    EXPECT_TRUE(part.GetComponent<Canvas>()->enabled());
}

TEST_F(ControlsTest, PageIsSeenAgainAfterItsWindowGotACanvasWhileItWasMasked) {
    SceneObject& panel = Box("window");
    Canvas& page = Box("page", &panel.transform()).AddComponent<Canvas>();
    CSGUIVisibleModule window(panel, HideType::canvas);
    CSGUIManager::MaskTargetWindow(&panel);
    window.SetVisible(false);
    window.SetVisible(true);
    EXPECT_FALSE(page.enabled());
    CSGUIManager::UnMaskTargetWindow(&panel);
    EXPECT_TRUE(page.enabled());
    CSGUIManager::MaskTargetWindow(&page.sceneObject());
    CSGUIManager::UnMaskTargetWindow(&panel);
    EXPECT_TRUE(page.enabled()) << "the end of a mask is also that of all masks below it";
}

TEST_F(ControlsTest, GroupStaysInPlaceWhenItsCanvasHidesIt) {
    RectTransform& panel = screen.Add<UIImage>("panel", {100, 100, 200, 80}).rectTransform();
    SceneObject& group = SceneObject::Create("group without a rectangle", &panel);
    RectTransform& corner = SceneObject::Create("corner", &group.transform()).AddComponent<RectTransform>();
    corner.SetAnchors({0, 1}, {0, 1});
    const Vec3 before = corner.position();
    for (const bool isShown : {false, true}) {
        CSGUIVisibleModule::Apply(group, HideType::canvas, isShown);
        EXPECT_EQ(group.transform().position(), panel.position()) << isShown;
        EXPECT_EQ(corner.position(), before) << isShown;
    }
}

TEST_F(ControlsTest, CoolDownEndsOnce) {
    TableHost::GetLanguage = [](const std::string& key) { return std::optional(key.substr(9) + " {0:F0}"); };
    Language::Init();
    UIImage& image = screen.Add<UIImage>("icon", {0, 0, 50, 50});
    TextMeshGraphic& words = screen.Add<TextMeshGraphic>("words", {0, 0, 50, 50});
    auto& coolDown = SceneObject::Create("skill").AddComponent<CSGUICoolDown>([&](CSGUICoolDown& made) {
        made.coolDownImage = &image;
        made.coolDownText = &words;
        made.coolDownTextStyle = CoolDownTextStyle::Backward;
        made.coolDownID = "leap";
    });
    std::string ended;
    coolDown.SetCoolDownEndDelegate([&](const std::string& id) {
        ended += id;
        // Starts the next cool-down inside the callback for the end of the first.
        if (ended == "leap") coolDown.SetCoolDown(0.5f);
    });
    Pass(0.1f);
    EXPECT_EQ(ended, "") << "no cool-down was started";
    coolDown.SetCoolDown(0.25f, 8);
    EXPECT_EQ(image.fillAmount(), 0.25f);
    EXPECT_EQ(words.text(), "backward_sec 6");
    Time::SetScale(0);
    Pass(4.5f);
    EXPECT_NEAR(image.fillAmount(), 1.5f / 8, 0.01f) << "a paused game must not stop the cool-down";
    Pass(1);
    EXPECT_EQ(words.text(), "backward_sec 1") << "the text must stay for the last second";
    Pass(0.55f);
    EXPECT_EQ(ended, "leap");
    EXPECT_TRUE(coolDown.IsCoolingDown());
    Time::SetScale(1);
    Pass(2);
    EXPECT_EQ(ended, "leapleap");
    EXPECT_EQ(image.fillAmount(), 0);
    EXPECT_EQ(words.text(), "");
    EXPECT_NEAR((coolDown.transform().localScale() - Vec3::one).length(), 0, 1e-4);

    const std::pair<float, const char*> units[] = {
        {99, "backward_sec 99"}, {150, "backward_min 3"}, {7200, "backward_hour 2"}, {172800, "backward_day 2"}};
    for (const auto& [seconds, text] : units) {
        coolDown.SetCoolDown(seconds);
        EXPECT_EQ(words.text(), text);
    }
    coolDown.Reset();
    EXPECT_FALSE(coolDown.IsCoolingDown());
    coolDown.SetCoolDown(0);
    Pass(0.1f);
    EXPECT_EQ(ended, "leapleapleap") << "a cool-down of 0 must end at once";
    coolDown.coolDownDuration = 8;
    coolDown.coolDownEnd = Time::exactUnscaledTime() + 4;
    Pass(0.1f);
    EXPECT_NEAR(image.fillAmount(), 0.5f, 0.02f) << "scripts may set the times themselves";
    TableHost::GetLanguage = nullptr;
}

TEST_F(ControlsTest, RadioGroupSelectsOneItem) {
    std::vector<Ref<Transform>> items;
    for (int i = 0; i < 2; ++i) {
        SceneObject& item = Box("item");
        screen.Add<Text>("text", {0, 0, 20, 20}, &item.transform()).sceneObject().AddComponent<Outline>();
        items.emplace_back(&item.transform());
    }
    auto& group = SceneObject::Create("group").AddComponent<CSGUIRadioGroup>([&](CSGUIRadioGroup& made) {
        made.RadioItemList = items;
        made.selecteSprite = Sprite::Make(&Texture::white());
        made.textMode = eTextColorMode::eText;
        made.SelectedTextColor = made.SelectedTextOutlineColor = Color::red;
    });
    auto marked = [&](size_t i) { return items[i]->GetComponent<UIImage>()->overrideSprite() != nullptr; };
    auto text = [&](size_t i) { return items[i]->sceneObject().GetComponentInChildren<Text>(); };
    group.OnRadioButtonClick(0);
    group.OnRadioButtonClick(1);
    EXPECT_FALSE(marked(0));
    EXPECT_TRUE(marked(1));
    EXPECT_EQ(text(0)->color(), Color::white);
    EXPECT_EQ(text(1)->color(), Color::red);
    EXPECT_EQ(text(1)->GetComponent<Outline>()->effectColor(), Color::red);
    EXPECT_THROW(group.SetRadio(2), OutOfRange);
    group.SetRadio(-1);
    EXPECT_FALSE(marked(1));
    group.textMode = eTextColorMode::eTMP;
    auto& mesh = SceneObject::Create("mesh", items[0].get()).AddComponent<TextMeshGraphic>();
    mesh.sceneObject().AddComponent<Outline>().SetEffectColor(Color::black);
    group.SetRadio(0);
    EXPECT_EQ(mesh.color(), Color::red);
    EXPECT_EQ(mesh.GetComponent<Outline>()->effectColor(), Color::black) << "text meshes keep their outlines";

    SceneObject& mark = Box("mark");
    auto& over =
        SceneObject::Create("over").AddComponent<CSGUIRadioGroupOverLayer>([&](CSGUIRadioGroupOverLayer& made) {
            made.RadioItemList = items;
            made.SelectTransfrom = &mark.transform();
        });
    over.SetRadio(1);
    EXPECT_EQ(mark.transform().parent(), items[1].get());
    EXPECT_EQ(mark.transform().siblingIndex(), 0);
    over.SetRadio(-1);
    EXPECT_FALSE(mark.activeSelf());
}

TEST_F(ControlsTest, TogglesCallTheirWindowsScript) {
    CSGUIWindowLua& window = Window();
    Box("first", &window.transform());
    SceneObject &second = Box("second", &window.transform()), &on = Box("on"), &off = Box("off");
    auto& toggle = second.AddComponent<CSGUIToggleActiveSprite>([&](CSGUIToggleActiveSprite& made) {
        made.m_ActiveObj = &on;
        made.m_NoActiveObj = &off;
        made.CallFuncActive = "On";
        made.CallFuncNoActive = "Off";
        made.m_GetActiveWindowInRuntime = true;
    });
    toggle.SetActiveImage(true);
    EXPECT_TRUE(on.activeSelf() && !off.activeSelf());
    toggle.SetActiveImage(false);
    EXPECT_TRUE(!on.activeSelf() && off.activeSelf());
    EXPECT_EQ(Told(), "On 1;Off 1;");

    auto& box =
        second.AddComponent<CSGUICheckBox>([&](CSGUICheckBox& made) { made.OverlayTransform = &on.transform(); });
    std::vector<bool> told;
    box.OnCheckCallback.Add([&](bool checked) { told.push_back(checked); });
    PointerEventData click;
    box.OnPointerClick(click);
    box.SetCheck(false);
    box.OnPointerClick(click);
    EXPECT_THAT(told, ElementsAre(true, true));
}

TEST_F(ControlsTest, StageMapDrawsPointsAndLines) {
    CSGUIWindowLua& window = Window();
    SceneObject &point = Box("point"), &line = Box("line"), &paper = Box("paper");
    auto& map = window.sceneObject().AddComponent<CSGUIPointLineMap>([&](CSGUIPointLineMap& made) {
        made.Context = &paper.transform();
        made.Point = &point;
        made.Line = &line;
        made.winlua = &window;
    });
    auto lay = [&](const std::vector<Vec2>& points, int active) {
        DataPropList bags;
        for (const Vec2& each : points) {
            bags.push_back(std::make_shared<DataProp>());
            (*bags.back())[1] = int(each.x);
            (*bags.back())[2] = int(each.y);
        }
        map.SetPointData(bags, active);
    };
    lay({{0, 0}, {100, 0}, {100, 100}, {0, 100}}, 2);
    EXPECT_EQ(Told(),
              "MapLineCall 1 true;MapPointCall 1 true;MapLineCall 2 false;MapPointCall 2 true;MapLineCall 3 false;"
              "MapPointCall 3 false;MapPointCall 4 false;");
    struct Case {
        Vec2 middle;
        float angle;
    };
    const Case lines[] = {{{50, 0}, 270}, {{100, 50}, 0}, {{50, 100}, 90}};
    for (int i = 0; i < 3; ++i) {
        const RectTransform& rect = RectTransform::Of(*map.GetElement(i, false));
        EXPECT_EQ(rect.anchoredPosition(), lines[i].middle) << i;
        EXPECT_NEAR(std::remainder(rect.localEulerAngles().z - lines[i].angle, 360.0f), 0, 1e-3) << i;
        EXPECT_FLOAT_EQ(rect.size().y, 100) << i;
    }
    map.SetHL(3);
    EXPECT_EQ(Told(), "MapLineCall 2 true;MapPointCall 3 true;");
    lay({{0, 0}, {100, 0}}, 1);
    EXPECT_TRUE(map.GetElement(1, true)->activeSelf());
    EXPECT_FALSE(map.GetElement(2, true)->activeSelf());
    EXPECT_FALSE(map.GetElement(1, false)->activeSelf());
    EXPECT_EQ(map.GetElement(9, true), nullptr);
    map.isWidth = true;
    lay({{0, 0}, {0, 100}}, 1);
    EXPECT_NEAR(RectTransform::Of(*map.GetElement(0, false)).localEulerAngles().z, 90, 1e-3);

    Told();
    map.isCoroutine = true;
    lay(std::vector<Vec2>(25), 12);
    auto shown = [&] {
        int count = 0;
        for (int i = 0; i < 25; ++i) count += map.GetElement(i, true) && map.GetElement(i, true)->activeSelf();
        return count;
    };
    EXPECT_EQ(shown(), 13) << "expected the stages 10 to 20 and two earlier ones";
    Pass(0.6f);
    EXPECT_EQ(shown(), 25);

    lay(std::vector<Vec2>(30), 0);
    window.sceneObject().SetActive(false);
    Pass(0.1f);
    window.sceneObject().SetActive(true);
    Pass(1.5f);
    EXPECT_TRUE(map.GetElement(29, true)) << "a path must be completed even if its window was hidden meanwhile";
}

TEST_F(ControlsTest, CardsMoveAlongAnEllipse) {
    SceneObject &card = Box("card"), &back = Box("back"), &front = Box("front");
    auto& list = SceneObject::Create("list").AddComponent<CSGUIEllipseList>([&](CSGUIEllipseList& made) {
        made.m_Prefab = &card;
        made.m_BackParentNode = &RectTransform::Of(back);
        made.m_FrontParentNode = &RectTransform::Of(front);
        made.m_Width = 200;
        made.m_Height = 50;
        made.m_CreateCount = 4;
    });
    int rested = 0;
    list.onScrollSelect.listeners.Add([&] { ++rested; });
    list.IntializeEditor();
    auto inFront = [&](int index) {
        const RectTransform& rect = RectTransform::Of(*list.GetItemByIndex(index));
        return (rect.anchoredPosition() - Vec2{0, -50}).length() < 0.01f && rect.localScale() == Vec3::one &&
               rect.parent() == &front.transform();
    };
    EXPECT_TRUE(inFront(1));
    EXPECT_EQ(list.GetItemByIndex(3)->transform().parent(), &back.transform());
    EXPECT_FLOAT_EQ(list.GetItemByIndex(3)->transform().localScale().x, 0.6f);
    EXPECT_FLOAT_EQ(list.GetItemByIndex(3)->GetComponent<CanvasGroup>()->alpha(), 0.3f);
    EXPECT_THROW(list.GetItemByIndex(5), OutOfRange);
    list.JumpToIndex(3);
    screen.world.Frame(0.05f);
    EXPECT_TRUE(inFront(3));

    const uint32_t place = list.GetItemByIndex(3)->transform().version();
    Pass(0.2f);
    EXPECT_EQ(list.GetItemByIndex(3)->transform().version(), place)
        << "nothing must be redrawn while the list is at rest";

    // Scroll positions before and after scrolling to the first card by the shorter way.
    const std::pair<float, float> ways[] = {{1.9f, 2}, {0.1f, 0}, {-0.3f, 2}};
    for (const auto& [from, to] : ways) {
        list.m_Scroll_x = from;
        list.ScrollToIndex(1);
        Pass(0.5f);
        EXPECT_FLOAT_EQ(list.m_Scroll_x, to) << from;
        EXPECT_TRUE(inFront(1));
    }
    auto drag = [&](float last) {
        PointerEventData finger;
        finger.position = finger.pressPosition = {100, 0};
        list.OnBeginDrag(finger);
        finger.position.x = 200;
        list.OnDrag(finger);
        finger.position.x += last;
        list.OnEndDrag(finger);
    };
    const float before = list.m_Scroll_x;
    drag(10);
    EXPECT_EQ(rested, 1) << "a slow drag must not count as a flick";
    EXPECT_FLOAT_EQ(list.m_Scroll_x, before + 0.1f);
    drag(10.5f);
    EXPECT_EQ(rested, 1);
    Pass(1.2f);
    EXPECT_EQ(rested, 2);
    EXPECT_GT(list.m_Scroll_x, before + 0.2f);
    PointerEventData thumb, other;
    other.pointerId = 1;
    list.OnBeginDrag(thumb);
    thumb.position.x = 300;
    list.OnDrag(thumb);
    const float turned = list.m_Scroll_x;
    list.OnBeginDrag(other);
    list.OnDrag(other);
    list.OnEndDrag(other);
    list.OnDrag(thumb);
    EXPECT_FLOAT_EQ(list.m_Scroll_x, turned) << "a second touch must not turn the list";
    list.OnEndDrag(thumb);
    list.IntializeEditor();
    EXPECT_EQ(front.transform().childCount() + back.transform().childCount(), 4) << "the old cards must be removed";
    list.m_Height = 0;
    screen.world.Frame(0.05f);
    EXPECT_EQ(list.GetItemByIndex(1)->transform().localScale().x, list.GetItemByIndex(1)->transform().localScale().x);
}

TEST_F(ControlsTest, AnimationSlotsAdoptTheNamedElementsAsChildren) {
    CSGUIWindowLua &outer = Window("outer"), &inner = Window("inner");
    inner.transform().SetParent(&outer.transform());
    SceneObject &badge = Box("badge", &outer.transform()), &gem = Box("gem", &inner.transform());
    outer.ChildTransformArray = {&badge.transform()};
    inner.ChildTransformArray = {&gem.transform()};
    std::vector<SlotInfo> places;
    for (const char* key : {"gem", "badge"})
        places.push_back({key, &RectTransform::Of(Box("place", &inner.transform())), nullptr});
    auto slots = [&](SearchType search, BindTiming when) -> AnimationBindSlotAuto& {
        return inner.sceneObject().AddComponent<AnimationBindSlotAuto>([&](AnimationBindSlotAuto& made) {
            made.slots = places;
            made.searchType = search;
            made.bindTimeing = when;
        });
    };
    AnimationBindSlotAuto& later = slots(SearchType::Nearest, BindTiming::Custom);
    EXPECT_NE(gem.transform().parent(), places[0].Value.get());
    later.BindSlots();
    EXPECT_EQ(gem.transform().parent(), places[0].Value.get());
    EXPECT_THAT(screen.world.TakeComplaints(),
                ElementsAre("没有找到指定名称的孩子badge，请检查孩子名字或选择其他查找类型"));
    slots(SearchType::All, BindTiming::Awake);
    EXPECT_EQ(badge.transform().parent(), places[1].Value.get());

    later.AddToSlots(0, &RectTransform::Of(badge), 3, 4, false);
    EXPECT_EQ(places[0].Value->childCount(), 2);
    later.AddToSlots(0, &RectTransform::Of(badge), 5, 6, true);
    EXPECT_EQ(places[0].Value->childCount(), 1);
    EXPECT_EQ(badge.transform().localPosition(), (Vec3{5, 6, 0})) << "the element was in its slot already";
    EXPECT_THROW(later.AddToSlots(7, nullptr, 0, 0, true), OutOfRange);
}

TEST_F(ControlsTest, LoadingWindowClosesOnRequest) {
    Ref<SceneObject> loading = &screen.Add<CSGUIWindowLua>("loading", {0, 0, 20, 20}).sceneObject();
    loading->AddComponent<UIApplicationStartup>();
    UIApplicationStartup::Instance()->CloseUI();
    Pass(0.1f);
    EXPECT_FALSE(loading);
    EXPECT_EQ(UIApplicationStartup::Instance(), nullptr);
}

TEST_F(ControlsTest, DemoFillsAListWithCards) {
    auto& scroll = screen.Add<ScrollRect>("list", {0, 0, 200, 300});
    scroll.content = &screen.Add<UIImage>("content", {0, 0, 200, 300}, &scroll.transform()).rectTransform();
    auto& list = scroll.sceneObject().AddComponent<RecyclingList>();
    auto& demo = scroll.sceneObject().AddComponent<UIEnhanceScrollViewHorizontalCardDemo>([&](auto& made) {
        made.NumberOfCells = 50;
        made.CellHeight = 60;
        made.FocusTween = true;
        made.CellViewPrefabs = {&Box("card").template AddComponent<ListCell>()};
    });
    Pass(0.2f);
    EXPECT_EQ(list.GetCellViewAtDataIndex(1)->GetComponent<UIImage>()->color(), (Color{0, 1, 0, 1}));
    demo.jumpToDataIndex = 30;
    demo.Jump();
    Pass(0.2f);
    ASSERT_TRUE(list.GetCellViewAtDataIndex(30));
    EXPECT_EQ(list.GetCellViewAtDataIndex(30)->name(), "30");
}

TEST_F(ControlsTest, TabsWorkWithoutTheirScripts) {
    CSGUIWindowLua& window = Window();
    SceneObject& bar = Box("bar", &window.transform());
    bar.AddComponent<ToggleGroup>();
    SceneObject &tab = Box("TabButton"), &goods = Box("goods"), &pets = Box("pets");
    tab.AddComponent<Toggle>();
    window.TransformPrefabArray = {&goods.transform(), &tab.transform()};
    auto show = [](const char* label, SceneObject& what) {
        TabOperation operation;
        operation.opCode = TabOperationCode::ShowWindow;
        operation.SetWindowObject(&what);
        return CSGUICodeGenTabConfig{label, {operation}};
    };
    SceneObject& scene = SceneObject::Create("preview");
    auto& tabs = scene.AddComponent<CSGUICodeGenTab>([&](CSGUICodeGenTab& made) {
        made.targetGameObject = &window.sceneObject();
        made.tabList = {show("Goods", goods), show("Pets", pets)};
    });
    scene.AddComponent<CSGUICodeGenScene>([&](CSGUICodeGenScene& made) { made.tabs = {&tabs}; });
    EXPECT_TRUE(goods.activeSelf() && !pets.activeSelf());
    bar.transform().Child(1).GetComponent<Toggle>()->SetIsOn(true);
    EXPECT_TRUE(!goods.activeSelf() && pets.activeSelf());
    EXPECT_EQ(tabs.tabList[1].tabOperations[0].showWindowName, "pets");
}

}  // namespace
}  // namespace client
