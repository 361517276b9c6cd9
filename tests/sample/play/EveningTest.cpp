// One evening in the valley, from the first start to the last click, by touches and keys alone.
#include "tests/sample/play/ValleyGame.h"

namespace client {
namespace {

TEST(Evening, IsPlayedToItsEnd) {
    ValleyGame game;
    game.Play(sample::Evening::Play("Login"));
    EXPECT_THAT(game.errors, testing::IsEmpty());
    EXPECT_TRUE(game.world.quitAsked()) << "the last touch leaves the valley";
}

}  // namespace
}  // namespace client
