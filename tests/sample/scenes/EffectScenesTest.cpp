// The sample scenes of effects: their flights, the parts of their templates, and how they change creatures and the
// picture.
#include "client/Client.h"
#include "client/effects/play/GameEffectMgr.h"
#include "client/entity/creature/Creature.h"
#include "client/frame/contracts/LocalPlayer.h"
#include "engine/animation/Animator.h"
#include "engine/physics/Physics.h"
#include "engine/tween/Tween.h"
#include "sample/scenes/SampleScenes.h"
#include "tests/engine/ui/TestScreen.h"

namespace client {
namespace {

// Runs effect scenes for set times and judges them by the number of live effects, the state of
// creatures or the share of the picture that changed. Pass moves the time on and leaves a fresh
// picture. ChangeAfter builds on it and compares only the first and the last picture, so a change
// that comes and goes in between is not seen.
struct Shown : Picture {
    explicit Shown(const std::string& scene) : Picture(960, 600) {
        pictureName = scene;
        InstallClient();
        InstallInterface(world);
        Physics::Install(world);
        Tweens::Install(world);
        Animator::Install(world);
        sample::SampleScenes::Install();
        Scenes::Load(scene);
        Pass(0.08f);
    }
    // Each test also fails if the world has gathered complaints by the time its scene is
    // destroyed.
    ~Shown() { EXPECT_THAT(world.TakeComplaints(), testing::IsEmpty()); }
    void Pass(float seconds) {
        // Time starts at 0.04 because the drawn frame below counts too: Pass(0.08f) makes one
        // frame here and one there.
        for (float time = 0.04f; time < seconds; time += 0.04f) {
            Render::draws = time > seconds - 0.3f;  // Only the last frames need to be drawn.
            world.Frame(0.04f);
        }
        // The switch is static and outlives the scene, so it must be on again before the final
        // frame and for later tests.
        Render::draws = true;
        Frame(0.04f);
    }
    // Returns the share of the picture that looks different after this time.
    float ChangeAfter(float seconds) {
        // Pass draws over the picture, so a copy is kept.
        const Image before = picture;
        Pass(seconds);
        int changed = 0;
        for (int x = 0; x < picture.width; x += 4)
            for (int y = 0; y < picture.height; y += 4) changed += !Near(picture.At(x, y), before.At(x, y), 0.05f);
        // Every fourth column and row is compared: 240 * 150 = 36000 points, which is also 960 *
        // 600 / 16.
        return float(changed) / float(picture.width * picture.height / 16);
    }
};

TEST(EffectScenesTest, FlyingEffectsEndWhenTheyArrive) {
    Shown scene("flights");
    scene.Pass(6);
    const int flying = GameEffectMgr::Instance()->EffectObjectCount();
    EXPECT_GE(flying, 8) << "four followers and four beams";
    scene.Pass(10);
    EXPECT_LE(GameEffectMgr::Instance()->EffectObjectCount(), flying + 5) << "effects end when they arrive";
}

TEST(EffectScenesTest, PartsOfEffectsAreAnimated) {
    Shown scene("effect_parts");
    scene.Pass(1.5f);
    EXPECT_GT(scene.ChangeAfter(1), 0.01f);
}

TEST(EffectScenesTest, StateEffectsAreVisibleOnCreatures) {
    Shown scene("state_effects");
    scene.Pass(3);
    EXPECT_GT(scene.ChangeAfter(0.7f), 0.02f);
    EXPECT_EQ(GameEffectMgr::Instance()->EffectObjectCount(), 1) << "one sparkles";
}

TEST(EffectScenesTest, CreaturesHideAndTurnInTheirActions) {
    Shown scene("state_effects");
    const auto count = [&](const std::function<bool(Creature&)>& is) {
        const std::vector<Creature*> all = SceneObject::FindComponents<Creature>();
        return std::count_if(all.begin(), all.end(), [&](Creature* each) { return is(*each); });
    };
    const auto isHidden = [](Creature& each) { return each.IsModelHiddenBy(HideEntityReasonFlag::Stealth); };
    const auto hasTurned = [](Creature& each) {
        // The player's own creature is left out. The others count as turned when they are more
        // than one degree away from 180.
        return &each != LocalPlayer::creature() && std::fabs(each.Dir() - 180) > 1;
    };
    // One round lasts four seconds. The second one shows that the hidden creature comes back and
    // that the actions repeat.
    for (int round = 0; round < 2; ++round) {
        scene.Pass(1);
        EXPECT_EQ(count(isHidden), 0);
        scene.Pass(1.5f);
        EXPECT_EQ(count(isHidden), 1) << "one creature hides";
        EXPECT_EQ(count(hasTurned), 2) << "one turns away, one pirouettes";
        scene.Pass(1.5f);
    }
}

TEST(EffectScenesTest, ScreenEffectsBlurAndFlashThePicture) {
    Shown scene("effect_moments");
    EXPECT_GT(scene.ChangeAfter(1), 0.3f) << "it blurs";
    scene.Pass(1);
    EXPECT_GT(scene.ChangeAfter(3), 0.5f) << "it flashes";
}

}  // namespace
}  // namespace client
