// A walk that was prevented by a cast. It starts as soon as the player can walk, unless it has expired by then.
#pragma once

#include "client/entity/commands/CommandTypes.h"
#include "engine/math/Vec.h"

namespace client {

class Creature;

class TailCommand {
public:
    static constexpr double TIMEOUT = 0.5;  // unscaled seconds until the command expires

    TailCommand(eCommandType type, const Vec3& target);
    // Starts the walk. Returns false if the command has expired or the creature can't walk there.
    bool Apply(Creature& creature) const;

private:
    eCommandType type;
    Vec3 param0;
    double duetimeout;
};

}  // namespace client
