// Remembers a tap on the ground while a cast prevents the player from walking. The walk starts after the cast, unless
// that takes too long or the player's AI starts.
#include "client/entity/player/TailCommand.h"
#include "client/entity/creature/Creature.h"
#include "engine/core/Time.h"

namespace client {

TailCommand::TailCommand(eCommandType type, const Vec3& target)
    : type(type), param0(target), duetimeout(Time::exactUnscaledTime() + TIMEOUT) {}

bool TailCommand::Apply(Creature& creature) const {
    return type == eCommandType::eWalkCommand && Time::exactUnscaledTime() <= duetimeout && creature.Walk(param0, 1);
}

}  // namespace client
