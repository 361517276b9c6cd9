// Presses, held buttons, drags, and controls that act by themselves.
#include "client/frame/GameFrame.h"
#include "client/gui/GUITypes.h"
#include "client/gui/masks/CSGUIMaskManager.h"
#include "client/gui/masks/GUIMasks.h"
#include "client/gui/widgets/CSGUITimeoutController.h"
#include "client/gui/widgets/TextComponentCache.h"
#include "client/gui/windows/CSGUIWindowLua.h"
#include "client/ui/UITypes.h"
#include "client/ui/touch/CSGUIButtonPressEventHandler.h"
#include "client/ui/touch/CSGUIClicker.h"
#include "client/ui/touch/CSGUIDragMoveItem.h"
#include "engine/render/RenderTypes.h"
#include "engine/tween/Tween.h"
#include "engine/ui/InterfaceTypes.h"
#include "engine/ui/events/EventSystem.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

struct HandlersTest : testing::Test {
    TestWorld world;
    std::string told;
    PointerEventData finger, second;

    HandlersTest() {
        Tweens::Install(world);
        RegisterRenderTypes();
        RegisterInterfaceTypes();
        RegisterGUITypes();
        RegisterUITypes();
        finger.pointerId = 0;
        second.pointerId = 1;
    }
    std::function<void()> Tell(const std::string& word) {
        return [this, word] { told += word + " "; };
    }
    std::string Told() { return std::exchange(told, {}); }
};

TEST_F(HandlersTest, LongPressSuppressesTheClick) {
    CSGUIClicker& card = SceneObject::Create("card").AddComponent<CSGUIClicker>();
    card.OnDownEvent.Add(Tell("down"));
    card.OnUpEvent.Add(Tell("up"));
    card.OnClickEvent.Add(Tell("click"));
    card.OnLongPress.Add(Tell("long"));
    auto release = [&] {
        card.OnPointerUp(finger);
        card.OnPointerClick(finger);
        card.OnPointerExit(finger);
    };
    card.OnPointerDown(finger);
    release();
    EXPECT_EQ(Told(), "down up click ");
    card.OnPointerDown(finger);
    world.Frame(0.3f);
    card.OnPointerDown(second);
    world.Frame(0.3f);
    world.Frame(1);
    release();
    EXPECT_EQ(Told(), "down down long up ") << "a second finger doesn't restart the long press";
    card.OnPointerDown(finger);
    world.Frame(0.6f);
    card.OnPointerExit(finger);  // The finger leaves the control and returns.
    release();
    EXPECT_EQ(Told(), "down long up ");
    card.OnPointerDown(finger);
    release();
    EXPECT_EQ(Told(), "down up click ") << "the next click counts again";
    card.OnPointerDown(finger);
    card.SetEnabled(false);
    card.SetEnabled(true);
    world.Frame(1);
    EXPECT_EQ(Told(), "down up ");
}

TEST_F(HandlersTest, HeldControlIsReleasedWhenItIsDeactivated) {
    auto& sword = SceneObject::Create("sword").AddComponent<CSGUIClickHandler>();
    sword.OnDownEvent.Add(Tell("down"));
    sword.OnUpEvent.Add(Tell("up"));
    sword.OnPointerDown(finger);
    sword.sceneObject().SetActive(false);
    EXPECT_EQ(Told(), "down up ");
    sword.sceneObject().SetActive(true);
    sword.OnPointerUp(finger);
    EXPECT_EQ(Told(), "");
    sword.OnPointerDown(finger);
    sword.OnPointerUp(finger);
    sword.sceneObject().SetActive(false);
    EXPECT_EQ(Told(), "down up ");
}

TEST_F(HandlersTest, HeldButtonCountsInGrowingSteps) {
    auto& plus = SceneObject::Create("plus").AddComponent<CSGUIButtonPressEventHandler>();
    std::map<int, int> steps;
    plus.OnPressingCallback.Add([&](int step) { ++steps[step]; });
    plus.OnPointerDown(finger);
    world.Frames(125, 0.02f);  // 2.5 seconds pass.
    plus.OnPointerUp(finger);
    world.Frames(50);
    EXPECT_EQ(steps.size(), 3u);
    EXPECT_NEAR(steps[1], 9, 2);
    EXPECT_NEAR(steps[10], 8, 2);
    EXPECT_NEAR(steps[20], 4, 2);
}

