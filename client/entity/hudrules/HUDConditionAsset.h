// All rules for the overhead displays of one kind of entity, in order of priority.
#pragma once

#include "client/entity/hudrules/HUDCondition.h"
#include "client/hud/HUDConditionSwitches.h"
#include "client/net/eEntityType.h"
#include "engine/ui/Sprite.h"

namespace client {

// A rule that is implemented by scripts. This class only holds its data.
class HUDConditionCommon : public HUDCondition {
public:
    HUDConditionType m_ConditionType = HUDConditionType::None;
    std::vector<Color> m_Colors;
    std::vector<Strong<Sprite>> m_Sprites;
    std::vector<std::string> m_Texts;
    std::vector<int> m_Values;

    HUDConditionType ConditionType() const override { return m_ConditionType; }

    BOOST_DESCRIBE_CLASS(HUDConditionCommon, (HUDCondition), (m_ConditionType, m_Colors, m_Sprites, m_Texts, m_Values),
                         (), ())
};

class HUDConditionAsset : public Asset {
public:
    using Rules = std::vector<Strong<HUDCondition>>;

    eEntityType entityType{};
    Rules hpBarConditions, nameConditions;
    // true: asks the scripts for a style first, and only uses the lists if they return a negative number
    bool m_InvokeHUDStyleRefreshFirst = false;
    bool useLuaEval = false;

    void Apply(Creature& creature);
    void EnableHUDNameCondition(const HUDCondtionSwitch& theSwitch) { Switch(nameConditions, theSwitch); }
    void EnableHUDHpbarCondition(const HUDCondtionSwitch& theSwitch) { Switch(hpBarConditions, theSwitch); }
    void ResetHUDCondition();

    BOOST_DESCRIBE_CLASS(HUDConditionAsset, (Asset),
                         (entityType, hpBarConditions, nameConditions, m_InvokeHUDStyleRefreshFirst, useLuaEval), (),
                         ())

private:
    // Enables or disables the first rule of the given type.
    static void Switch(Rules& rules, const HUDCondtionSwitch& theSwitch);
};

}  // namespace client
