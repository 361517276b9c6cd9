// When it rains in the valley: after 70 seconds the rain begins, and from then on rainy and dry periods of 90 seconds
// alternate.
#include "sample/world/GameWorld.h"

namespace sample {

static constexpr int firstRain = 700, stepsBetweenRains = 900;  // in steps, ten a second

Message GameWorld::Weather() const {
    return {valley, Valley::Weather, Fields() << uint8_t(rains_)};
}

void GameWorld::ChangeWeather() {
    if (++steps_ % stepsBetweenRains != firstRain) return;
    rains_ = !rains_;
    for (const Map& map : maps_) TellAll(map.id, Weather());
}

}  // namespace sample