TEST_F(HandlersTest, DropReachesOnlyTheFirstTarget) {
    auto box = [](const std::string& name, float x) -> RectTransform& {
        RectTransform& made = RectTransform::Of(SceneObject::Create(name));
        made.SetPosition({x, 0, 0});
        made.SetSizeDelta({50, 50});
        return made;
    };
    // The controls need a registered UI camera, though this test doesn't use it.
    GameFrame::UICamera.AddCamera(&SceneObject::Create("eye").AddComponent<Camera>());
    auto& item = box("item", 0).sceneObject().AddComponent<CSGUIDragMoveItem>();
    item.m_MoveItem = &box("picture", 0);
    item.SetListTargetRectTrans(
        {&RectTransform::Of(item.sceneObject()), &box("far", 500), &box("a", 200), &box("b", 220)});
    item.OnOverlapsAction = [&](int target) { told += std::to_string(target) + " "; };
    item.OnClickAction = Tell("click");
    auto drag = [&](float x) {
        item.OnBeginDrag(finger);
        finger.position = {x, 0};
        item.OnDrag(finger);
        item.OnPointerClick(finger);
        item.OnEndDrag(finger);
    };
    drag(210);
    EXPECT_EQ(Told(), "2 ");
    finger.Use();  // The event system does this when a phone call interrupts the drag.
    drag(210);
    EXPECT_EQ(Told(), "");
    finger.used = false;
    drag(350);
    EXPECT_EQ(Told(), "");
    item.OnPointerClick(finger);
    EXPECT_EQ(Told(), "click ");

    const auto goesOffUnderTheFinger = [&](Component& dragged) {
        finger.dragging = true;
        dragged.SetEnabled(false);
        dragged.SetEnabled(true);
    };
    item.OnEndDragAction = Tell("end");
    item.OnBeginDrag(finger);
    finger.position = {210, 0};
    item.OnDrag(finger);
    goesOffUnderTheFinger(item);
    EXPECT_EQ(item.m_MoveItem->localScale(), Vec3::zero);
    EXPECT_EQ(Told(), "end ");
    item.OnPointerClick(finger);
    item.OnEndDrag(finger);
    EXPECT_EQ(Told(), "") << "an interrupted drag is no click, and nothing is dropped";
    finger.dragging = false;
    item.OnPointerClick(finger);
    EXPECT_EQ(Told(), "click ");

    auto& listeners = SceneObject::Create("map").AddComponent<CSGUIDragListeners>();
    listeners.OnClick.Add(Tell("tap"));
    listeners.OnBeginDrag(finger);
    listeners.OnPointerClick(finger);
    listeners.OnEndDrag(finger);
    EXPECT_EQ(Told(), "");
    listeners.OnPointerClick(finger);
    EXPECT_EQ(Told(), "tap ");
    listeners.OnBeginDrag(finger);
    goesOffUnderTheFinger(listeners);
    listeners.OnPointerClick(finger);
    EXPECT_EQ(Told(), "");
    finger.dragging = false;
    listeners.OnPointerClick(finger);
    EXPECT_EQ(Told(), "tap ");
}

