// How far a hero has come: in his level, and this evening.
#include "sample/world/GameWorld.h"

namespace sample {

enum : uint8_t { Progress = 24, Farewell = 25 };

// Each level takes longer.
int GameWorld::DeedsOf(int level) {
    return 3 * level * (level + 1) / 2;
}

void GameWorld::TellProgress(const Guest& guest) {
    const int level = guest.own->level, before = DeedsOf(level - 1);
    Tell(guest, {valley, Progress, Fields() << int32_t(guest.own->deeds - before) << int32_t(DeedsOf(level) - before)});
}

void GameWorld::SayFarewell(const Guest& guest) {
    const Belongings& own = *guest.own;
    Tell(guest, {valley, Farewell,
                 Fields() << int32_t(now_ - own.came) << int32_t(own.deeds - own.deedsBefore) << int32_t(own.level)});
}

}  // namespace sample
