// Lets map windows show the local player's path and start a walk to a place.
#pragma once

#include "client/gui/maps/HeroWay.h"

namespace client {

class HeroWalk : public IHeroWalk {
public:
    bool IsWalking() const override;
    std::vector<Vec3> CornersAhead() const override;
    void GoTo(const Vec2& place) override;
    Transform* Find(int creatureId) const override;
};

}  // namespace client
