// What a player sees of somebody else who plays in the same valley.
#include "client/entity/creature/Creature.h"
#include "client/entity/world/EntityManager.h"
#include "client/frame/GameFrame.h"
#include "tests/sample/play/Neighbour.h"

namespace client {
namespace {

TEST(Neighbours, WhoStopsOutOfSightStandsWhereHeStopped) {
    if (ValleyGame::wasPlayed) GTEST_SKIP() << "one process, one game";
    ValleyGame game;
    game.waitsForOthers = true;
    game.Play(sample::Evening::Login());
    Neighbour neighbour(game, "Ann");
    const Vec2 behind = -GameFrame::mainMapCamera()->transform().forward().xz().normalized();
    Vec2 place = neighbour.Seen()->GetPosition2D();
    const auto walk = [&](float metres, double seconds) {
        neighbour.Walks(place, place + behind * metres);
        game.Pass(seconds);
    };
    // Where the player has him soon afterwards: how far from there?
    const auto stop = [&](float metres) {
        place += behind * metres;
        neighbour.Walks(place, place);
        const auto off = [&] { return Distance(neighbour.Seen()->GetPosition2D(), place); };
        game.Until([&] { return off() < 0.1f; }, 1);
        return off();
    };
    walk(14, 4.5);
    EXPECT_LT(stop(14), 0.1f);
    ASSERT_GT(neighbour.Seen()->updateInterval(), 0.5f) << "he is in sight";
    for (int i = 0; i < 10; ++i) {
        game.Pass(1.1 + 0.1 * i);
        walk(2, 0.3);
        EXPECT_LT(stop(0.9f), 0.1f) << i;
    }
}

}  // namespace
}  // namespace client
