// The common base of controls, which can be disabled, pressed and selected, and show their state.
#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/events/EventSystem.h"

namespace engine {

enum class Transition { None = 0, ColorTint = 1, SpriteSwap = 2 };
BOOST_DESCRIBE_ENUM(Transition, None, ColorTint, SpriteSwap)

struct ColorBlock {
    Color normalColor{1, 1, 1, 1}, highlightedColor{0.96f, 0.96f, 0.96f, 1}, pressedColor{0.78f, 0.78f, 0.78f, 1},
        selectedColor{1, 1, 1, 1}, disabledColor{0.78f, 0.78f, 0.78f, 0.5f};
    float fadeDuration = 0.1f;
};
BOOST_DESCRIBE_STRUCT(ColorBlock, (),
                      (normalColor, highlightedColor, pressedColor, selectedColor, disabledColor, fadeDuration))

struct SpriteState {
    Strong<Sprite> highlightedSprite, pressedSprite, selectedSprite, disabledSprite;
};
BOOST_DESCRIBE_STRUCT(SpriteState, (), (highlightedSprite, pressedSprite, selectedSprite, disabledSprite))

class Selectable : public Component,
                   public PointerDownHandler,
                   public PointerUpHandler,
                   public PointerEnterHandler,
                   public PointerExitHandler,
                   public SelectHandler {
public:
    Ref<Graphic> targetGraphic;  // null: the graphic on the same object
    Transition transition = Transition::ColorTint;
    ColorBlock colors;
    SpriteState spriteState;

    // The control's own setting. IsInteractable also considers the canvas groups above the control.
    bool interactable() const { return interactable_; }
    void SetInteractable(bool interactable);
    bool IsInteractable() const;
    void Select();
    bool pressed() const { return pressed_; }
    // Updates the graphic for the control's present state. To be called when the result of IsInteractable may have
    // changed.
    void ShowState(bool atOnce = false);

    void OnPointerDown(PointerEventData& event) override;
    void OnPointerUp(PointerEventData& event) override;
    void OnPointerEnter(PointerEventData& event) override;
    void OnPointerExit(PointerEventData& event) override;
    void OnSelect() override;
    void OnDeselect() override;
    void OnEnable() override;
    void OnDisable() override;

    // Advances all colour transitions. Called once per frame.
    static void FadeAll(float seconds);

    BOOST_DESCRIBE_CLASS(Selectable, (Component),
                         (targetGraphic, transition, colors, spriteState, SetInteractable, Select), (), (interactable_))

private:
    Graphic* Target();

    bool interactable_ = true, pressed_ = false, inside_ = false, selected_ = false;
    Color from_, to_;
    float share_ = 1;
};

}  // namespace engine
