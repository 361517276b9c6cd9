// Links a creature to the display over its head, once something is to be shown there, and frees it with the creature's
// life. What the display shows is told by the creature's operations in CreatureHUD.
//
//     if (IHUDComponent* sign = wolf.moduleHUD()->CreateHUD()) sign->SetTaskState(1);      // now, unless it is there
//     if (IHUDComponent* sign = wolf.moduleHUD()->display()) sign->SetNameColor(red);      // only if it is there
#pragma once

#include "client/entity/modules/IEntityModule.h"
#include "client/hud/IHUDComponent.h"
#include "engine/core/Object.h"

namespace client {

class HUDModule : public IEntityModule, public IOnDestroyEvent, private IHUDComponentTarget {
public:
    explicit HUDModule(Creature& owner) : m_Owner(owner) {}
    EntityModuleType typeID() const override { return EntityModuleType::HUDModule; }
    void OnRecycle() override;
    void OnDestroy() override { Unlink(); }

    // None while nobody has a canvas for it, and for a creature whose life is over.
    IHUDComponent* CreateHUD();
    void PreCreateHUD() { CreateHUD(); }
    IHUDComponent* display() const { return m_HudHP.get(); }
    bool HasHUD() const { return bool(m_HudHP); }

    // A creature that has just said something keeps quiet for a while.
    bool IsChatDialogueCool() const;
    void SetChatDialogueCoolTime(float t);  // seconds from now
    void CoolChatDialogue() { m_ChatDialogueCoolEnd = 0; }

private:
    Vec3 BillBoardPosition() const override;
    float distance2CameraSQ() const override;
    float distance2PlayerSQ() const override;
    int effectQualityLevel() const override;
    void Unlink();

    Creature& m_Owner;
    Ref<IHUDComponent> m_HudHP;
    double m_ChatDialogueCoolEnd = 0;  // game time
};

}  // namespace client
