#include "client/gui/display/TweenProxy.h"

#include "client/gui/display/DOTweenProxyExtensions.h"
#include "client/gui/kit/CSGUIManager.h"
#include "client/gui/windows/CSGUIWindowLua.h"
#include "engine/core/Errors.h"
#include "engine/ui/InterfaceTypes.h"
#include "tests/script/ScriptWorld.h"

namespace client {
namespace {

struct TweenProxyTest : testing::Test {
    ScriptWorld client;
    Transform& door = SceneObject::Create("door").transform();
    TweenProxyTest() {
        RegisterInterfaceTypes();
        Tweens::Install(client.world);
        client.Start();
        client.Run("Start = DOTweenProxyExtensions log = '' function Note() log = log .. 'done ' end");
        ScriptState::current().Set("door", &door);
    }
    ~TweenProxyTest() { Tweens::Clear(); }
};

TEST_F(TweenProxyTest, ScriptsStartAndControlTweens) {
    client.Run("move = Start.DOLocalMoveX(door, 4, 1, false) move:SetEase(1) move:OnComplete(Note)");
    const int id = client.Eval<int>("move.id");
    client.world.Frame(0.5f);
    EXPECT_FLOAT_EQ(door.localPosition().x, 2);
    EXPECT_TRUE(
        client.Eval<bool>("move:IsPlaying() and move:ElapsedPercentage(true) == 0.5 and not move:IsComplete()"));
    EXPECT_EQ(client.Eval<int>("Start.DOPause(door)"), 1);
    client.world.Frame(0.5f);
    client.Run("move:Complete()");
    EXPECT_EQ(client.Eval("log"), "done ");
    EXPECT_FLOAT_EQ(door.localPosition().x, 4);
    // The tween has ended; its proxy must not affect any later tween.
    client.Run("other = Start.DOScale(door, 2, 1) move:Kill(true) move:Restart(true)");
    EXPECT_TRUE(client.Eval<bool>(
        "move:IsTweenKilled() and move:IsComplete() and move:IsInitialized() and not move:IsPlaying()"));
    EXPECT_TRUE(client.Eval<bool>("move:Duration(true) == 0 and #move:PathGetDrawPoints(5) == 0"));
    EXPECT_EQ(client.Eval<int>("other.id"), id + 1);

    client.Run(R"(all = SequenceProxy.New() all:Append(Start.DOLocalMove(door, Vector3.New(0, 0, 0), 1, false))
        all:Join(Start.DOLookAt(door, Vector3.New(9, 9, 0), 1, 4)) all:AppendCallback(Note))");
    client.world.Frames(3, 0.5f);
    EXPECT_EQ(door.localPosition(), Vec3::zero);
    EXPECT_NEAR(Angle(door.forward(), Vec3::right), 0, 0.1f);
    EXPECT_EQ(client.Eval("log"), "done done ");
}

TEST_F(TweenProxyTest, WindowControlsAndEndsTweensHandedToItByScripts) {
    auto& window = SceneObject::Create("bag").AddComponent<CSGUIWindowLua>();
    ScriptState::current().Set("window", &window);
    client.Run("id = window:AddTweenProxyToCache(Start.DOLocalMoveX(door, 4, 1, false))");
    client.Run("window:SetTweennerProxySetLoops(id, 3, 1) window:StopTweenProxyWidthId(id)");
    EXPECT_TRUE(Tweens::Matching().empty());
    client.Run("window:AddTweenProxyToCache(Start.DOScale(door, 2, 9))");
    DestroyImmediate(window.sceneObject());
    EXPECT_TRUE(Tweens::Matching().empty());
}

TEST_F(TweenProxyTest, CacheForgetsEndedTweensAndKillsTheRest) {
    DOTweenProxyCache cache;
    const int first = cache.AddTweenProxyToCache(DOTweenProxyExtensions::DOLocalMoveY(door, 1, 1, false));
    const int second = cache.AddTweenProxyToCache(DOTweenProxyExtensions::DOScale(door, 3, 2));
    const int jump = cache.AddTweenProxyToCache(DOTweenProxyExtensions::DOJump(door, {5, 0, 0}, 1, 1, 9, false));
    EXPECT_THROW(cache.SetTweennerProxySetLoops(jump, 2, LoopType::Yoyo), WrongType);
    EXPECT_FALSE(cache.GetTweennerProxy(jump));
    cache.KillTweenProxyWithId(jump, false);
    client.world.Frame(1);
    EXPECT_FALSE(cache.GetTweennerProxy(first)) << "this tween has ended by itself";
    std::shared_ptr<TweenerProxy> kept = cache.GetTweennerProxy(second);
    ASSERT_TRUE(kept);
    cache.KillAllTweenProxy();
    EXPECT_TRUE(kept->IsTweenKilled());
    EXPECT_TRUE(Tweens::Matching().empty());
}

TEST_F(TweenProxyTest, ScriptsReachTheRootOfTheInterface) {
    auto& root = SceneObject::Create("GUI_ROOT").AddComponent<CSGUIManager>();
    Canvas& canvas = SceneObject::Create("bag").AddComponent<Canvas>();
    Canvas& page = SceneObject::Create("a page that its script has hidden", &canvas.transform()).AddComponent<Canvas>();
    page.SetEnabled(false);
    ScriptState::current().Set("bag", &canvas.sceneObject());
    EXPECT_EQ(client.Eval<CSGUIManager*>("CSGUI.CSGUIManager.Instance"), &root);
    client.Run("CSGUI.CSGUIManager.MaskTargetWindow(bag)");
    EXPECT_FALSE(canvas.enabled());
    client.Run("CSGUI.CSGUIManager.UnMaskTargetWindow(bag)");
    EXPECT_TRUE(canvas.enabled());
    EXPECT_FALSE(page.enabled());
}

}  // namespace
}  // namespace client
