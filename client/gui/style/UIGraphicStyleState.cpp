#include "client/gui/style/UIGraphicStyleState.h"

#include "client/gui/style/UIGraphicStyleStateBriskBehaviour.h"
#include "engine/tween/Tween.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/controls/Selectable.h"

namespace client {

void UIGraphicStyleState::Apply(Graphic& graphic, UIGraphicStyleStateBriskBehaviour& owner,
                                bool runStateChangeAnim) const {
    auto* control = graphic.GetComponent<Selectable>();
    if (control && selectableInteractableMode != SelectableInteractableMode::DontCare)
        control->SetInteractable(selectableInteractableMode == SelectableInteractableMode::Enable);
    if (runStateChangeAnim && HasDOTween()) Animate(graphic, owner);

    auto* image = dynamic_cast<UIImage*>(&graphic);
    if (!image || !applySpriteMaterial) return;
    if (!spriteMaterialID.empty()) return owner.ApplySpriteMaterial(spriteMaterialGroupID, spriteMaterialID);
    image->SetMaterial(nullptr);
    image->SetOverrideSprite(nullptr);
}

void UIGraphicStyleState::Animate(Graphic& graphic, UIGraphicStyleStateBriskBehaviour& owner) const {
    owner.FinishAnimations();  // an unfinished animation would leave the graphic at another scale
    const int vibrato = int(m_ChangeStateEvent_f0);
    const bool isPunch = onChangeStateEventMode == OnChangeStateAnimationMode::DOTweenPunchScale;
    constexpr auto size = Tweens::Channel::LocalScale;
    owner.Keep(isPunch ? Tweens::Punch(graphic.transform(), size, m_ChangeStateEvent_v0, m_Duration, vibrato,
                                       m_ChangeStateEvent_f1)
                       : Tweens::Shake(graphic.transform(), size, m_ChangeStateEvent_v0, m_Duration, vibrato,
                                       m_ChangeStateEvent_f1, m_ChangeStateEvent_f2 > 0));
}

UIGraphicStyleState* UIGraphicStyleStateGroup::Find(const std::string& stateName) const {
    for (const Strong<UIGraphicStyleState>& each : states)
        if (each && each->stateName() == stateName) return each.get();
    return nullptr;
}
UIGraphicStyleState* UIGraphicStyleStateGroup::Find(UIGraphicStyleState::SelectableInteractableMode selectState) const {
    for (const Strong<UIGraphicStyleState>& each : states)
        if (each && each->selectableInteractableMode == selectState) return each.get();
    return nullptr;
}

}  // namespace client
