#include "client/entity/hudrules/ComponentConditions.h"

#include "client/entity/kinds/Avatar.h"
#include "client/entity/kinds/Monster.h"
#include "client/entity/kinds/Pet.h"
#include "client/entity/looks/HUDModule.h"
#include "client/tables/EntityTables.h"
#include "engine/core/Lists.h"

namespace client {

bool Monster_HideCondition::Apply(Creature& so) {
    const auto* monster = Enable ? dynamic_cast<const Monster*>(&so) : nullptr;
    if (!monster || !monster->typeconfig() || !Contains(hidenTypeList, monster->typeconfig()->type)) return false;
    so.SetHUDEnable(false, hiddenBySignRule);
    so.sign().SetHUDVisible(false);  // SetHUDEnable would only take effect in the next frame
    return true;
}

bool HideComponentNode_Condition::Apply(Creature& so) {
    for (const std::string& each : hideComponentNames) so.sign().SetComponentVisible(each, Enable);
    return false;
}

const Creature* CompareAttrValue_Condition::OwnerOf(const Creature& pet) const {
    Creature* owner = nullptr;
    return isLinkOwnerAttr && dynamic_cast<const Pet*>(&pet) && pet.FindOwner(owner) ? owner : nullptr;
}

bool CompareAttrValue_Condition::GetComapreValue(Creature& creature) {
    if (!Enable) return false;
    const Creature* owner = OwnerOf(creature);
    return Comapre((owner ? *owner : creature).GetAttrInt(attrKey));
}

bool CompareAttrValue_Condition::Comapre(int value) const {
    switch (compareMode) {
        case CompareMode::less:
            return value < compareValue;
        case CompareMode::equal:
            return value == compareValue;
        case CompareMode::great:
            return value > compareValue;
        case CompareMode::lessEqual:
            return value <= compareValue;
        case CompareMode::greatEqaul:
            return value >= compareValue;
    }
    return false;
}

bool NameColorCompareAttrValue_Condition::Apply(Creature& so) {
    if (!Enable) return false;
    const auto counts = [this](const Creature* each) {
        return dynamic_cast<const Avatar*>(each) && Comapre(each->GetAttrInt(attrKey));
    };
    if (!counts(&so) && !counts(OwnerOf(so))) return false;
    so.sign().SetNameColor(nameColor);
    return true;
}

bool VisibleComponentCompareAttrValue_Condition::Apply(Creature& so) {
    if (!GetComapreValue(so)) return false;
    if (visibleComponentNames.empty()) so.sign().SetHUDVisible(visible && so.GetHUDEnable());
    for (const std::string& each : visibleComponentNames) so.sign().SetComponentVisible(each, visible);
    return true;
}

}  // namespace client
