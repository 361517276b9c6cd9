// A tap on the ground while a skill keeps the player from walking: he goes there as soon as he is free, if that is
// soon. What he does by himself makes him forget it.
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
