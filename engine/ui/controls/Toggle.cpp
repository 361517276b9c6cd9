#include "engine/ui/controls/Toggle.h"

namespace engine {

std::vector<Toggle*> ToggleGroup::activeToggles() const {
    std::vector<Toggle*> on;
    for (const Ref<Toggle>& member : members_)
        if (member && member->isOn()) on.push_back(member.get());
    return on;
}

void ToggleGroup::SetAllTogglesOff() {
    const bool allowed = std::exchange(allowSwitchOff, true);
    for (const Ref<Toggle>& member : std::vector(members_))
        if (member) member->SetIsOn(false);
    allowSwitchOff = allowed;
}

void ToggleGroup::Add(Toggle& toggle) {
    std::erase(members_, Ref<Toggle>(&toggle));
    members_.push_back(&toggle);
}

// One that comes back switched on gives way to the one that was chosen meanwhile.
void ToggleGroup::NoteOn(Toggle& toggle) {
    const bool isChosen = chosen_ && chosen_->isOn() && chosen_->group() == this && chosen_->activeAndEnabled();
    const Ref<Toggle> stays = isChosen ? chosen_ : Ref<Toggle>(&toggle);
    Add(*stays);
    for (const Ref<Toggle>& member : std::vector(members_))
        if (member && !(member == stays)) member->SetIsOn(false);
}

void Toggle::SetIsOn(bool on) {
    if (on && group_) group_->chosen_ = this;  // others may be on as well while their window is closed
    if (isOn_ == on) return;
    // The last one of a group stays on.
    if (!on && group_ && activeAndEnabled() && !group_->allowSwitchOff && group_->activeToggles().size() == 1) return;
    isOn_ = on;
    ShowTick();
    const Ref<Toggle> self = this;
    if (on && group_ && activeAndEnabled()) group_->NoteOn(*this);
    if (self) onValueChanged.Fire(on);
}

void Toggle::SetGroup(ToggleGroup* group) {
    if (group_) std::erase(group_->members_, Ref<Toggle>(this));
    group_ = group;
    if (group && isOn_) group->chosen_ = this;
    if (activeAndEnabled()) Join();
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
void Toggle::OnDisable() {
    if (group_) std::erase(group_->members_, Ref<Toggle>(this));
    Selectable::OnDisable();
}

}  // namespace engine
