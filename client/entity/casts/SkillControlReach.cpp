// Handles a skill whose target is too far away or missing: the player dashes or walks closer, unless steered by the
// joystick.
#include "client/entity/casts/SkillControl.h"
#include "client/entity/player/PlayerAvatarControl.h"
#include "client/entity/skills/CreatureSkills.h"
#include "client/frame/config/CSTRING.h"
#include "client/frame/log/GameLogger.h"
#include "engine/core/Log.h"
#include "engine/platform/Application.h"
#include "engine/text/Format.h"

namespace client {
namespace {

// Logs a built-in text in debug builds, for developers of skills.
template <class... A>
void Tell(BuiltInText text, const A&... gaps) {
    if (Application::isDebugBuild) LogInfo("{}", FormatText(CSTRING::GET_CN(text), gaps...));
}

}  // namespace

// Returns true if the skill can be cast from here. Otherwise the player dashes or walks closer and casts afterwards.
bool SkillControl::IsInReach(Creature& player, const std::shared_ptr<SkillUsage>& usage, const skillconfig& skill,
                             const Creature* target, int usingAIManager) {
    const bool isSteeredByHand = PlayerAvatarControl::IsJoyMove();
    if (target) {
        const float gap =
            Distance(player.GetPosition3D(), target->GetPosition3D()) - target->m_RadiusForSkillCollision - 0.1f;
        if (skill.IsSkillInRange(std::max(gap, 0.0f))) return true;
        Tell(BuiltInText::TargetTooFar);
        player.skills().SetUsableSkill(usage);
        if (player.skills().UseDartSkill()) {
            Tell(BuiltInText::DashesToTarget);
            player.StartAI("dart", usingAIManager);
            return false;
        }
        if (isSteeredByHand) {
            Tell(BuiltInText::IsSteered);
            return false;
        }
    } else if (isSteeredByHand) {
        if (player.skills().AwareTargetsInRange(skill)) return true;
    } else {
        player.skills().SetUsableSkill(usage);
    }
    if (!isSteeredByHand) {
        const bool begins = player.StartAI("seek_and_chase", usingAIManager);
        Tell(BuiltInText::ChasesTarget, begins);
        if (begins) return false;
    }
    if (skill.needTarget != 2) return true;
    GameLogger::ShowNotify(CSTRING::GET_CN(BuiltInText::NoTarget));
    return false;
}

}  // namespace client
