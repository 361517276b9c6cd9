// Floating texts above creatures, by the text ids that the server sends. They come from `skillJsonConfig`; changes by
// scripts take precedence and can be made even before it is loaded.
#pragma once

#include "client/Common.h"
#include "engine/math/Vec.h"

namespace client {

class Creature;

class SkillDefine {
public:
    // Values of `sendMessageFlag`: the creatures above which a text must appear for its global event `sendMessage` to
    // be sent. Any other value: all creatures.
    enum SendMessageFlag { player = 1, playerAndHisOwn = 2, friends = 3, enemies = 4 };

    struct SkillTextInfo {
        int prefabIndex = 0;  // style of the text
        std::string retString;
        Vec3 direction{-20, -15, 0};
        int sendMessage = 0;  // id of a global event; below 1: no event
        int sendMessageFlag = 0;

        void UseAction(const Creature& target) const;
    };
    struct SkillTextDamageInfo {
        std::map<int, SkillTextInfo> skillTextParamPrefabIndex;
        // styles of damage numbers by index; scripts can set them, the client itself doesn't use them
        std::map<int, int> skillDamageNormal, skillDamageCritical;
    };

    // Removes all changes made by scripts.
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
