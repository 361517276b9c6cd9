// Who flinches when he is hit: who staggers, as the server tells, at each blow; a monster that stands, now and then.
#include "client/action/command/AnyCommand.h"
#include "client/entity/kinds/Monster.h"
#include "client/entity/settings/CommandDefaults.h"
#include "engine/core/Time.h"

namespace client {

void CreatureState::OnRecvDamage(int damage) {
    CreatureCore::OnRecvDamage(damage);
    if (IsRestats()) self().CommandHitReact(false);
}

void Monster::OnRecvDamage(int) {
    MarkDisplayHP();
    if (IsRestats()) return CommandHitReact(false);
    const int delay = typeconfig() ? typeconfig()->hitreact_delay : 0;
    const double now = Time::exactUnscaledTime();
    if (IsMoving() || delay < 1 || now <= m_NextHitReactTime) return;
    m_NextHitReactTime = now + delay * 0.001;
    DOHitReactAnimation();
}

void CreatureCommands::CommandHitReact(bool) {
    if (Command* main = RunningMainCommand()) {
        Command::InUse use(*main);
        main->OnCommandEvent(eCommandEvent::eHitRecat, 0);
        return;
    }
    auto react = CommandPool::Spawn<HitReactCommand>();
    react->Init(self(), eDefaultActionBehaviors::getHitID, CommandDefines::commandPrioritySetting.None, 0);
    react->SetCommandTag(eCommandTag::eHitReact);
    RunCommand(std::move(react));
}

void CreatureCommands::DOHitReactAnimation() {
    RunAnimator(ActorAnimationID::getHit, false, 1);
}

}  // namespace client
