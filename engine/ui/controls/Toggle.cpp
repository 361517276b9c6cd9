#include "engine/ui/controls/Toggle.h"

#include "engine/core/Lists.h"

namespace engine {

// Returns all toggles below the group, and all that have joined it. That includes toggles in windows that are closed,
// or that were never open.
static std::vector<Ref<Toggle>> TogglesOf(const ToggleGroup& group, std::vector<Ref<Toggle>> joined) {
    for (Toggle* each : group.sceneObject().GetComponentsInChildren<Toggle>(true))
        if (!Contains(joined, Ref<Toggle>(each))) joined.push_back(each);
    std::erase_if(joined, [&](const Ref<Toggle>& each) { return !each || each->group() != &group; });
    return joined;
}

std::vector<Toggle*> ToggleGroup::activeToggles() const {
    std::vector<Toggle*> on;
    for (const Ref<Toggle>& member : members_)
        if (member && member->group() == this && member->isOn() && member->activeAndEnabled())
            on.push_back(member.get());
    return on;
}

void ToggleGroup::SetAllTogglesOff() {
    const bool allowed = std::exchange(allowSwitchOff, true);
    for (const Ref<Toggle>& each : TogglesOf(*this, members_))
        if (each) each->SetIsOn(false);
    allowSwitchOff = allowed;
}

void ToggleGroup::Add(Toggle& toggle) {
    std::erase_if(members_, [&](const Ref<Toggle>& each) { return !each || each.get() == &toggle; });
    members_.push_back(&toggle);
}

// Switches off all other toggles of the group. But if another one was chosen while `toggle` was disabled, that one
// stays on and `toggle` is switched off.
void ToggleGroup::NoteOn(Toggle& toggle) {
    const bool isChosen = chosen_ && chosen_->isOn() && chosen_->group() == this && chosen_->activeAndEnabled();
    const Ref<Toggle> stays = isChosen ? chosen_ : Ref<Toggle>(&toggle);
    Add(*stays);
    for (const Ref<Toggle>& each : TogglesOf(*this, members_)) {
        if (!stays || !stays->isOn()) return;  // a listener has switched on another toggle
        if (!each || each == stays || !std::exchange(each->isOn_, false)) continue;
        each->ShowTick();
        each->onValueChanged.Fire(false);
    }
}

void Toggle::SetIsOn(bool on) {
    if (on && group_) group_->chosen_ = this;
    if (isOn_ == on) return;
    // The last active toggle of a group can't be switched off.
    if (!on && group_ && activeAndEnabled() && !group_->allowSwitchOff && group_->activeToggles().size() == 1) return;
    isOn_ = on;
    ShowTick();
    const Ref<Toggle> self = this;
    if (on && group_) group_->NoteOn(*this);
    if (self && isOn_ == on) onValueChanged.Fire(on);
}

void Toggle::SetGroup(ToggleGroup* group) {
    if (group_) std::erase(group_->members_, Ref<Toggle>(this));
    group_ = group;
    if (group && isOn_) group->chosen_ = this;
    Join();
}

void Toggle::Join() {
    if (!group_) return;
    group_->Add(*this);
    if (isOn_) group_->NoteOn(*this);
}

void Toggle::ShowTick() {
    if (graphic) graphic->SetTint(Color::white.withAlpha(isOn_ ? 1 : 0));
}

void Toggle::OnPointerClick(PointerEventData& event) {
    if (event.pointerId != PointerEventData::mouseRight && event.pointerId != PointerEventData::mouseMiddle) OnSubmit();
}
void Toggle::OnSubmit() {
    if (IsInteractable()) SetIsOn(!isOn_);
}
void Toggle::OnEnable() {
    Selectable::OnEnable();
    Join();
    ShowTick();
}

}  // namespace engine
