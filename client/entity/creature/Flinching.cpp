// Who flinches when he is hit: who staggers, as the server tells, at each blow; a monster that stands, now and then.
// And whose body flashes.
#include "client/action/command/AnyCommand.h"
#include "client/action/skill/SkillEffectActionPlayer.h"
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

// ---- who flashes

// Players don't make each other flash.
void SkillEffectActionPlayer::PlayHitReaction_Impl(const skillaction& action, Creature& target,
                                                   const std::shared_ptr<CreaturePtr>& caster) {
    constexpr int flash = 1;
    const Creature* from = caster && caster->IsVaild() ? dynamic_cast<Creature*>(caster->rawObject()) : nullptr;
    const bool isPlayer = target.IsEntityOf(TYPE_MAIN_PLAYER) || target.IsEntityOf(TYPE_OTHER_PLAYER);
    if (!from || (isPlayer && from->IsEntityOf(TYPE_OTHER_PLAYER))) return;
    for (int reaction : action.hitact)
        if (reaction == flash) target.EnableHitFlashEffect();
}

}  // namespace client
