#include "client/entity/casts/SkillDefine.h"

#include "client/entity/casts/skillJsonConfig.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/player/PlayerAvatarControl.h"
#include "client/frame/MsgDispatcher.h"

namespace client {

void SkillDefine::Initialize() {
    if (const skillJsonConfig* config = skillJsonConfig::Instance()) s_Texts = config->skillTextDamageInfo;
}

const SkillDefine::SkillTextInfo* SkillDefine::GetSkillTextInfo(int textID) {
    auto found = s_Texts.skillTextParamPrefabIndex.find(textID);
    return found == s_Texts.skillTextParamPrefabIndex.end() ? nullptr : &found->second;
}
void SkillDefine::SetSkillTextInfo(int textID, int style, const Vec3& direction) {
    s_Texts.skillTextParamPrefabIndex[textID] = {.prefabIndex = style, .direction = direction};
}
bool SkillDefine::Find(const std::map<int, int>& styles, int index, int& style) {
    auto found = styles.find(index);
    if (found == styles.end()) return false;
    style = found->second;
    return true;
}

static bool IsMeant(int flag, const Creature& target) {
    const ICreature* player = PlayerAvatarControl::playerAvatar();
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
