// Decides when a creature's name and health bar are shown above it: always, when selected, when hurt, or never.
#include "client/entity/creature/SelectableEntity.h"
#include "client/entity/kinds/Monster.h"
#include "client/entity/looks/HUDModule.h"
#include "client/frame/config/OptionInterface.h"

namespace client::EntitySystem {
namespace {

using enum eHUD_DisplayFlag;

// Replace eDontCare by the global flag.
eHUD_DisplayFlag NameFlag(eHUD_DisplayFlag own) {
    return own == eDontCare ? HUDInterface::mHUD_Name_DisplayFlag : own;
}
eHUD_DisplayFlag HPFlag(eHUD_DisplayFlag own) {
    return own == eDontCare ? HUDInterface::mHUD_HP_DisplayFlag : own;
}
bool ShowsWhenSelected(eHUD_DisplayFlag flag) {
    return flag >= eOnSelect;
}
// Returns whether a name or health bar with this flag is visible now: always, or because the creature is selected.
// Returns an empty value for eDontCare.
std::optional<bool> ShowsNow(eHUD_DisplayFlag flag, bool isSelected) {
    if (flag == eDontCare) return std::nullopt;
    return flag == eAlways || (isSelected && ShowsWhenSelected(flag));
}
// Shows or hides the name and the health bar. With `fadeout`, they fade when they disappear.
void Refresh(Creature& who, eHUD_DisplayFlag name_flag, eHUD_DisplayFlag hp_flag, bool fadeout) {
    if (const auto shows = ShowsNow(name_flag, who.isSelected()))
        who.SetHUDName(*shows ? who.entityName() : "", fadeout && !*shows);
    if (const auto shows = ShowsNow(hp_flag, who.isSelected()))
        *shows ? who.sign().ShowHPBar(false) : who.sign().HideHPBar(fadeout);
}

}  // namespace

void SelectableEntity::SetHUDName(const std::string& name, bool fadeout) {
    self().sign().SetName(name, fadeout);
}

void SelectableEntity::SetupHUDFlags() {
    const entity_hud_option* option = HUDInterface::GetOption(m_EntityType);
    if (!option) return;
    auto own = option->entity_dict.find(entityID32());
    const bool hasOwn = !option->overriding && own != option->entity_dict.end();
    HUD_Name_DisplayFlag = eHUD_DisplayFlag(hasOwn ? own->second.name_flag : option->name_flag);
    HUD_HP_DisplayFlag = eHUD_DisplayFlag(hasOwn ? own->second.hp_flag : option->hp_flag);
}

void SelectableEntity::SetupHUDDisplay(bool fadeout) {
    self().RefreshHUDCondition();
    SetupHUDFlags();
    if (HUD_Name_DisplayFlag == eAlways) SetHUDName(entityName(), fadeout);
    if (HUD_HP_DisplayFlag == eAlways) self().sign().ShowHPBar(false);
}

void SelectableEntity::RefreshHUDDisplay(bool fadeout) {
    SetupHUDFlags();
    Refresh(self(), HUD_Name_DisplayFlag, HUD_HP_DisplayFlag, fadeout);
}

// Flags that only matter when the creature's health changes have no effect here.
void SelectableEntity::RefreshHUDDisplay(eHUD_DisplayFlag name_flag, eHUD_DisplayFlag hp_flag) {
    const auto effective = [](eHUD_DisplayFlag own, eHUD_DisplayFlag flag) {
        return own == eDontCare && flag != eOnHarm && flag != eOnChangeHP ? flag : eDontCare;
    };
    Refresh(self(), effective(HUD_Name_DisplayFlag, name_flag), effective(HUD_HP_DisplayFlag, hp_flag), false);
}

void SelectableEntity::HideHUDDisplay(bool fadeout) {
    SetHUDName(entityName(), fadeout);
    self().sign().HideHPBar(fadeout);
}

void SelectableEntity::OnHPChange(uint64_t new_value, uint64_t old_value) {
    const bool harmed = std::exchange(m_MarkDisplayHP, false);
    const eHUD_DisplayFlag name = NameFlag(HUD_Name_DisplayFlag), hp = HPFlag(HUD_HP_DisplayFlag);
    if ((name == eOnHarm && harmed) || name == eOnChangeHP || (name == eOnSelect_OnHarm && harmed && !m_IsSelected) ||
        (name == eOnSelect_OnChangeHP && !m_IsSelected))
        SetHUDName(entityName(), true);

    const uint64_t most = GetAttrULong(creature_def::P_MAXHP);
    if (most == 0) return;
    const float fraction = float(double(new_value) / double(most));
    if (hp == eAlways || (ShowsWhenSelected(hp) && m_IsSelected))
        self().sign().DisplayHPBar(fraction, false);
    else if (hp == eOnChangeHP || hp == eOnSelect_OnChangeHP || (harmed && (hp == eOnHarm || hp == eOnSelect_OnHarm)))
        self().sign().DisplayHPBar(fraction, true);
    else if (hp == eOnHarm || hp == eOnSelect_OnHarm)
        self().sign().UpdateHPBar(fraction);
}

void SelectableEntity::ShowSelected(bool selected) {
    m_IsSelected = selected;
    if (ShowsWhenSelected(NameFlag(HUD_Name_DisplayFlag))) SetHUDName(selected ? entityName() : "", false);
    if (ShowsWhenSelected(HPFlag(HUD_HP_DisplayFlag)))
        selected ? self().sign().ShowHPBar(false) : self().sign().HideHPBar(false);
    ForEachModuleThatIs<IEntitySelectionModule>([=](IEntitySelectionModule& module) { module.OnSelected(selected); });
}

}  // namespace client::EntitySystem
