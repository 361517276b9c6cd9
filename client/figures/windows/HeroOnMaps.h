// Answers the maps in windows, which show the hero's walk and send him off.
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
