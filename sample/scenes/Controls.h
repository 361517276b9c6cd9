// Controls in the style of the sample windows, placed like the widgets of Skin.h.
//
//     MakeSlider(window, {18, 324, 264, 12}, 0.7f).onValueChanged.Add([](float value) { ... });
#pragma once

#include "engine/ui/controls/Dropdown.h"
#include "engine/ui/controls/InputField.h"
#include "engine/ui/controls/Scrollbar.h"
#include "sample/scenes/Skin.h"

namespace sample {

Slider& MakeSlider(Transform& parent, const Rect& place, float value);
Scrollbar& MakeScrollbar(Transform& parent, const Rect& place);  // vertical
InputField& MakeInput(Transform& parent, const Rect& place, const std::string& hint);
Toggle& MakeToggle(Transform& parent, const Rect& place, const std::string& text, bool on);
Dropdown& MakeDropdown(Transform& parent, const Rect& place, const std::vector<std::string>& options);

}  // namespace sample
