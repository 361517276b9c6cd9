// When the name and the bar over an entity's head show, and whether a player may select it.
//
//     wolf.SetSelectableWithLogic(false);      // each reason has its bit; only who has them all is selectable
#pragma once

#include "client/entity/creature/ScriptedEntity.h"
#include "client/hud/HUDInterface.h"

namespace client::EntitySystem {

// What each life begins with.
struct SelectableLife {
    eHUD_DisplayFlag HUD_Name_DisplayFlag = eHUD_DisplayFlag::eNever, HUD_HP_DisplayFlag = eHUD_DisplayFlag::eNever,
                     HUD_Title_DisplayFlag = eHUD_DisplayFlag::eNever;
    std::string m_EntityName;
    bool m_IsSelected = false, m_MarkDisplayHP = false;
    uint32_t m_IsSelectable = 63;
    double m_SelectableNextTimeCD = 0;  // unscaled time
};

class SelectableEntity : public ScriptedEntity, public SelectableLife {
public:
    // ---- over its head
    virtual const std::string& entityName() const { return m_EntityName; }
    void SetEntityName(const std::string& value) { m_EntityName = value; }

    // On its sign, as its kind writes it: with a level, in a colour. An empty one hides it.
    virtual void SetHUDName(const std::string& name, bool fadeout);

    // From the options of its kind.
    virtual void SetupHUDFlags();
    void SetupHUDDisplay(bool fadeout);
    void RefreshHUDDisplay(bool fadeout);
    // The flags of all that leave it open have changed.
    void RefreshHUDDisplay(eHUD_DisplayFlag name_flag, eHUD_DisplayFlag hp_flag);
    void HideHUDDisplay(bool fadeout);

    virtual void OnRecvDamage(int damage) { MarkDisplayHP(); }
    void MarkDisplayHP() { m_MarkDisplayHP = true; }  // the next loss of health is harm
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
    void TemporaryDisableSelection(float delay);  // seconds, running on while the game is paused
    void ResetSetSelectable();

    void DeselectFromPlayerTarget();  // the local player lets go of it

    void OnSelected();
    void OnDeselected();

    BOOST_DESCRIBE_CLASS(SelectableEntity, (ScriptedEntity), (), (), ())

private:
    void ShowSelected(bool selected);
};

}  // namespace client::EntitySystem
