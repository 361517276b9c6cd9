// The texts that fly up when something happens to a creature, by the numbers that the server sends: those of
// `skillJsonConfig`, which scripts may change at any time, also before that has come.
#pragma once

#include "client/Common.h"
#include "engine/math/Vec.h"

namespace client {

class Creature;

class SkillDefine {
public:
    // Whom the event of a text is for.
    enum SendMessageFlag { player = 1, playerAndHisOwn = 2, friends = 3, enemies = 4 };

    struct SkillTextInfo {
        int prefabIndex = 0;  // the text's style
        std::string retString;
        Vec3 direction{-20, -15, 0};
        int sendMessage = 0;  // a global event; below 1: none
        int sendMessageFlag = 0;

        void UseAction(const Creature& target) const;
    };
    struct SkillTextDamageInfo {
        std::map<int, SkillTextInfo> skillTextParamPrefabIndex;
        std::map<int, int> skillDamageNormal, skillDamageCritical;  // styles
    };

    // Takes all changes back.
    static void Initialize() { s_Changed = {}; }

    static const SkillTextInfo* GetSkillTextInfo(int textID);
    static int GetSkillTextCount();
    static void SetSkillTextInfo(int textID, int style, const Vec3& direction);
    static bool GetSkillNormalDamageInfo(int index, int& style);
    static bool GetSkillCriticalDamageInfo(int index, int& style);
    static void SetSkillNormalDamageInfo(int index, int style) { s_Changed.skillDamageNormal[index] = style; }
    static void SetSkillCriticalDamageInfo(int index, int style) { s_Changed.skillDamageCritical[index] = style; }

    BOOST_DESCRIBE_CLASS(SkillDefine, (),
                         (Initialize, SetSkillTextInfo, SetSkillNormalDamageInfo, SetSkillCriticalDamageInfo), (), ())

private:
    template <class Value>
    static const Value* Find(std::map<int, Value> SkillTextDamageInfo::* table, int id);
    static inline SkillTextDamageInfo s_Changed;
};
BOOST_DESCRIBE_STRUCT(SkillDefine::SkillTextInfo, (), (prefabIndex, retString, direction, sendMessage, sendMessageFlag))
BOOST_DESCRIBE_STRUCT(SkillDefine::SkillTextDamageInfo, (),
                      (skillTextParamPrefabIndex, skillDamageNormal, skillDamageCritical))

}  // namespace client
