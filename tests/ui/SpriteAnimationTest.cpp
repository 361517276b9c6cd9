#include "client/gui/GUITypes.h"
#include "client/ui/UITypes.h"
#include "client/ui/sprites/SpriteAnimationPlayer.h"
#include "client/ui/sprites/SpriteConfig.h"
#include "engine/core/Instantiate.h"
#include "engine/core/TransformClaim.h"
#include "engine/render/RenderTypes.h"
#include "engine/ui/InterfaceTypes.h"
#include "tests/assets/BundleWorld.h"

namespace client {
namespace {

struct SpriteAnimationTest : testing::Test {
    BundleWorld world;
    SpriteAnimationPlayer* player;
    int told = 0;

    SpriteAnimationTest() {
        RegisterRenderTypes();
        RegisterInterfaceTypes();
        RegisterGUITypes();
        RegisterUITypes();
        SceneObject& object = SceneObject::Create("player");
        object.AddComponent<UIImage>();
        player = &object.AddComponent<SpriteAnimationPlayer>();
        player->CompleteCallback.listeners.Add([this] { ++told; });
    }
    static Strong<SpriteAnimation> Make(int frames, bool loop, float seconds = 0.1f) {
        const Strong<SpriteAnimation> made = MakeAsset<SpriteAnimation>();
        made->loop = loop;
        for (int i = 0; i < frames; ++i) {
            const Strong<Sprite> sprite = Sprite::Make(nullptr, {0, 0, 64, 32}, {.pivot = {0.5f, 0.25f}});
            sprite->SetName(std::to_string(i));
            made->spriteFrames.push_back({seconds, sprite});
        }
        return made;
    }
    UIImage& image() const { return *player->visualize; }
    std::string Shown() const { return image().overrideSprite() ? image().overrideSprite()->name() : ""; }
};

TEST_F(SpriteAnimationTest, SpriteFramesAdvanceAtMostOncePerGameFrame) {
    const Strong<SpriteAnimation> once = Make(3, false);
    player->isOverridePivot = true;
    player->PlayAnimation(once.get());
    std::string seen;
    for (int i = 0; i < 10; ++i) {
        world.Frame(0.04f);
        seen += image().enabled() ? Shown() : "-";
    }
    EXPECT_EQ(seen, "00111222--") << "the rest of a frame's time isn't carried over";
    EXPECT_EQ(told, 1);
    EXPECT_EQ(player->currentFrameIndex(), SpriteAnimationPlayerBase::ANIMATION_NONE);
    EXPECT_EQ(RectTransform::Of(player->sceneObject()).pivot(), Vec2(0.5f, 0.25f));
    player->ReplayAnimation();
    EXPECT_EQ(Shown(), "0");
    EXPECT_TRUE(image().enabled());
}

TEST_F(SpriteAnimationTest, AnimationStartedInAHiddenWindowGetsItsScale) {
    Transform& window = SceneObject::Create("window").transform();
    window.SetLocalScale(Vec3::one * 2);
    player->transform().SetParent(&window, Placement::Local);
    player->syncParentLocalScale = true;
    ScaleClaim story;
    story.Set(window, Vec3::zero);
    world.Frame(0.1f);
    story.End();
    EXPECT_EQ(player->transform().localScale(), Vec3(2, 2, 1));
}

TEST_F(SpriteAnimationTest, ListenerMayStopALoopingAnimation) {
    const Strong<SpriteAnimation> loop = Make(2, true);
    player->PlayAnimation(loop.get());
    world.Frames(4, 0.1f);
    EXPECT_EQ(told, 2);
    player->CompleteCallback.listeners.Add([this] { player->StopAnimation(); });
    world.Frames(6, 0.1f);
    EXPECT_EQ(told, 3);
    EXPECT_FALSE(image().enabled());
    const Strong<SpriteAnimation> nothing = MakeAsset<SpriteAnimation>();
    nothing->loop = true;
    player->PlayAnimation(nothing.get());
    world.Frames(3);
    EXPECT_EQ(told, 4) << "an animation without frames ends at once";
}

TEST_F(SpriteAnimationTest, OnlyTheLastRequestedAnimationIsLoaded) {
    world.Add("emot/a.ab",
              {{"7", "data", R"({"CSGUI.SpriteAnimation": {"loop": true, "spriteFrames": [{"deltaTime": 9}]}})",
                "CSGUI.SpriteAnimation"}});
    world.Add("emot/b.ab",
              {{"8", "data", R"({"CSGUI.SpriteAnimation": {"loop": true, "spriteFrames": [{"deltaTime": 9}]}})",
                "CSGUI.SpriteAnimation"}});
    world.StartBundles();
    player->PlayAnimation(Make(1, true).get());
    player->Load("emot/a.ab", "7");
    player->ReplayAnimation();
    EXPECT_FALSE(image().enabled()) << "the former animation must not reappear while the new one loads";
    player->Load("emot/b.ab", "8");  // This call comes before the first load has started.
    ASSERT_TRUE(world.RunUntil([&] { return player->currentFrames() != nullptr; }));
    EXPECT_EQ(player->currentFrames()->name(), "8");
    EXPECT_TRUE(image().enabled());
    player->Load("emot/a.ab", "7");
    player->DisableVisible();
    world.Frames(30);
    EXPECT_EQ(player->currentFrames(), nullptr);
    player->SetAnimationId(7);
    EXPECT_TRUE(player->CheckWantToLoad(7)) << "nothing is loaded";
    player->Load("no such animation");
    EXPECT_THAT(world.TakeComplaints(), testing::ElementsAre("Can't find SpriteAnimation Config: no such animation"));
}

TEST_F(SpriteAnimationTest, MaterialAnimationsShowTheirMaterialInsteadOfFrames) {
    const Strong<SpriteAnimation> animation = MakeAsset<SpriteAnimation>();
    animation->renderMode = SpriteAnimation::MaterialMode;
    animation->material = MakeAsset<Material>(nullptr);
    player->PlayAnimation(animation.get());
    EXPECT_THAT(world.TakeComplaints(), testing::ElementsAre("error SpriteAnimation player"));
    animation->spriteFrameOffsetScale = {{0, 0, 0.5f, 1}, {0.5f, 0, 0.5f, 1}};
    animation->isSetNative = true;
    player->PlayAnimation(animation.get());
    EXPECT_EQ(image().material(), animation->material.get());
    EXPECT_EQ(image().rectTransform().sizeDelta(), Vec2(32, 32));

    const Strong<SpriteAnimation> byFrames = Make(2, true);
    for (int i = 0; i < 2; ++i) {
        player->PlayAnimation(byFrames.get());
        EXPECT_EQ(Shown(), "0");
        EXPECT_EQ(image().material(), nullptr) << "the old material would show its own images";
        player->PlayAnimation(animation.get());
        EXPECT_EQ(Shown(), "");
        EXPECT_EQ(image().material(), animation->material.get());
    }
    player->StopAnimation();
    EXPECT_EQ(image().material(), nullptr) << "an icon may take the animation's place";
    player->ReplayAnimation();
    EXPECT_EQ(image().material(), animation->material.get());
}

}  // namespace
}  // namespace client
