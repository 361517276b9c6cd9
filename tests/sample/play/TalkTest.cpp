// Keys are for who writes, and for the game as soon as the line is sent.
#include "client/entity/creature/Creature.h"
#include "client/entity/world/EntityManager.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/TextMeshGraphic.h"
#include "tests/sample/play/ValleyGame.h"

namespace client {
namespace {

using sample::Hand;

TEST(Talk, TheHeroWalksOnAfterALine) {
    ValleyGame game;
    game.valley->SetHome(1, {55, 63.6f});  // beside the smith, who offers his wares
    game.Play(sample::Evening::Login());
    game.Play(Hand::See("Shop/Close"));
    const auto walks = [&] {
        const Ref<Creature> hero = EntityManager::MainPlayer();
        const Vec2 from = hero->GetPosition2D();
        game.Play(Hand::Press(KeyCode::S, 1));
        return Distance(from, hero->GetPosition2D());
    };
    game.Play(Hand::Press(KeyCode::Return));
    ASSERT_TRUE(game.Until([] { return Hand::Sees("Chat/Window/Close"); }, 5));
    EXPECT_TRUE(game.Until([] { return !Hand::Sees("Shop/Close"); }, 5)) << "both stand in one place";
    game.Play(Hand::Type("hi #1"));
    EXPECT_LT(walks(), 0.1f);
    game.Play(Hand::Press(KeyCode::Return));
    EXPECT_TRUE(game.Until(
        [] {
            const TextMeshPart* face = SceneObject::Find("Chat/Window")->GetComponentInChildren<TextMeshPart>();
            return face && face->picture;
        },
        5))
        << "his line has a face in it";
    game.TakePicture("said");
    EXPECT_GT(walks(), 1);

    // Among the news one only reads, and is told so.
    game.Play(Hand::Touch("Chat/Window/Channels/0"));
    game.Play(Hand::Press(KeyCode::Return));
    EXPECT_EQ(SceneObject::Find("Chat/Window/Input/Field/Hint")->GetComponent<Text>()->text(), "Here one only reads");
    game.TakePicture("news");
    game.Play(Hand::Touch("Chat/Window/Close"));
    game.Play(Hand::Press(KeyCode::Return));
    game.Play(Hand::Type("again"));
    EXPECT_LT(walks(), 0.1f) << "who opens the chat may speak";
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

}  // namespace
}  // namespace client
