// The hedge on the meadow's path: every minute it withers or grows again.
#include "sample/world/GameWorld.h"

namespace sample {

enum : uint8_t { Obstacles = 10, ObstacleChanged = 11 };
static constexpr int32_t hedge = 1;
static constexpr int meadow = 2;
static constexpr int stepsBetween = 600;  // ten a second

void GameWorld::TellHedge(GameServer::Player& player, uint8_t question) const {
    if (question != Obstacles) return;
    Fields standing;
    standing << uint8_t(hedgeStands_);
    if (hedgeStands_) standing << hedge;
    player.Send(barriers, Obstacles, std::string(standing));
}

// Who waits there hears of it.
void GameWorld::GrowHedge() {
    // Its time runs while somebody is there: who comes first finds it standing.
    const bool isSeen = std::any_of(guests_.begin(), guests_.end(), [](const Guest& guest) {
        return guest.isHere && guest.hero.nature.scene == meadow;
    });
    if (!isSeen || ++hedgeSteps_ % stepsBetween != 0) return;
    hedgeStands_ = !hedgeStands_;
    TellAll(meadow, {barriers, ObstacleChanged, Fields() << hedge << int8_t(hedgeStands_)});
    if (hedgeStands_) return;
    constexpr uint8_t news = 1;
    constexpr Vec2 before{50, 56};
    for (const Guest& guest : guests_)
        if (guest.isHere && guest.hero.nature.scene == meadow && Distance(guest.hero.place, before) < 8)
            Notice(guest, news, words_("树篱凋谢了, 草地上的路通了"));
}

}  // namespace sample
