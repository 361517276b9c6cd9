// A walk that a skill kept the player from. It comes as soon as he is free, if that is soon.
#pragma once

#include "client/entity/commands/CommandTypes.h"
#include "engine/math/Vec.h"

namespace client {

class Creature;

class TailCommand {
public:
    static constexpr double TIMEOUT = 0.5;  // unscaled seconds

    TailCommand(eCommandType type, const Vec3& target);
    // False when it came too late, or the creature can't walk there.
    bool Apply(Creature& creature) const;

private:
    eCommandType type;
    Vec3 param0;
    double duetimeout;
};

}  // namespace client
