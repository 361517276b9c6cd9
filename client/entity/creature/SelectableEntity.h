// Decides when an entity's name and health bar are shown, and whether the player can select the entity.
//
//     wolf.SetSelectableWithLogic(false);      // each reason has a bit; selectable only while all are set
#pragma once

#include "client/entity/creature/ScriptedEntity.h"
#include "client/hud/HUDInterface.h"

namespace client::EntitySystem {

// State that is reset whenever the entity is taken from the pool.
struct SelectableLife {
    eHUD_DisplayFlag HUD_Name_DisplayFlag = eHUD_DisplayFlag::eNever, HUD_HP_DisplayFlag = eHUD_DisplayFlag::eNever,
                     HUD_Title_DisplayFlag = eHUD_DisplayFlag::eNever;
    std::string m_EntityName;
    bool m_IsSelected = false, m_MarkDisplayHP = false;
    uint32_t m_IsSelectable = 63;
    double m_SelectableNextTimeCD = 0;  // selectable again after this unscaled time
};

class SelectableEntity : public ScriptedEntity, public SelectableLife {
public:
    // ---- overhead display
    virtual const std::string& entityName() const { return m_EntityName; }
    void SetEntityName(const std::string& value) { m_EntityName = value; }

    // Shows the name above the entity; an empty name hides it. Subclasses add a level or a colour.
    virtual void SetHUDName(const std::string& name, bool fadeout);

    // Reads the display flags from the options of the entity's type.
    virtual void SetupHUDFlags();
    void SetupHUDDisplay(bool fadeout);
    void RefreshHUDDisplay(bool fadeout);
    // Shows or hides the name and the health bar by these global flags. Nothing changes where the entity's own flag
    // isn't eDontCare.
    void RefreshHUDDisplay(eHUD_DisplayFlag name_flag, eHUD_DisplayFlag hp_flag);
    void HideHUDDisplay(bool fadeout);

    virtual void OnRecvDamage(int damage) { MarkDisplayHP(); }
    // the next change of health counts as damage, for which the display may appear
    void MarkDisplayHP() { m_MarkDisplayHP = true; }
    void OnHPChange(uint64_t new_value, uint64_t old_value) override;

    // ---- selection
    struct eIsSelectable {
        enum Bit : uint32_t {
            eNone = 0,
            eSelectableWithBuff = 1,
            eSelectableWithLogic = 2,
            eSelectableWithStealth = 4,
            eSelectableWithBorn = 8,
            eSelectableWithConfig = 16,
            eSelectableWithPlayerRandomTarget = 32,
            eAll = 63
        };
    };

    bool IsSelectable() const;
    bool isSelected() const { return m_IsSelected; }
    void SetSelectable(uint32_t condition, bool value, bool checkSelectable);
    void SetSelectable(bool value) { SetSelectableWithLogic(value); }
    bool GetSelectable(uint32_t condition) const { return (m_IsSelectable & condition) == condition; }
    void SetSelectableWithStealth(bool flag) { SetSelectable(eIsSelectable::eSelectableWithStealth, flag, true); }
    void SetSelectableWithLogic(bool flag) { SetSelectable(eIsSelectable::eSelectableWithLogic, flag, true); }
    bool GetSelectableWithLogic() const { return GetSelectable(eIsSelectable::eSelectableWithLogic); }
    void TemporaryDisableSelection(float delay);  // makes the entity unselectable for `delay` seconds of unscaled time
    void ResetSetSelectable();

    void DeselectFromPlayerTarget();  // clears it as the local player's target

    void OnSelected();
    void OnDeselected();

    BOOST_DESCRIBE_CLASS(SelectableEntity, (ScriptedEntity), (), (), ())

private:
    void ShowSelected(bool selected);
};

}  // namespace client::EntitySystem
