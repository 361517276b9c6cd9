// All that the hero can do, on the meadow among slimes: the server decides it, and its answers are seen, heard and
// felt.
#include "client/action/command/CastSkillCommand.h"
#include "client/effects/play/EffectObjectBase.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/world/EntityManager.h"
#include "client/hud/floating/CSGUIHUDController.h"
#include "engine/audio/AudioSource.h"
#include "engine/lua/ScriptState.h"
#include "engine/render/rig/Impulse.h"
#include "tests/sample/play/ValleyGame.h"

namespace client {
namespace {

using sample::Hand;
using testing::IsSupersetOf;

TEST(HeroesSkills, EachDoesWhatItsNameSays) {
    if (ValleyGame::wasPlayed) GTEST_SKIP() << "one process, one game";
    ValleyGame game;
    game.valley->SetHome(2, {46, 52});  // some steps away from them
    game.Play(sample::Evening::Login());
    Creature& hero = *EntityManager::MainPlayer();

    std::set<int> casts;
    std::set<std::string> effects;
    int numbers = 0, sounds = 0, shakes = 0, buffs = 0;
    auto look = [&] {
        if (const CastSkillCommand* cast = hero.RunningSkillCommand()) casts.insert(cast->SkillID());
        for (const EffectObjectBase* each : SceneObject::FindComponents<EffectObjectBase>())
            if (each->effectInfo) effects.insert(each->effectInfo->assetbundleName);
        numbers += int(SceneObject::FindComponents<CSGUIHUDController>().size());
        for (const AudioSource* each : SceneObject::FindComponents<AudioSource>())
            sounds += each->isPlaying() && each->name().starts_with("Sound2D_100");  // blows and steps
        shakes += ImpulseListener::ShakeAt(hero.GetPosition3D(), 1, false) != Vec3::zero;
        buffs += !hero.EntityAttr()->buffs.empty();
    };
    auto watch = [&](double seconds) {
        for (const double end = game.now + seconds; game.now < end;) {
            game.Frame();
            look();
        }
    };
    auto use = [&](int slot) {
        const Vec3 from = hero.GetPosition3D();
        game.Play(Hand::Touch(fmt::format("skillbar/Slot{}", slot)));
        watch(3);
        return Distance(hero.GetPosition3D(), from);
    };
    EXPECT_GT(use(2), 1) << "he dashes to them";
    // A ball that meets somebody right after another blow bursts without a flame of its own.
    for (int i = 0; i < 5 && !effects.contains("effect/blaze.ab"); ++i) use(3);
    for (int slot : {1, 4}) use(slot);
    EXPECT_THAT(casts, IsSupersetOf({111, 112, 113, 114}));
    EXPECT_THAT(effects, IsSupersetOf({"effect/whirl.ab", "effect/dash.ab", "effect/fireball.ab", "effect/blaze.ab",
                                       "effect/hit.ab", "effect/heal.ab"}));
    EXPECT_GT(sounds, 0);
    EXPECT_GT(shakes, 0);
    EXPECT_GT(buffs, 0) << "strength comes with the cure";

    ScriptState::current().Run("HoldAttack(true)");
    watch(4);
    ScriptState::current().Run("HoldAttack(false)");
    watch(1);
    EXPECT_THAT(casts, IsSupersetOf({101, 102, 103})) << "a chain of blows";
    EXPECT_GT(numbers, 0);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

}  // namespace
}  // namespace client
