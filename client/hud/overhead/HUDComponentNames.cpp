// The texts and icons of an overhead display: name, guild, titles, task state and countdown.
#include "client/frame/config/CSTRING.h"
#include "client/hud/overhead/HUDComponent.h"
#include "client/ui/text/TextMeshProGradient.h"
#include "engine/core/Time.h"
#include "engine/math/Numbers.h"
#include "engine/ui/InterfaceTweens.h"

namespace client {

void HUDComponent::SetName(const std::string& txt, bool fadeout) {
    m_NameTextTweener.Kill();
    SetComponentText("name", txt);
    const HUD_ComponentInfo* entry = Find("name");
    if (txt.empty() || !entry || !entry->As<AnyText>()) return;
    Graphic& graphic = *entry->As<Graphic>();
    graphic.SetColor(graphic.color().withAlpha(1));
    if (!fadeout) return;
    m_NameTextTweener = InterfaceTweens::Fade(graphic, 0, fadout_delay);
    m_NameTextTweener.SetDelay(name_display_delay).OnComplete([this] { SetComponentText("name", ""); });
}

void HUDComponent::SetNameVisible(bool value) {
    const HUD_ComponentInfo* entry = Find("name");
    if (!entry) return;
    entry->object().transform().SetLocalScale(value ? Vec3::one : Vec3::zero);
    SetBit(*entry, value);
}

void HUDComponent::SetTaskState(int _state) {
    if (TopRoot) TopRoot->sceneObject().SetActive(true);
    SetComponentImageIcon("taskIcon", _state == 0 || _state == 1 ? fmt::format("icon_taskstate_{}", _state) : "");
}

void HUDComponent::SetGuildText(const std::string& GuildName, const std::string& GuildPos) {
    SetComponentVisible("GuildNode", !GuildName.empty());
    if (GuildName.empty()) return;
    SetComponentText("GuildNameText", GuildName);
    SetComponentText("GuildPosText", GuildPos);
}

void HUDComponent::SetPrefixTMP(const std::string& str, int colorType, const std::string& colorKey) {
    SetComponentText("prefixTMP", str);
    const HUD_ComponentInfo* entry = Find("prefixTMP");
    if (auto* gradient = entry ? entry->object().GetComponent<TextMeshProGradient>() : nullptr) {
        gradient->SetGradient(0, "");  // removes the last prefix's gradient
        gradient->SetGradient(colorType, colorKey);
    }
}

void HUDComponent::SetTouXian(bool isShow, const std::string& str1, const std::string& str2, const std::string& str3) {
    SetComponentVisible("touxianNode", isShow);
    if (!isShow) return;
    SetComponentImageIcon("touxian", str1);
    SetComponentImageIcon("touxiannum", str2);
    SetComponentImageIcon("touxianfont", str3);
}

void HUDComponent::SetTitle(bool isShow, const std::string& titlestr) {
    HUD_ComponentInfo* title = Find("title");
    if (title && GetVisible()) title->object().SetActive(isShow);
    // a hidden title also loses its icon; otherwise it would reappear when the display is shown again
    SetComponentImageIcon("title", isShow ? titlestr : "");
}

std::string HUDComponent::GetHMS(int t) {
    t = std::max(t, 0);
    return fmt::format("{:02}:{:02}:{:02}", t / 3600, t / 60 % 60, t % 60);
}
void HUDComponent::SetDelayTime(int sec) {
    delayTime = Time::realTime() + sec;  // if this time has already passed, CountDown removes the text
}
void HUDComponent::CountDown() {
    const int left = ToInt(std::ceil(*delayTime - Time::realTime()));
    if (left <= 0) delayTime.reset();
    SetComponentText("DelayTime", left > 0 ? GetHMS(left) + CSTRING::GET_CN(BuiltInText::BehindCountdown) : "");
}

}  // namespace client
