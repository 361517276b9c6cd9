// Which numbers and words rise from whom a skill hits, and in which style.
#include "client/action/skill/SkillControl.h"
#include "client/action/skill/SkillDefine.h"
#include "client/action/skill/SkillEffectActionPlayer.h"
#include "client/action/skill/skillJsonConfig.h"
#include "client/entity/control/FindCreature.h"
#include "client/entity/culling/EntityCullManager.h"
#include "client/entity/hudrules/HUDHelpers.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/settings/EntityCommonConfig.h"
#include "client/tables/Language.h"
#include "engine/core/Lists.h"
#include "engine/core/Log.h"
#include "engine/text/Format.h"

namespace client {

namespace {

void PlayHit(Creature& attacker, Creature& defender, int actionID) {
    SkillEffectActionPlayer::PlaySkillActionEffectWithHitEffectAndHitReaction(attacker, defender, actionID,
                                                                              *EntityManager::Instance());
}

int DamageStyle(const Creature& attacker, const Creature& defender) {
    if (defender.IsEntityOf(TYPE_MAIN_PLAYER)) return -20;
    if (defender.IsEntityOf(TYPE_PLAYER_PET)) return -2100 - int(defender.petKind());
    if (attacker.IsEntityOf(TYPE_PLAYER_PET)) return 2100 + int(attacker.petKind());
    return attacker.entityType();
}

void ShowDamage(const Creature& attacker, const Creature& defender, int64_t value, int flags) {
    if (value == 0 && flags == 0) return;  // as when a healthy one is healed
    const auto* rule = EntityDefines::IsEntityShowRecvDamage(defender.entityType())
                           ? skillJsonConfig::GetSkillDamagePrefab(DamageStyle(attacker, defender), flags)
                           : nullptr;
    if (!rule) return;
    const Vec3 away = defender.GetPosition3D() - attacker.GetPosition3D();
    const uint64_t loss = 0 - uint64_t(value);  // the least number has no positive one of its kind
    HUDHelpers::SimpleFloatTextEntity(rule->retNumber, defender, fmt::format("{}{}", rule->retString, loss),
                                      away.length() > 0.00001f ? away.normalized() : Vec3::zero, 0);
}

}  // namespace

bool SkillControl::Recv_SkillDamage(int64_t attackerHandle, int64_t defenderHandle, int64_t value, int flags,
                                    int actionID) {
    Creature *defender = FindCreature(defenderHandle), *attacker = FindCreature(attackerHandle);
    if (!defender) return true;
    const bool isIgnored = EntityCullManager::m_IgnoreSkillNetPacket;
    if (actionID > 0 && attacker) PlayHit(*attacker, *defender, actionID);
    defender->MarkDisplayHP();
    const bool isHeal = value > 0, isPlayer = defender->IsEntityOf(TYPE_MAIN_PLAYER);
    if (isHeal) {
        if (isPlayer && !isIgnored)
            HUDHelpers::SimpleFloatTextEntity(2, *defender, FormatText(Language::Translate("回+{0}"), value), Vec3::one,
                                              0);
        return !isIgnored;
    }
    defender->OnRecvDamage(int(std::max<int64_t>(value, std::numeric_limits<int>::min())));
    if (isIgnored || !attacker) return false;
    if (isPlayer) PlayerAvatar::OnHurtBy(*attacker, *defender);
    ShowDamage(*attacker, *defender, value, flags);
    return true;
}

void SkillControl::Recv_SkillText(int64_t handle, int textID, int actionID, int64_t sourceHandle) {
    Creature* creature = FindCreature(handle);
    if (!creature) return;
    if (Creature* source = actionID > 0 ? FindCreature(sourceHandle) : nullptr) PlayHit(*source, *creature, actionID);
    if (SkillDefine::GetSkillTextCount() == 0) SkillDefine::Initialize();
    const SkillDefine::SkillTextInfo* text = SkillDefine::GetSkillTextInfo(textID);
    if (!text) {
        if (SkillDefine::GetSkillTextCount() > 0) LogInfo("SkillTextInfo doest't has {} infomation ", textID);
        return;
    }
    HUDHelpers::SimpleFloatTextEntity(text->prefabIndex, *creature, text->retString, text->direction, 0);
    text->UseAction(*creature);
}

}  // namespace client
