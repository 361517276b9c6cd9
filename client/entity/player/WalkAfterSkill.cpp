// A tap on the ground while a skill keeps the player from walking: he goes there as soon as he is free, if that is
// soon. What he does by himself makes him forget it.
#include "client/entity/creature/Creature.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/player/TailCommand.h"
#include "engine/core/Time.h"

namespace client {

TailCommand::TailCommand(eCommandType type, const Vec3& target)
    : type(type), param0(target), duetimeout(Time::exactUnscaledTime() + TIMEOUT) {}

bool TailCommand::Apply(Creature& creature) const {
    return type == eCommandType::eWalkCommand && Time::exactUnscaledTime() <= duetimeout && creature.Walk(param0, 1);
}

void PlayerAvatar::UpdateTailCommand() {
    if (!m_TailCommand || IsRunningMainCommand() || HasAIModuleRunning() >= 0) return;
    const TailCommand command = *m_TailCommand;
    m_TailCommand.reset();
    command.Apply(*this);
}

bool PlayerAvatar::StartAI(const std::string& name, int index) {
    m_TailCommand.reset();
    return PlayerAvatarBase::StartAI(name, index);
}

}  // namespace client
