// Handles hits reported by the server: plays the hit effect, then shows healing, damage or a text.
#include "client/entity/casts/SkillControl.h"
#include "client/entity/casts/SkillDefine.h"
#include "client/entity/casts/SkillEffectActionPlayer.h"
#include "client/entity/control/FindCreature.h"
#include "client/entity/creature/CreatureMoments.h"
#include "client/entity/culling/EntityCullManager.h"
#include "client/entity/hudrules/HUDHelpers.h"
#include "client/entity/settings/EntityConfig.h"
#include "client/entity/world/EntityManager.h"
#include "client/tables/Language.h"
#include "engine/core/Log.h"
#include "engine/text/Format.h"

namespace client {

namespace {

void PlayHit(Creature& attacker, Creature& defender, int actionID) {
    SkillEffectActionPlayer::PlaySkillActionEffectWithHitEffectAndHitReaction(attacker, defender, actionID,
                                                                              *EntityManager::Instance());
}

// Texts are as large in the distance as nearby, so they are only shown as far away as the names of creatures.
bool IsNameInSight(const Creature& creature) {
    const EntityConfig* config = EntityDefines::entityConfig();
    const EntityQualityConfigAsset* quality = config ? config->entityQualityConfig() : nullptr;
    return !quality || quality->GetHUDAlpha(creature.distance2CameraSQ, creature.distance2PlayerSQ) > 0;
}

}  // namespace

bool SkillControl::Recv_SkillDamage(int64_t attackerHandle, int64_t defenderHandle, int64_t value, int flags,
                                    int actionID) {
    Creature *defender = FindCreature(defenderHandle), *attacker = FindCreature(attackerHandle);
    if (!defender) return true;
    const bool isIgnored = EntityCullManager::m_IgnoreSkillNetPacket;
    if (actionID > 0 && attacker) PlayHit(*attacker, *defender, actionID);
    defender->MarkDisplayHP();
    if (value > 0) {
        if (!isIgnored && defender->IsEntityOf(TYPE_MAIN_PLAYER))
            HUDHelpers::SimpleFloatTextEntity(2, *defender, FormatText(Language::Translate("回+{0}"), value), Vec3::one,
                                              0);
        return !isIgnored;
    }
    Creature* seenAttacker = isIgnored ? nullptr : attacker;
    CreatureMoments::OnHurt(*defender, {.by = seenAttacker, .value = value, .flags = flags});
    return seenAttacker;
}

void SkillControl::Recv_SkillText(int64_t handle, int textID, int actionID, int64_t sourceHandle) {
    Creature* creature = FindCreature(handle);
    if (!creature) return;
    if (Creature* source = actionID > 0 ? FindCreature(sourceHandle) : nullptr) PlayHit(*source, *creature, actionID);
    const SkillDefine::SkillTextInfo* text = SkillDefine::GetSkillTextInfo(textID);
    if (!text) {
        if (SkillDefine::GetSkillTextCount() > 0) LogInfo("SkillTextInfo doest't has {} infomation ", textID);
        return;
    }
    if (IsNameInSight(*creature))
        HUDHelpers::SimpleFloatTextEntity(text->prefabIndex, *creature, text->retString, text->direction, 0);
    text->UseAction(*creature);
}

}  // namespace client
