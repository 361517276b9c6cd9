// The template of one kind of floating text, such as critical damage. CSGUIHUDTextCanvas has a list of them:
//
//     {"type": "eCritical", "prefab": "Templates/Critical", "key": "0123456789", "value": "零一二三四五六七八九"}
#pragma once

#include "client/hud/floating/CSGUIHUDController.h"

namespace client {

enum class SkillDamageType {
    eNormal = 0,
    eCritical = 1,
    eHeal = 2,
    eAbsort = 3,
    eBlock = 4,
    eDodge = 5,
    eImmune = 6,
    eInvincible = 7,
    ePenetrantion = 8,
    eResist = 9,
    eConcentrate = 10,
    eThump = 11,
    eBleed = 12,
    eThunder = 13,
    ePosion = 14,
    eIce = 15,
    eFire = 16,
    eHoly = 17,
    eExcellence = 18,
    eBurn = 19,
    ePerfect = 20,
    eFatal = 21,
    eRebound = 22,
    eDizzi = 23,
    eHunShiCritical = 24,
    eHunShiPenetrantion = 25,
    eHunShiConcentrate = 26,
    eReserved5 = 27,
    eReserved6 = 28,
    eReserved7 = 29,
    eReserved8 = 30,
    eReserved9 = 31,
    eReserved10 = 32,
    eReserved11 = 33,
    eReserved12 = 34,
    eReserved13 = 35,
    eReserved14 = 36,
    eReserved15 = 37,
    eNormalOnPlayer = 100,
    ePetNormal = 101,
    eHunShiNormal = 102,
    eZhanHun = 103,
    ePassiveSkill = 200
};
BOOST_DESCRIBE_ENUM(SkillDamageType, eNormal, eCritical, eHeal, eAbsort, eBlock, eDodge, eImmune, eInvincible,
                    ePenetrantion, eResist, eConcentrate, eThump, eBleed, eThunder, ePosion, eIce, eFire, eHoly,
                    eExcellence, eBurn, ePerfect, eFatal, eRebound, eDizzi, eHunShiCritical, eHunShiPenetrantion,
                    eHunShiConcentrate, eReserved5, eReserved6, eReserved7, eReserved8, eReserved9, eReserved10,
                    eReserved11, eReserved12, eReserved13, eReserved14, eReserved15, eNormalOnPlayer, ePetNormal,
                    eHunShiNormal, eZhanHun, ePassiveSkill)

// The fields that all templates of floating texts have.
struct FloatingTextTemplate {
    Ref<CSGUIHUDController> prefab;
    std::string key, value;  // a character of `key` is shown as its counterpart in `value`; others are left out

    std::shared_ptr<const CharMap> remapping;
};
BOOST_DESCRIBE_STRUCT(FloatingTextTemplate, (), (prefab, key, value))

struct HUDControllerPrefab : FloatingTextTemplate {
    SkillDamageType type = SkillDamageType::eNormal;
    int retNumber() const { return int(type); }
};
BOOST_DESCRIBE_STRUCT(HUDControllerPrefab, (FloatingTextTemplate), (type))

// A template whose texts return to the pool by themselves; the canvas doesn't update them.
struct NewHUDControllerPrefab : FloatingTextTemplate {
    int type = 0;
    int retNumber() const { return type; }
};
BOOST_DESCRIBE_STRUCT(NewHUDControllerPrefab, (FloatingTextTemplate), (type))

}  // namespace client
