// The health and mana bars of an overhead display: showing, fading and value changes.
#include "client/gui/widgets/CSGUIProgressbar.h"
#include "client/hud/overhead/HUDComponent.h"
#include "engine/math/Numbers.h"

namespace client {

void HUDComponent::ShowBar(HUD_ComponentInfo& entry, float f, bool fadeout) {
    CSGUIProgressbar* bar = entry.As<CSGUIProgressbar>();
    if (!bar) return;
    SetBit(entry, fadeout || f > 0);
    if (!fadeout && !(f > 0)) return bar->HideSelf();
    bar->ShowSelf();
    if (fadeout)
        bar->Fade(eFading::eOut, fadout_delay, f > 0 ? hp_display_delay : 0, 0);
    else
        bar->CancelFadeout();
    const int value = ToInt(float(bar->Max) * f);
    if (std::exchange(entry.initialFlag, true))
        bar->Animate(value, -1);
    else
        bar->SetValue(value);
}

void HUDComponent::UpdateHPBar(float f) {
    CSGUIProgressbar* bar = GetComponentProgressbar("progress");
    if (!bar) return;
    const int value = ToInt(float(bar->Max) * f);
    if (Find("progress")->initialFlag) bar->SetValue(value);
    if (bar->isVisible()) bar->Animate(value, -1);
}
void HUDComponent::UpdateMPBar(float f) {
    CSGUIProgressbar* bar = GetComponentProgressbar("mpProgress");
    if (bar && bar->isVisible()) bar->Animate(ToInt(float(bar->Max) * f), -1);
}
void HUDComponent::HideHP(bool fadeout) {
    ShowHPBar(-1, fadeout);
    ShowMPBar(-1, fadeout);
}
void HUDComponent::SetHPBarSprite(Sprite* sp) {
    if (CSGUIProgressbar* bar = GetComponentProgressbar("progress"))
        bar->SetProgressImage(sp ? sp : Find("progress")->ownBarSprite.get());
}
void HUDComponent::SetProgressBarStyle(const std::string& key, int sp) {
    if (key == "hp" && sp >= 0 && sp < int(m_HPProgressSprite.size()))
        SetHPBarSprite(m_HPProgressSprite[size_t(sp)].get());
}

}  // namespace client
