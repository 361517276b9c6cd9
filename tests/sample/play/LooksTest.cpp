// What a player sees of the hero: parts that change during the game, swinging hair, the mount, and the preview in the
// hero's window.
#include "client/actor/animation/AppearAnimationBase.h"
#include "client/actor/model/Actor.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/world/EntityManager.h"
#include "client/figures/stage/players/UIActorPlayer.h"
#include "engine/animation/Animator.h"
#include "engine/lua/ScriptState.h"
#include "engine/render/MeshDetail.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "tests/sample/play/ValleyGame.h"

namespace client {
namespace {

using sample::Hand;

// One game runs through the whole test, and each step starts from the state that the step before
// left: the outfit, the finished ride, the open window. Moving a step therefore changes what later
// checks find.
TEST(HeroAppearance, EquipmentHairMountAndPreviewFollowTheGame) {
    ValleyGame game;
    game.Play(sample::Evening::Login());
    Actor& actor = *EntityManager::MainPlayer()->actor();
    const auto wears = [&](eBodyParts part) { return actor.GetAttachmentRenderer(part) != nullptr; };
    // Body and weapon have to be there first. Otherwise the next check for a missing wing and hat
    // would also pass while nothing had loaded yet.
    ASSERT_TRUE(game.Until([&] { return wears(eBodyParts::BODY) && wears(eBodyParts::HP_RH); }, 20));
    EXPECT_FALSE(wears(eBodyParts::HP_WING) || wears(eBodyParts::HP_HAT));
    ScriptState::current().Run("require('lua.entities').Grow(3)");
    EXPECT_TRUE(game.Until([&] { return wears(eBodyParts::HP_WING) && wears(eBodyParts::HP_HAT); }, 20));
    // Going back a stage tests removal as well: the wing has to go while the hat stays.
    ScriptState::current().Run("require('lua.entities').Grow(2)");
    EXPECT_TRUE(game.Until([&] { return !wears(eBodyParts::HP_WING); }, 20));
    EXPECT_TRUE(wears(eBodyParts::HP_HAT));

    Transform* braid = actor.FindNode("Hips/Chest/Head/Braid1");
    ASSERT_TRUE(braid);
    // The braid's rotation before the walk is the reference. The loop below draws the frames
    // itself while the walk runs beside it, and keeps the largest angle from this reference, so a
    // single wide swing is enough.
    const Quat hangs = braid->localRotation();
    float swung = 0;
    const SequenceHandle walk = RunSequence(sample::Evening::GoTo(1));
    for (const double end = game.now + 8; game.now < end; game.Frame())
        swung = std::max(swung, Angle(hangs, braid->localRotation()));
    EXPECT_GT(swung, 5) << "the hair swings while the hero walks, in degrees";
    if (Hand::Sees("Shop/Close")) game.Play(Hand::Touch("Shop/Close"));

    // Looks the mount up anew at each call, because it is null until the mount's model exists. The
    // checks after the ride use it too, so the model has to outlast the dismounting.
    const auto mount = [&] { return actor.mountActor() ? actor.mountActor()->mainAsset() : nullptr; };
    const auto isFading = [&] {
        const auto* fade = mount() ? mount()->GetComponent<MountAnimation>() : nullptr;
        return fade && fade->activeAndEnabled();
    };
    game.Play(Hand::Touch("Menu/Ride"));
    EXPECT_TRUE(game.Until(isFading, 20)) << "the stag fades in";
    EXPECT_TRUE(actor.hasActiveMountActor());
    game.Pass(2);
    game.TakePicture("rides");
    const auto sits = [&] { return actor.actorAnimator()->GetCurrentState(0).IsName("sit"); };
    EXPECT_TRUE(sits());
    game.Play(Hand::Press(KeyCode::W, 0.6f));
    EXPECT_TRUE(sits()) << "the rider must stay seated while the stag runs";
    game.Pass(1);
    EXPECT_TRUE(sits()) << "the rider must stay seated after the stag has stopped";
    const Creature& hero = *EntityManager::MainPlayer();
    const Creature* fox = EntityManager::Instance()->FindEntityTypeID(-1, {TYPE_PLAYER_PET});
    ASSERT_TRUE(fox);
    EXPECT_GT(fox->MoveSpeed(), hero.MoveSpeed()) << "the fox keeps pace with the rider";
    game.Play(Hand::Touch("Menu/Ride"));
    // The hero stops riding before the stag is gone: first the mount is no longer active, then its
    // model still fades, and only then does its object become inactive.
    EXPECT_TRUE(game.Until([&] { return !actor.hasActiveMountActor(); }, 20));
    game.Pass(0.4);
    EXPECT_TRUE(isFading()) << "the stag fades out";
    game.TakePicture("leaves");
    // If the hero's speed were 3, the fox would have to be slower than 4.5.
    EXPECT_LT(fox->MoveSpeed(), hero.MoveSpeed() * 1.5f) << "the fox slows down beside a walking hero";
    EXPECT_TRUE(game.Until([&] { return !mount()->activeInHierarchy(); }, 5));
    EXPECT_THAT(game.errors, testing::IsEmpty());

    constexpr const char* shield = "require('lua.entities').hero.record:SetInt(201, 6)";
    // The wing was lost at stage 2, so stage 3 has to bring it back before the preview is compared
    // part by part.
    ScriptState::current().Run(fmt::format("{} require('lua.entities').Grow(3)", shield));
    game.Play(Hand::Touch("Menu/Hero"));
    game.Play(Hand::See("Portrait/Figure"));
    const UIActorPlayer* figure = nullptr;
    // Searches again at each try, since the figure appears only after the window opens and its
    // body loads later still. The test stops here on failure because the lines below use the
    // pointer.
    ASSERT_TRUE(game.Until(
        [&] { return (figure = SceneObject::FindComponent<UIActorPlayer>()) && figure->HasLoadBodyFinish(); }, 20));
    game.Pass(2);
    EXPECT_GT(figure->FLookWeight(), 0) << "the preview looks at the player";
    for (const eBodyParts part : {eBodyParts::HP_HAT, eBodyParts::HP_LH, eBodyParts::HP_RH, eBodyParts::HP_WING})
        EXPECT_TRUE(figure->actor()->GetAttachmentRenderer(part))
            << "the preview wears what the hero wears, part " << int(part);
    game.TakePicture("stands");
    const Quat before = figure->playerRoot()->localRotation();
    game.Play(Hand::Swipe("Portrait/Figure", {160, 0}));
    EXPECT_GT(Angle(before, figure->playerRoot()->localRotation()), 10);
    game.TakePicture("turned");
    // The same area takes two gestures: the swipe above turns the figure, while a touch makes it
    // use a skill.
    game.Play(Hand::Touch("Portrait/Figure"));
    EXPECT_TRUE(game.Until([&] { return figure->CheckSkillIsRunning(); }, 5));
    game.Pass(0.4);
    game.TakePicture("fights");

    ScriptState::current().Run("require('lua.tale').Tell(function() end)");
    game.Play(Hand::See("Duel(Clone)"));
    game.Pass(1);
    game.TakePicture("listens");
    EXPECT_FALSE(Hand::Sees("Portrait/Figure")) << "the preview would cover the cut-scene";
    // Toggling the hero's window during the cut-scene must not bring the preview back. After the
    // scene is left, the menu has to open it as usual.
    ScriptState::current().Run("ToggleHero()");
    game.Pass(3);
    EXPECT_FALSE(Hand::Sees("Portrait/Figure"));
    ScriptState::current().Run("require('lua.tale').Leave()");
    game.Play(Hand::Touch("Menu/Hero"));
    game.Play(Hand::See("Portrait/Figure"));
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// Returns the width of the part of a mesh that hangs on the bones with this name.
float WidthOf(const Mesh& mesh, const SkinnedMeshRenderer& body, std::string_view bones) {
    // Both sides start at 0, so the width always includes the middle of the mesh: vertices from
    // -0.3 to 0.25 give 0.55, but those from 0.1 to 0.3 give 0.3. Without a matching bone the
    // result is 0, which the caller takes as "no cloak".
    float left = 0, right = 0;
    for (size_t i = 0; i < mesh.positions().size(); ++i) {
        // Only the first bone index of each vertex decides whether it belongs to the part.
        const Transform* bone = body.bones()[size_t(mesh.boneIndices()[i].x)].get();
        if (!bone || !bone->sceneObject().name().starts_with(bones)) continue;
        left = std::min(left, mesh.positions()[i].x);
        right = std::max(right, mesh.positions()[i].x);
    }
    return right - left;
}

TEST(HeroAppearance, CloaksAreAsWideInTheSimplerMeshesOfDistantHeroes) {
    ValleyGame game;
    game.Play(Hand::Touch("Login/Panel/Enter"));
    game.Play(Hand::See("Heroes/Enter"));
    game.Pass(1);
    int cloaks = 0;
    for (const SkinnedMeshRenderer* body : SceneObject::FindComponents<SkinnedMeshRenderer>()) {
        const MeshDetail* detail = body->mesh() ? MeshDetail::Of(*body->mesh()) : nullptr;
        const float width = detail ? WidthOf(*body->mesh(), *body, "Cloak") : 0;
        if (width == 0) continue;
        ++cloaks;
        // The simpler meshes are measured with the bones of the same body, so their bone indices
        // must refer to the same list. For a width of 0.55, about 0.49 to 0.61 passes.
        for (const MeshDetail::Simpler& each : detail->simpler)
            EXPECT_NEAR(WidthOf(*each.mesh, *body, "Cloak"), width, 0.06f) << body->mesh()->name();
    }
    // Without this count the test would also pass if no cloak had been found and nothing compared.
    EXPECT_EQ(cloaks, 2) << "of the knight and the mage";
}

}  // namespace
}  // namespace client
