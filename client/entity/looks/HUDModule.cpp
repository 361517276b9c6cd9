/*
 * Passes a creature's name, speech, bars and visibility on to its overhead display, which is
 * created on demand. CreateHUD links a display once the creature has attributes and later returns
 * the same one. Some methods go through it, while others use display() and do nothing if there is
 * none; Tell absorbs the null in both cases. Unlink drops the display, after which the next call
 * of CreateHUD can link a new one. Apart from isHidden and the end of the chat cool-down, the
 * setters store nothing here.
 */
#include "client/entity/looks/HUDModule.h"

#include "client/common/PlayerText.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/creature/EntityRecord.h"
#include "client/frame/config/OptionInterface.h"
#include "client/hud/HUDDisplays.h"
#include "client/net/EntityOwner.h"
#include "client/ui/text/PlayerMarkup.h"
#include "engine/core/Time.h"
#include "engine/ui/Sprite.h"

namespace client {
namespace {

std::string Title(const Creature& creature, const std::string& text) {
    // The kind of creature decides, not the text: kinds that players name get plain text, while
    // others keep theirs unchanged. Speech applies the same test with its own filter.
    return EntityOwner::IsNamedByPlayers(creature.entityType()) ? PlayerText::Plain(text) : text;
}
std::string Speech(const Creature& creature, const std::string& text) {
    return EntityOwner::IsNamedByPlayers(creature.entityType()) ? PlayerMarkup::Plain(text) : text;
}

// Two packs let the arguments differ in type from the operation's parameters, as when a temporary
// string binds to a const reference. With a single pack, deduction would fail on such a mismatch.
// The arguments are evaluated before the null check, so CreateHUD, Title and Speech run in any
// case.
template <class... Wanted, class... Given>
void Tell(IHUDComponent* sign, void (IHUDComponent::*operation)(Wanted...), Given&&... values) {
    if (sign) (sign->*operation)(std::forward<Given>(values)...);
}

}  // namespace

IHUDComponent* HUDModule::CreateHUD() {
    // Returns the existing display, or null as long as the creature has no attributes to choose a
    // type from.
    if (m_HudHP || !m_Creature.EntityAttr()) return display();
    // Only 1 selects the 3D display; other values fall back to 2D.
    const HUDTypeID type = RecordOf(m_Creature).hud_type() == 1 ? HUDTypeID::Type3D : HUDTypeID::Type2D;
    m_HudHP = HUDDisplays::Link(type, *this, m_Creature.m_HUDPrefabIndex);
    if (!m_HudHP) return nullptr;
    // SetHUDVisible(false) creates no display and only sets isHidden, so an earlier request to
    // hide takes effect here.
    if (isHidden || !m_Creature.GetHUDEnable()) m_HudHP->SetVisible(false);
    // Normally the culling shows the display, but it skips this creature.
    if (m_Creature.skipFrustumCull) m_HudHP->SetCull(false);
    // m_HudHP is already set, so a call back into CreateHUD returns at once and can't link a
    // second display.
    m_Creature.RefreshHUDCondition();
    return display();
}

// Clears the pointer first: while the display shuts down, it must not be reachable through the creature.
void HUDModule::Unlink() {
    const Ref<IHUDComponent> last = std::exchange(m_HudHP, nullptr);
    if (last) last->UnlinkActor();
}

// ---- name and titles

void HUDModule::SetName(const std::string& name, bool fadeout) {
    // An empty name is passed to an existing display but is no reason to create one.
    Tell(name.empty() ? display() : CreateHUD(), &IHUDComponent::SetName, name, fadeout);
}
void HUDModule::SetNameColor(const Color& color) {
    // Without a display the colour is dropped, so it has to be set after a call that creates one,
    // such as SetName with a name.
    Tell(display(), &IHUDComponent::SetNameColor, color);
}
void HUDModule::SetNameVisible(bool active) {
    Tell(CreateHUD(), &IHUDComponent::SetNameVisible, active);
}
void HUDModule::SetHUDNameIconVal(const std::string& val) {
    Tell(display(), &IHUDComponent::SetNameIconVal, val);
}
void HUDModule::SetHUDAfterNamePrefix(const std::string& key, bool visible) {
    Tell(display(), &IHUDComponent::SetHUDAfterNamePrefix, key, visible);
}
void HUDModule::SetOfflineText(bool visible) {
    Tell(display(), &IHUDComponent::SetOfflineText, visible);
}
void HUDModule::SetTaskIcon(int _state) {
    Tell(CreateHUD(), &IHUDComponent::SetTaskState, _state);
}
void HUDModule::SetGuildName(const std::string& GuildName, const std::string& GuildPos) {
    Tell(CreateHUD(), &IHUDComponent::SetGuildText, Title(m_Creature, GuildName), Title(m_Creature, GuildPos));
}
void HUDModule::SetHUDPrefix(bool isShow, const std::string& str) {
    Tell(CreateHUD(), &IHUDComponent::SetPrefix, isShow, str);
}
void HUDModule::SetHUDPrefixTMP(const std::string& str, int colorType, const std::string& colorKey) {
    Tell(CreateHUD(), &IHUDComponent::SetPrefixTMP, Title(m_Creature, str), colorType, colorKey);
}
void HUDModule::SetTouXian(bool isShow, const std::string& str1, const std::string& str2, const std::string& str3) {
    Tell(CreateHUD(), &IHUDComponent::SetTouXian, isShow, str1, str2, str3);
}
void HUDModule::SetTitle(bool isShow, const std::string& titleStr) {
    Tell(CreateHUD(), &IHUDComponent::SetTitle, isShow, titleStr);
}
void HUDModule::SetMonDelayTime(int sec) {
    Tell(display(), &IHUDComponent::SetDelayTime, sec);
}

// ---- speech bubbles

void HUDModule::SetChat(const std::string& str) {
    Tell(CreateHUD(), &IHUDComponent::SetChat, Speech(m_Creature, str));
}
void HUDModule::SetChatDialogue(const std::string& str, float time) {
    // Comes before CreateHUD, so it runs even if no display can be created.
    CoolChatDialogue();
    Tell(CreateHUD(), &IHUDComponent::SetChatDialogue, Speech(m_Creature, str), time);
}
bool HUDModule::IsChatDialogue() const {
    return HasHUD() && display()->IsChatDialogue();
}
bool HUDModule::IsChatDialogueCool() const {
    // The end is an absolute time. SetChatDialogueCoolTime(5) at time 100 sets it to 105, so this
    // is true at 104.9 and false at 105.
    return Time::exactTime() < m_ChatDialogueCoolEnd;
}
void HUDModule::SetChatDialogueCoolTime(float t) {
    // Replaces the previous end and doesn't add to it; zero or a negative time ends the cool-down
    // at once.
    m_ChatDialogueCoolEnd = Time::exactTime() + double(t);
}

// ---- bars

// Also shows the mana bar, for the kinds of creatures that the options list.
void HUDModule::DisplayHPBar(float f, bool fadeout) {
    IHUDComponent* sign = CreateHUD();
    if (!sign) return;
    sign->ShowHPBar(f, fadeout);
    const auto* record = dynamic_cast<const creature_attr*>(m_Creature.EntityAttr());
    // The cast gives null if the attributes are missing or of another class. Then, or with a
    // maximum of zero that would be divided by below, only the HP bar is shown.
    if (!record || record->maxMP() == 0) return;
    if (OptionInterface::IsEntityTypeSupportMPBar(m_Creature.entityType()) && sign->HasMP())
        sign->ShowMPBar(float(record->mp()) / float(record->maxMP()), fadeout);
}
void HUDModule::ShowHPBar(bool fadeout) {
    const auto* record = dynamic_cast<const creature_attr*>(m_Creature.EntityAttr());
    // Dead creatures keep their bar as it is, and a maximum of zero must not reach the division.
    if (m_Creature.IsDead() || !record || record->maxHP() == 0) return;
    // Divides as double and narrows only the result, since a float holds whole numbers exactly
    // only up to 16777216. With 50 of 200 hit points the bar gets 0.25.
    DisplayHPBar(float(double(record->hp()) / double(record->maxHP())), fadeout);
}
void HUDModule::HideHPBar(bool fadeout) {
    Tell(display(), &IHUDComponent::HideHP, fadeout);
}
void HUDModule::UpdateHPBar(float f) {
    // Creates no display, so a change of hit points alone doesn't give the creature one.
    Tell(display(), &IHUDComponent::UpdateHPBar, f);
}
void HUDModule::UpdateMPBar(float f) {
    // The same option as in DisplayHPBar, so kinds that get no mana bar there also ignore its
    // updates.
    if (OptionInterface::IsEntityTypeSupportMPBar(m_Creature.entityType()))
        Tell(display(), &IHUDComponent::UpdateMPBar, f);
}
void HUDModule::SetHPBarSprite(const Strong<Asset>& sprite) {
    // An asset that is not a Sprite reaches the display as null.
    Tell(display(), &IHUDComponent::SetHPBarSprite, dynamic_cast<Sprite*>(sprite.get()));
}
void HUDModule::SetProgressBarStyle(const std::string& key, int style) {
    Tell(display(), &IHUDComponent::SetProgressBarStyle, key, style);
}

// ---- visibility

void HUDModule::SetHUDActive(int state) {
    Tell(CreateHUD(), &IHUDComponent::SetHUDActive, state);
}
void HUDModule::SetHUDVisible(bool value) {
    // Set before CreateHUD, which reads it: otherwise a display created by this call would start
    // hidden. Hiding creates nothing, and the flag is kept for a later display.
    isHidden = !value;
    Tell(value ? CreateHUD() : display(), &IHUDComponent::SetVisible, value);
}
void HUDModule::SetHUDCull(bool value) {
    Tell(display(), &IHUDComponent::SetCull, value);
}
void HUDModule::SetHUDOccluded(bool flag) {
    // Only true creates a display; without one there is no occlusion to take back.
    Tell(flag ? CreateHUD() : display(), &IHUDComponent::SetHUDOccluded, flag);
}

// ---- elements of the display's template, by name

void HUDModule::SetComponentText(const std::string& key, const std::string& val) {
    // Like most setters in this section, this drops the value if there is no display, so one must
    // exist beforehand.
    Tell(display(), &IHUDComponent::SetComponentText, key, val);
}
void HUDModule::SetComponentImageIcon(const std::string& key, const std::string& val) {
    Tell(display(), &IHUDComponent::SetComponentImageIcon, key, val);
}
void HUDModule::SetComponentSpriteAnimation(const std::string& key, const std::string& animationName, bool loop) {
    Tell(display(), &IHUDComponent::SetComponentSpriteAnimation, key, animationName, loop);
}
void HUDModule::StopComponentChildSpriteAnimation(const std::string& key) {
    Tell(display(), &IHUDComponent::StopComponentChildSpriteAnimation, key);
}
void HUDModule::SetComponentProgress(const std::string& key, float f, bool fadeout) {
    Tell(display(), &IHUDComponent::SetComponentProgress, key, f, fadeout);
}
void HUDModule::SetComponentProgressValue(const std::string& key, int val) {
    Tell(display(), &IHUDComponent::SetComponentProgressValue, key, val);
}
void HUDModule::SetComponentProgressAnimate(const std::string& key, int val) {
    Tell(display(), &IHUDComponent::SetComponentProgressAnimate, key, val);
}
void HUDModule::SetComponentVisible(const std::string& key, bool visible) {
    Tell(display(), &IHUDComponent::SetComponentVisible, key, visible);
}
void HUDModule::SetComponentColor(const std::string& key, float r, float g, float b, float a) {
    Tell(display(), &IHUDComponent::SetComponentColor, key, Color{r, g, b, a});
}
void HUDModule::SetComponentBtnListner(const std::string& key, std::function<void()> callBack) {
    // Creates the display if needed, so that a listener registered early isn't lost.
    Tell(CreateHUD(), &IHUDComponent::SetComponentBtnListner, key, std::move(callBack));
}
int HUDModule::PlayEffectOnHUD(const std::string& key, int effectID, float scale, const std::string& sortLayerID,
                               int renderLayer) {
    // -1 stands for no display; otherwise the result is the handle that RemoveHUDEffect takes.
    return HasHUD() ? display()->PlayEffectOnComponent(key, effectID, scale, sortLayerID, renderLayer) : -1;
}
void HUDModule::RemoveHUDEffect(int handle) {
    Tell(display(), &IHUDComponent::RemoveEffect, handle);
}

Text* HUDModule::GetComponentText(const std::string& key) const {
    // Null without a display. After Unlink the element has to be fetched again, since the next
    // display may be a different one.
    return HasHUD() ? display()->GetComponentText(key) : nullptr;
}
CSGUIImage* HUDModule::GetComponentImage(const std::string& key) const {
    return HasHUD() ? display()->GetComponentImage(key) : nullptr;
}
CSGUIProgressbar* HUDModule::GetComponentProgressbar(const std::string& key) const {
    return HasHUD() ? display()->GetComponentProgressbar(key) : nullptr;
}
SpriteAnimationPlayer* HUDModule::GetComponenSpriteAnimationPlayer(const std::string& key) const {
    return HasHUD() ? display()->GetComponenSpriteAnimationPlayer(key) : nullptr;
}
Transform* HUDModule::GetHUDComponentsTransform(const std::string& key) {
    // Unlike the getters above, this may create the display, so it isn't const.
    IHUDComponent* sign = CreateHUD();
    return sign ? sign->GetComponentsTransform(key) : nullptr;
}
Transform* HUDModule::GetHUDTransform() {
    IHUDComponent* sign = CreateHUD();
    return sign ? sign->GetSelfTransform() : nullptr;
}

// ---- position and distances, queried by the display

Vec3 HUDModule::BillBoardPosition() const {
    // Read from the creature at each call, so the display follows changes of pose and offset.
    return m_Creature.BillBoardPosition();
}
float HUDModule::distance2CameraSQ() const {
    // The creature's stored value; nothing is computed here, so it is as recent as the creature's
    // own last update.
    return m_Creature.distance2CameraSQ;
}
float HUDModule::distance2PlayerSQ() const {
    return m_Creature.distance2PlayerSQ;
}
int HUDModule::effectQualityLevel() const {
    return m_Creature.effectQualityLevel();
}

}  // namespace client
