// When a creature's name and health bar are seen over its head: always, when it is selected, when it is hurt, or never.
#include "client/entity/creature/SelectableEntity.h"
#include "client/entity/kinds/Monster.h"
#include "client/entity/looks/HUDModule.h"
#include "client/frame/config/OptionInterface.h"

namespace client::EntitySystem {
namespace {

using enum eHUD_DisplayFlag;

// What holds where the entity leaves it open.
eHUD_DisplayFlag NameFlag(eHUD_DisplayFlag own) {
    return own == eDontCare ? HUDInterface::mHUD_Name_DisplayFlag : own;
}
eHUD_DisplayFlag HPFlag(eHUD_DisplayFlag own) {
    return own == eDontCare ? HUDInterface::mHUD_HP_DisplayFlag : own;
}
bool ShowsWhenSelected(eHUD_DisplayFlag flag) {
    return flag >= eOnSelect;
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
    if (HUD_Name_DisplayFlag == eNever) SetHUDName("", fadeout);
    if (HUD_Name_DisplayFlag == eAlways) SetHUDName(entityName(), fadeout);
    if (HUD_HP_DisplayFlag == eNever) self().sign().HideHPBar(fadeout);
    if (HUD_HP_DisplayFlag == eAlways) self().sign().ShowHPBar(fadeout);
}

void SelectableEntity::RefreshHUDDisplay(eHUD_DisplayFlag name_flag, eHUD_DisplayFlag hp_flag) {
    if (HUD_Name_DisplayFlag == eDontCare) {
        if (name_flag == eNever) SetHUDName("", false);
        if (name_flag == eAlways) SetHUDName(entityName(), false);
    }
    if (HUD_HP_DisplayFlag == eDontCare) {
        if (hp_flag == eNever) self().sign().HideHPBar(false);
        if (hp_flag == eAlways) self().sign().ShowHPBar(false);
    }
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
