// A checkbox. In a group, only one toggle is on at a time.
#pragma once

#include "engine/ui/Seen.h"
#include "engine/ui/controls/ControlEvent.h"
#include "engine/ui/controls/Selectable.h"

namespace engine {

class Toggle;

class ToggleGroup : public Component {
public:
    bool allowSwitchOff = false;
    std::vector<Toggle*> activeToggles() const;
    bool anyTogglesOn() const { return !activeToggles().empty(); }
    void SetAllTogglesOff();

    BOOST_DESCRIBE_CLASS(ToggleGroup, (Component), (allowSwitchOff, SetAllTogglesOff), (), ())

private:
    friend class Toggle;
    void Add(Toggle& toggle);
    void NoteOn(Toggle& toggle);
    std::vector<Ref<Toggle>> members_;  // all toggles that have joined the group so far
    Ref<Toggle> chosen_;                // the last one that was chosen, even if all toggles were disabled at that time
};

class Toggle : public Selectable, public PointerClickHandler, public SubmitHandler {
public:
    Ref<Graphic> graphic;               // the check mark
    ControlEvent<bool> onValueChanged;  // also fired when the value is set by code

    bool isOn() const { return isOn_; }
    void SetIsOn(bool on);
    ToggleGroup* group() const { return group_.get(); }
    void SetGroup(ToggleGroup* group);

    void OnPointerClick(PointerEventData& event) override;
    void OnSubmit() override;
    void OnEnable() override;
    void LateUpdate() override {
        if (tick_.AreOthers(graphic)) ShowTick();
    }

    BOOST_DESCRIBE_CLASS(Toggle, (Selectable), (graphic, onValueChanged, isOn, SetIsOn), (), (isOn_, group_))

private:
    friend class ToggleGroup;
    void Join();
    void ShowTick();
    bool isOn_ = true;
    Ref<ToggleGroup> group_;
    Seen<Ref<Graphic>> tick_;
};

}  // namespace engine
