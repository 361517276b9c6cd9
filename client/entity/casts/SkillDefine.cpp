#include "client/entity/casts/SkillDefine.h"

#include "client/entity/casts/skillJsonConfig.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/world/EntityManager.h"
#include "client/frame/MsgDispatcher.h"

namespace client {

template <class Value>
const Value* SkillDefine::Find(std::map<int, Value> SkillTextDamageInfo::* table, int id) {
    const auto in = [&](const SkillTextDamageInfo& texts) {
        const auto found = (texts.*table).find(id);
        return found == (texts.*table).end() ? nullptr : &found->second;
    };
    const skillJsonConfig* config = skillJsonConfig::Instance();
    const Value* changed = in(s_Changed);
    return changed || !config ? changed : in(config->skillTextDamageInfo);
}

const SkillDefine::SkillTextInfo* SkillDefine::GetSkillTextInfo(int textID) {
    return Find(&SkillTextDamageInfo::skillTextParamPrefabIndex, textID);
}
int SkillDefine::GetSkillTextCount() {
    std::map<int, SkillTextInfo> all = s_Changed.skillTextParamPrefabIndex;
    if (const skillJsonConfig* config = skillJsonConfig::Instance())
        all.insert(config->skillTextDamageInfo.skillTextParamPrefabIndex.begin(),
                   config->skillTextDamageInfo.skillTextParamPrefabIndex.end());
    return int(all.size());
}
void SkillDefine::SetSkillTextInfo(int textID, int style, const Vec3& direction) {
    s_Changed.skillTextParamPrefabIndex[textID] = {.prefabIndex = style, .direction = direction};
}

static bool Take(const int* found, int& style) {
    if (found) style = *found;
    return found;
}
bool SkillDefine::GetSkillNormalDamageInfo(int index, int& style) {
    return Take(Find(&SkillTextDamageInfo::skillDamageNormal, index), style);
}
bool SkillDefine::GetSkillCriticalDamageInfo(int index, int& style) {
    return Take(Find(&SkillTextDamageInfo::skillDamageCritical, index), style);
}

static bool IsMeant(int flag, const Creature& target) {
    const Creature* player = EntityManager::MainPlayer();
    const int64_t hero = player ? player->handle() : 0;
    switch (flag) {
        case SkillDefine::player:
            return player && target.handle() == hero;
        case SkillDefine::playerAndHisOwn:
            return player && (target.handle() == hero || (target.EntityAttr() && target.EntityAttr()->owner() == hero));
        case SkillDefine::friends:
            return player && player->IsFriendly(target);
        case SkillDefine::enemies:
            return player && player->IsEnemy(target);
        default:
            return true;
    }
}

void SkillDefine::SkillTextInfo::UseAction(const Creature& target) const {
    if (sendMessage >= 1 && IsMeant(sendMessageFlag, target))
        MsgDispatcher::SendMessage(sendMessage, {target.handle(), sendMessageFlag});
}

}  // namespace client
