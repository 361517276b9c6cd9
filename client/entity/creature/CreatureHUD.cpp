/*
 * Carries names, chat, bars and visibility to the display above a creature's head. A setter picks
 * either NewSign, which makes the display, or Sign, which takes what is there, and Tell then skips
 * the call if the result is null. A value sent through Sign while no display exists is lost, not
 * stored, so the order of calls matters. Guild names, the TMP prefix and chat are first turned
 * into plain text for the kinds of entity that players name. For health, ShowHPBar works out the
 * share from the record and DisplayHPBar shows it, adding mana where it applies.
 */
#include "client/entity/creature/CreatureHUD.h"

#include "client/common/PlayerText.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/looks/HUDModule.h"
#include "client/frame/config/OptionInterface.h"
#include "client/net/EntityOwner.h"
#include "client/ui/text/PlayerMarkup.h"
#include "engine/ui/Sprite.h"

namespace client {
namespace {

// Two ways to the sign: one that makes it, and one that is content without.
IHUDComponent* NewSign(CreatureHUD& creature) {
    // The result can still be null, which is why Tell, DisplayHPBar and the transform getters
    // check it.
    return creature.moduleHUD()->CreateHUD();
}
IHUDComponent* Sign(CreatureHUD& creature) {
    // This makes no display, but it does go through moduleHUD(). Methods that shouldn't even touch
    // the module ask FindModule first.
    return creature.moduleHUD()->display();
}

bool IsWrittenByPlayers(const CreatureHUD& creature) {
    // The kind of entity decides, not the text itself. For other kinds, Title and Speech pass the
    // text on unchanged, including its markup.
    return EntityOwner::IsNamedByPlayers(creature.entityType());
}
std::string Title(const CreatureHUD& creature, const std::string& text) {
    return IsWrittenByPlayers(creature) ? PlayerText::Plain(text) : text;
}
std::string Speech(const CreatureHUD& creature, const std::string& text) {
    return IsWrittenByPlayers(creature) ? PlayerMarkup::Plain(text) : text;
}

// The parameter types of the operation and of the given values are deduced separately, so a value
// only has to convert to what the operation wants. The operation must return void and not be
// const. Arguments are evaluated before the null check, so Title and Speech run even when there is
// no display.
template <class... Wanted, class... Given>
void Tell(IHUDComponent* sign, void (IHUDComponent::*operation)(Wanted...), Given&&... values) {
    if (sign) (sign->*operation)(std::forward<Given>(values)...);
}

}  // namespace

void CreatureHUD::SetHUDPrefabIndex(int index) {
    // Only stores the index; a display that already exists isn't changed by this call.
    m_HUDPrefabIndex = index;
}

// ---- name and titles

void CreatureHUD::SetHUDName(const std::string& name, bool fadeout) {
    // An empty name clears an existing display, but is no reason to make one.
    Tell(name.empty() ? Sign(*this) : NewSign(*this), &IHUDComponent::SetName, name, fadeout);
}
void CreatureHUD::SetNameColor(const Color& color) {
    // Has no effect before the display exists, so the color must follow a call that makes one,
    // such as SetHUDName with a name.
    Tell(Sign(*this), &IHUDComponent::SetNameColor, color);
}
void CreatureHUD::SetNameVisible(bool active) {
    // Makes the display even for false, so that the choice is already in place when a name is set
    // later.
    Tell(NewSign(*this), &IHUDComponent::SetNameVisible, active);
}
void CreatureHUD::SetHUDNameIconVal(const std::string& val) {
    Tell(Sign(*this), &IHUDComponent::SetNameIconVal, val);
}
void CreatureHUD::SetHUDAfterNamePrefix(const std::string& key, bool visible) {
    Tell(Sign(*this), &IHUDComponent::SetHUDAfterNamePrefix, key, visible);
}
void CreatureHUD::SetOfflineText(bool visible) {
    Tell(Sign(*this), &IHUDComponent::SetOfflineText, visible);
}
void CreatureHUD::SetTaskIcon(int _state) {
    Tell(NewSign(*this), &IHUDComponent::SetTaskState, _state);
}
void CreatureHUD::SetGuildName(const std::string& GuildName, const std::string& GuildPos) {
    Tell(NewSign(*this), &IHUDComponent::SetGuildText, Title(*this, GuildName), Title(*this, GuildPos));
}
void CreatureHUD::SetHUDPrefix(bool isShow, const std::string& str) {
    Tell(NewSign(*this), &IHUDComponent::SetPrefix, isShow, str);
}
void CreatureHUD::SetHUDPrefixTMP(const std::string& str, int colorType, const std::string& colorKey) {
    Tell(NewSign(*this), &IHUDComponent::SetPrefixTMP, Title(*this, str), colorType, colorKey);
}
void CreatureHUD::SetTouXian(bool isShow, const std::string& str1, const std::string& str2, const std::string& str3) {
    Tell(NewSign(*this), &IHUDComponent::SetTouXian, isShow, str1, str2, str3);
}
void CreatureHUD::SetTitle(bool isShow, const std::string& titleStr) {
    Tell(NewSign(*this), &IHUDComponent::SetTitle, isShow, titleStr);
}
void CreatureHUD::SetMonDelayTime(int sec) {
    Tell(Sign(*this), &IHUDComponent::SetDelayTime, sec);
}

// ---- what it says

void CreatureHUD::SetChat(const std::string& str) {
    Tell(NewSign(*this), &IHUDComponent::SetChat, Speech(*this, str));
}
void CreatureHUD::SetChatDialogue(const std::string& str, float time) {
    // Comes before the display is made, so it happens even if there turns out to be none to speak
    // through.
    CoolChatDialogue();
    Tell(NewSign(*this), &IHUDComponent::SetChatDialogue, Speech(*this, str), time);
}
bool CreatureHUD::IsChatDialogue() const {
    const HUDModule* module = FindModule<HUDModule>();
    // Asking must not create anything, hence FindModule instead of Sign. HasHUD() is checked
    // before display() is followed.
    return module && module->HasHUD() && module->display()->IsChatDialogue();
}
void CreatureHUD::SetChatDialogueCoolTime(float t) {
    moduleHUD()->SetChatDialogueCoolTime(t);
}
bool CreatureHUD::IsChatDialogueCool() const {
    const HUDModule* module = FindModule<HUDModule>();
    return module && module->IsChatDialogueCool();
}
void CreatureHUD::CoolChatDialogue() {
    moduleHUD()->CoolChatDialogue();
}

// ---- bars

// Mana stands below the health, for the kinds that the options name.
void CreatureHUD::DisplayHPBar(float f, bool fadeout) {
    IHUDComponent* sign = moduleHUD()->CreateHUD();
    if (!sign) return;
    sign->ShowHPBar(f, fadeout);
    // The cast gives null without attributes as well as for a record of another type. Health has
    // already been shown by then, so only the mana bar is left out.
    const auto* record = dynamic_cast<const creature_attr*>(EntityAttr());
    if (!record || record->maxMP() == 0) return;
    // Both the options and the display itself must support mana. The zero check above guards this
    // division: 30 of 120 gives 0.25.
    if (OptionInterface::IsEntityTypeSupportMPBar(entityType()) && sign->HasMP())
        sign->ShowMPBar(float(record->mp()) / float(record->maxMP()), fadeout);
}
void CreatureHUD::ShowHPBar(bool fadeout) {
    const auto* record = dynamic_cast<const creature_attr*>(EntityAttr());
    // Dead creatures get no bar, and a maximum of 0 would mean dividing by zero.
    if (IsDead() || !record || record->maxHP() == 0) return;
    // 750 of 1000 gives 0.75. The division is done in double because float holds whole numbers
    // exactly only up to 16777216, and health may be larger.
    DisplayHPBar(float(double(record->hp()) / double(record->maxHP())), fadeout);
}

void CreatureHUD::HideHPBar(bool fadeout) {
    // Without a module there is no bar to hide, and the check keeps Sign from asking for one.
    if (FindModule<HUDModule>()) Tell(Sign(*this), &IHUDComponent::HideHP, fadeout);
}
void CreatureHUD::UpdateHPBar(float f) {
    Tell(Sign(*this), &IHUDComponent::UpdateHPBar, f);
}
void CreatureHUD::UpdateMPBar(float f) {
    // The same option as in DisplayHPBar, so kinds for which it shows no mana bar get no updates
    // either.
    if (!OptionInterface::IsEntityTypeSupportMPBar(entityType())) return;
    if (IHUDComponent* sign = moduleHUD()->display()) sign->UpdateMPBar(f);
}
void CreatureHUD::SetHPBarSprite(const Strong<Asset>& sprite) {
    // An asset that isn't a Sprite becomes null, and the null is passed on to the display.
    Tell(Sign(*this), &IHUDComponent::SetHPBarSprite, dynamic_cast<Sprite*>(sprite.get()));
}
void CreatureHUD::SetProgressBarStyle(const std::string& key, int style) {
    Tell(Sign(*this), &IHUDComponent::SetProgressBarStyle, key, style);
}

// ---- whether it is seen

void CreatureHUD::SetHUDActive(int state) {
    Tell(NewSign(*this), &IHUDComponent::SetHUDActive, state);
}
void CreatureHUD::SetHUDVisible(bool value) {
    // Hiding does nothing without a module. With one, the display is made even for false, so that
    // it exists to hold the hidden state.
    if (value || FindModule<HUDModule>()) Tell(NewSign(*this), &IHUDComponent::SetVisible, value);
}
void CreatureHUD::SetHUDCulled(bool flag) {
    if (FindModule<HUDModule>()) Tell(Sign(*this), &IHUDComponent::SetCull, flag);
}
void CreatureHUD::SetHUDOccluded(bool flag) {
    // Being occluded makes the display so that it can hold that state; the end of it only matters
    // to one that exists.
    Tell(flag ? NewSign(*this) : Sign(*this), &IHUDComponent::SetHUDOccluded, flag);
}

// ---- entries of its template, by name

void CreatureHUD::SetComponentText(const std::string& key, const std::string& val) {
    // This and the other setters by key take only an existing display, so they must follow a call
    // that makes one.
    Tell(Sign(*this), &IHUDComponent::SetComponentText, key, val);
}
void CreatureHUD::SetComponentImageIcon(const std::string& key, const std::string& val) {
    Tell(Sign(*this), &IHUDComponent::SetComponentImageIcon, key, val);
}
void CreatureHUD::SetComponentSpriteAnimation(const std::string& key, const std::string& animationName, bool loop) {
    Tell(Sign(*this), &IHUDComponent::SetComponentSpriteAnimation, key, animationName, loop);
}
void CreatureHUD::StopComponentChildSpriteAnimation(const std::string& key) {
    Tell(Sign(*this), &IHUDComponent::StopComponentChildSpriteAnimation, key);
}
void CreatureHUD::SetComponentProgress(const std::string& key, float f, bool fadeout) {
    Tell(Sign(*this), &IHUDComponent::SetComponentProgress, key, f, fadeout);
}
void CreatureHUD::SetComponentProgressValue(const std::string& key, int val) {
    Tell(Sign(*this), &IHUDComponent::SetComponentProgressValue, key, val);
}
void CreatureHUD::SetComponentProgressAnimate(const std::string& key, int val) {
    Tell(Sign(*this), &IHUDComponent::SetComponentProgressAnimate, key, val);
}
void CreatureHUD::SetComponentVisible(const std::string& key, bool visible) {
    Tell(Sign(*this), &IHUDComponent::SetComponentVisible, key, visible);
}
void CreatureHUD::SetComponentColor(const std::string& key, float r, float g, float b, float a) {
    Tell(Sign(*this), &IHUDComponent::SetComponentColor, key, Color{r, g, b, a});
}
int CreatureHUD::PlayEffectOnHUD(const std::string& key, int effectID, float scale, const std::string& sortLayerID,
                                 int renderLayer) {
    // -1 means that there is no display and nothing was played.
    return Sign(*this) ? Sign(*this)->PlayEffectOnComponent(key, effectID, scale, sortLayerID, renderLayer) : -1;
}
void CreatureHUD::RemoveHUDEffect(int handle) {
    Tell(Sign(*this), &IHUDComponent::RemoveEffect, handle);
}

Transform* CreatureHUD::GetHUDComponentsTransform(const std::string& key) {
    // Unlike IsChatDialogue, this getter makes the display, as does GetHUDTransform, so that a
    // caller has something to attach to. Null is still possible if none could be made.
    IHUDComponent* sign = NewSign(*this);
    return sign ? sign->GetComponentsTransform(key) : nullptr;
}
Transform* CreatureHUD::GetHUDTransform() {
    IHUDComponent* sign = NewSign(*this);
    return sign ? sign->GetSelfTransform() : nullptr;
}

}  // namespace client
