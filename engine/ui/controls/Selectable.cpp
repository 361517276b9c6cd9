#include "engine/ui/controls/Selectable.h"

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/UIImage.h"

namespace engine {

static std::vector<Ref<Selectable>>& Fading() {
    static auto* fading = new std::vector<Ref<Selectable>>;
    return *fading;
}

void Selectable::SetInteractable(bool interactable) {
    if (std::exchange(interactable_, interactable) != interactable) ShowState();
}
bool Selectable::IsInteractable() const {
    return interactable_ && CanvasGroup::Interactable(transform());
}

void Selectable::Select() {
    if (EventSystem* events = EventSystem::current()) events->SetSelected(&sceneObject());
}

void Selectable::OnPointerDown(PointerEventData& event) {
    if (event.pointerId == PointerEventData::mouseRight || event.pointerId == PointerEventData::mouseMiddle) return;
    if (IsInteractable()) Select();
    pressed_ = true;
    ShowState();
}
void Selectable::OnPointerUp(PointerEventData&) {
    pressed_ = false;
    ShowState();
}
void Selectable::OnPointerEnter(PointerEventData&) {
    inside_ = true;
    ShowState();
}
void Selectable::OnPointerExit(PointerEventData&) {
    inside_ = false;
    ShowState();
}
void Selectable::OnSelect() {
    selected_ = true;
    ShowState();
}
void Selectable::OnDeselect() {
    selected_ = false;
    ShowState();
}
void Selectable::OnEnable() {
    ShowState(true);
}
void Selectable::OnDisable() {
    // Deselects the control, which would otherwise still receive keys that are meant for the game.
    if (EventSystem* events = EventSystem::current(); selected_ && events && events->selected() == &sceneObject())
        events->SetSelected(nullptr);
    pressed_ = inside_ = selected_ = false;
    Graphic* target = Target();
    if (!target) return;
    target->SetTint(Color::white);
    auto* image = transition == Transition::SpriteSwap ? dynamic_cast<UIImage*>(target) : nullptr;
    const Sprite* shown = image ? image->overrideSprite() : nullptr;
    for (const Strong<Sprite>& ours : {spriteState.highlightedSprite, spriteState.pressedSprite,
                                       spriteState.selectedSprite, spriteState.disabledSprite})
        if (shown && shown == ours.get()) return image->SetOverrideSprite(nullptr);
}

Graphic* Selectable::Target() {
    return targetGraphic ? targetGraphic.get() : GetComponent<Graphic>();
}

void Selectable::ShowState(bool atOnce) {
    Graphic* target = Target();
    if (!target || !activeAndEnabled()) return;
    const int state = !IsInteractable() ? 4 : pressed_ ? 2 : selected_ ? 3 : inside_ ? 1 : 0;
    if (transition == Transition::SpriteSwap) {
        const Strong<Sprite>* sprites[] = {nullptr, &spriteState.highlightedSprite, &spriteState.pressedSprite,
                                           &spriteState.selectedSprite, &spriteState.disabledSprite};
        Sprite* shown = sprites[state] ? sprites[state]->get() : nullptr;
        auto* image = dynamic_cast<UIImage*>(target);
        if (image && image->overrideSprite() != shown) image->SetOverrideSprite(shown);
    }
    if (transition != Transition::ColorTint) return;
    const Color* tints[] = {&colors.normalColor, &colors.highlightedColor, &colors.pressedColor, &colors.selectedColor,
                            &colors.disabledColor};
    from_ = target->tint();
    to_ = *tints[state];
    share_ = 0;
    if (atOnce || colors.fadeDuration <= 0) {
        target->SetTint(to_);
        share_ = 1;
    } else if (!(from_ == to_)) {
        Fading().push_back(this);
    }
}

void Selectable::FadeAll(float seconds) {
    std::vector<Ref<Selectable>>& fading = Fading();
    for (size_t i = 0; i < fading.size(); ++i) {
        Selectable* each = fading[i].get();
        Graphic* target = each && each->share_ < 1 ? each->Target() : nullptr;
        if (!target) {
            fading[i] = nullptr;
            continue;
        }
        each->share_ = std::min(1.0f, each->share_ + seconds / each->colors.fadeDuration);
        target->SetTint(Lerp(each->from_, each->to_, each->share_));
    }
    std::erase_if(fading, [](const Ref<Selectable>& each) { return !each || each->share_ >= 1; });
}

}  // namespace engine
