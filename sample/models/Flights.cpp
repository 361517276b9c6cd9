// The ways that flying things take.
#include "client/effects/flight/EffectBallistics.h"
#include "sample/models/Models.h"

namespace sample {

using namespace engine;
using namespace client;

std::vector<std::pair<std::string, Bytes>> Flights() {
    EffectBallisticsConfig straight;
    straight.Paths.emplace_back();

    // What one picks up swings aside before it comes to the hand.
    EffectBallisticsConfig pickup;
    for (float side : {-1.2f, 1.2f}) {
        EffectBallisticsPath& path = pickup.Paths.emplace_back();
        path.PathType = 2;
        path.Points = {{{0, 0, 0}, 0}, {{side, 1.4f, 0}, 0.4f}, {{0, 0, 0}, 1}};
    }
    return {{"arrow", straight.Save()}, {"dropObjectPickupTrace", pickup.Save()}};
}

}  // namespace sample
