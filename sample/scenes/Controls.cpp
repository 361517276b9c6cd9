/*
 * Builds ready-made controls out of the boxes and texts of Skin.h. Each function first creates the
 * visible parts below the given parent, then adds the control to the outer box and points it at
 * those parts. Decorations don't take part in raycasts, so that presses reach the control. The
 * scene owns what is created; callers get a reference for setting values and adding listeners.
 */
#include "sample/scenes/Controls.h"

#include "engine/ui/layout/ContentSizeFitter.h"
#include "engine/ui/layout/LayoutGroup.h"

namespace sample {

Slider& MakeSlider(Transform& parent, const Rect& place, float value) {
    UIImage& track = Box(parent, place, Skin::well);
    UIImage& area = Box(track.transform(), {0, 0, place.width, place.height}, Color::clear, nullptr);
    area.raycastTarget = false;
    UIImage& fill = Box(area.transform(), {}, Skin::jade);
    fill.raycastTarget = false;
    UIImage& handle = Box(area.transform(), {}, Skin::paper, &Skin::disc());
    Slider& slider = track.sceneObject().AddComponent<Slider>();
    slider.targetGraphic = &handle;
    slider.fillRect = &fill.rectTransform();
    slider.handleRect = &handle.rectTransform();
    handle.rectTransform().SetPivot({0.5f, 0.5f});
    // The slider moves its parts by their anchors, so position and size are offsets from these.
    // Zero for the fill makes it match its anchors exactly.
    handle.rectTransform().SetAnchoredPosition({});
    slider.SetValue(value);
    fill.rectTransform().SetSizeDelta({});
    // The height is added to that of the track: with a track of 12 it is 10, which makes a round
    // handle of 22 by 22.
    handle.rectTransform().SetSizeDelta({22, 22 - place.height});
    return slider;
}

Scrollbar& MakeScrollbar(Transform& parent, const Rect& place) {
    // The track is transparent but still a raycast target, so it can be pressed beside the handle.
    UIImage& track = Box(parent, place, Color::clear);
    UIImage& handle = Box(track.transform(), {}, Skin::line);
    handle.rectTransform().SetSizeDelta({});
    return track.sceneObject().AddComponent<Scrollbar>([&](Scrollbar& bar) {
        bar.direction = SliderDirection::BottomToTop;
        bar.handleRect = &handle.rectTransform();
        bar.targetGraphic = &handle;
    });
}

InputField& MakeInput(Transform& parent, const Rect& place, const std::string& hint) {
    UIImage& box = Box(parent, place, Skin::well);
    InputField& field = box.sceneObject().AddComponent<InputField>();
    // Hint and typed text have the same rectangle, so the first letter appears just where the hint
    // began.
    field.placeholder =
        &Words(box.transform(), {12, 0, place.width - 24, place.height}, hint, 15, Skin::mist.withAlpha(0.7f));
    field.textComponent = &Words(box.transform(), {12, 0, place.width - 24, place.height}, "", 15);
    field.caretColor = Skin::gold;
    field.selectionColor = Skin::jade.withAlpha(0.4f);
    return field;
}

Toggle& MakeToggle(Transform& parent, const Rect& place, const std::string& text, bool on) {
    UIImage& box = Box(parent, {place.x, place.y, 22, 22}, Skin::well);
    UIImage& tick = Box(box.transform(), {5, 5, 12, 12}, Skin::gold);
    tick.raycastTarget = false;
    Toggle& toggle = box.sceneObject().AddComponent<Toggle>();
    // Set before SetIsOn, so that the tick already belongs to the toggle when it takes its first
    // state.
    toggle.graphic = &tick;
    toggle.SetIsOn(on);
    // The words are a sibling of the box, not a part of it: the control itself is the square of
    // 22.
    Words(parent, {place.x + 32, place.y, place.width - 32, 22}, text, 14);
    return toggle;
}

Dropdown& MakeDropdown(Transform& parent, const Rect& place, const std::vector<std::string>& options) {
    UIImage& box = Box(parent, place, Skin::slate);
    Text& caption = Words(box.transform(), {12, 0, place.width - 34, place.height}, "", 13);
    Words(box.transform(), {place.width - 26, 0, 20, place.height}, "▾", 16, Skin::mist, TextAnchor::MiddleCenter);

    // The list is as high as its rows; its first row is the template that is copied for each option.
    UIImage& list = Box(box.transform(), {0, place.height + 4, place.width, 100}, Skin::line.withAlpha(1));
    VerticalLayoutGroup& rows = list.sceneObject().AddComponent<VerticalLayoutGroup>([](VerticalLayoutGroup& group) {
        group.padding = {2, 2, 2, 2};
        group.spacing = 1;
        group.childControlHeight = group.childControlWidth = false;
    });
    list.sceneObject().AddComponent<ContentSizeFitter>(
        [](ContentSizeFitter& fitter) { fitter.verticalFit = FitMode::PreferredSize; });
    // Narrower by 4 to leave room for the padding of 2 on either side.
    UIImage& row = Box(rows.transform(), {0, 0, place.width - 4, place.height}, Skin::slate);
    Toggle& choice = row.sceneObject().AddComponent<Toggle>();
    UIImage& mark = Box(row.transform(), {6, 8, 3, place.height - 16}, Skin::gold, nullptr);
    mark.raycastTarget = false;
    choice.graphic = &mark;
    Text& label = Words(row.transform(), {16, 0, place.width - 24, place.height}, "", 13);
    return box.sceneObject().AddComponent<Dropdown>([&](Dropdown& dropdown) {
        dropdown.captionText = &caption;
        dropdown.itemText = &label;
        dropdown.listTemplate = &list.rectTransform();
        // Options are added after the caption and the template have been set.
        dropdown.AddOptions(options);
    });
}

}  // namespace sample