TEST_F(HandlersTest, TwoFingersDropTheirOwnItems) {
    const auto box = [](const std::string& name, float x) -> RectTransform& {
        RectTransform& made = RectTransform::Of(SceneObject::Create(name));
        made.SetPosition({x, 0, 0});
        made.SetSizeDelta({50, 50});
        return made;
    };
    RectTransform& picture = box("picture", -500);
    const std::vector<RectTransform*> slots{&box("closed", 200), &box("shrunk", 200), &box("a", 200), &box("b", 400)};
    slots[0]->sceneObject().SetActive(false);
    slots[1]->SetLocalScale(Vec3::zero);
    const auto add = [&](const std::string& name) -> CSGUIDragMoveItem& {
        return box(name, 0).sceneObject().AddComponent<CSGUIDragMoveItem>([&](CSGUIDragMoveItem& made) {
            made.m_MoveItem = &picture;  // All items share one picture.
            made.SetListTargetRectTrans(slots);
            made.OnOverlapsAction = [this, name](int target) { told += fmt::format("{} on {} ", name, target); };
        });
    };
    CSGUIDragMoveItem &sword = add("sword"), &shield = add("shield");
    const auto drag = [](CSGUIDragMoveItem& item, PointerEventData& by, float x) {
        item.OnBeginDrag(by);
        by.position = {x, 0};
        item.OnDrag(by);
    };
    drag(sword, finger, 190);
    drag(shield, second, 410);
    sword.OnEndDrag(finger);
    EXPECT_EQ(Told(), "sword on 2 ") << "the first visible target at this place";
    shield.OnDrag(second);
    EXPECT_EQ(picture.localScale(), Vec3::one);
    shield.OnEndDrag(second);
    EXPECT_EQ(Told(), "shield on 3 ");

    drag(sword, finger, 190);
    drag(sword, second, 410);
    sword.OnEndDrag(second);
    EXPECT_EQ(Told(), "") << "another finger on the dragged item changes nothing";
    sword.OnEndDrag(finger);
    EXPECT_EQ(Told(), "sword on 2 ");

    sword.OnDragAction = [] { throw BadArgument("a slip in a script"); };
    EXPECT_THROW(drag(sword, finger, 410), BadArgument);
    sword.OnEndDrag(finger);
    EXPECT_EQ(Told(), "sword on 3 ") << "the item drops where its picture was seen";
}

TEST_F(HandlersTest, TimeoutButtonClicksItself) {
    SceneObject& object = SceneObject::Create("question");
    Button& button = object.AddComponent<Button>();
    button.onClick.Add(Tell("yes"));
    auto& timeout = object.AddComponent<CSGUIButtonTimeoutController>([&](auto& made) {
        made.m_target = &button;
        made.m_time_inteval = 1;
        made.m_count_max = 2;
        made.m_autostart = true;
    });
    world.Frame(5);
    EXPECT_EQ(Told(), "yes ") << "at most once in a frame, however long it is";
    world.Frames(5, 0.6f);
    EXPECT_EQ(Told(), "yes ");
    timeout.sceneObject().SetActive(false);
    timeout.sceneObject().SetActive(true);
    world.Frame(1);
    EXPECT_EQ(Told(), "yes ") << "the timeout starts again when the button is shown again";
    auto& window = SceneObject::Create("window").AddComponent<CSGUIWindowLua>();
    object.transform().SetParent(&window.transform());
    window.WindowKillTime = 2;
    window.SetVisible(false);
    world.Frames(5, 0.6f);
    EXPECT_EQ(Told(), "") << "the player has closed the question, whose window disappears slowly";
    window.SetVisible(true);
    world.Frame(1);
    EXPECT_EQ(Told(), "yes ");
    auto& masks = SceneObject::Create("masks").AddComponent<CSGUIMaskManager>();
    window.sceneObject().AddComponent<GUIMaskByScale>([](auto& made) { made.windowType = 1; });
    world.Frame(1);
    EXPECT_EQ(Told(), "yes ");
    masks.MaskWindow(1);
    masks.UnMaskWindow(1);
    world.Frame(1);
    EXPECT_EQ(Told(), "") << "a cut-scene must not let it answer once more";
}

TEST_F(HandlersTest, BothKindsOfTextComponentAreFound) {
    SceneObject& label = SceneObject::Create("label");
    label.AddComponent<UIImage>();
    SceneObject& below = SceneObject::Create("below", &label.transform());
    below.AddComponent<TextMeshGraphic>();
    below.SetActive(false);
    TextComponentCache found = TextComponentCacheUtils::GetTextComponentCache(label.transform());
    EXPECT_EQ(found.cacheType(), CacheType::TextMeshProOsprey);
    SceneObject::Create("plain", &label.transform()).AddComponent<Text>();
    found = TextComponentCacheUtils::GetTextComponentCache(label.transform());
    EXPECT_EQ(found.cacheType(), CacheType::Text);
    found.any()->SetText("12 coins");
    EXPECT_EQ(found.text()->text(), "12 coins");
    EXPECT_EQ(TextComponentCacheUtils::GetTextComponentCache(SceneObject::Create("bare").transform()).any(), nullptr);
    EXPECT_THAT(world.TakeComplaints(), testing::ElementsAre("Unable to find any MaskableGraphic in bare "));
}

}  // namespace
}  // namespace client
