#include "client/gui/lists/UIChatQuickView.h"

#include "engine/ui/InterfaceTweens.h"

namespace client {

void UIChatQuickView::OnDestroy() {
    mShowTween.Kill();
    CSGUIWindowBase::OnDestroy();
}

void UIChatQuickView::AddOneliner(Variant::List message) {
    if (message.size() < 4) return;
    oneLinerCache.push_back(std::move(message));
    if (currentOnline < 0) GetNextOneline();
}

void UIChatQuickView::GetNextOneline() {
    mShowTween = {};
    if (ShowingOneLiner) ShowingOneLiner->sceneObject().SetActive(false);
    ShowingOneLiner = nullptr;
    if (oneLinerCache.empty() || oneLiner.empty()) {
        currentOnline = -1;
        if (oneLinerRoot) oneLinerRoot->SetActive(false);
        return;
    }
    currentOnline = (currentOnline + 1) % int(oneLiner.size());
    const std::string text = oneLinerCache.front()[3].ToText();
    oneLinerCache.pop_front();
    ShowingOneLiner = oneLiner[size_t(currentOnline)];
    if (!ShowingOneLiner) return GetNextOneline();
    if (oneLinerRoot) oneLinerRoot->SetActive(true);
    ShowingOneLiner->sceneObject().SetActive(true);
    ShowingOneLiner->SetText(text);

    constexpr float riseTime = 0.25f, speed = 32, leastTime = 1;
    RectTransform& line = RectTransform::Of(ShowingOneLiner->sceneObject());
    line.SetAnchoredPosition({0, -50});
    float length = 0;
    if (ShowingOneLiner->ChatField) {
        const RectTransform& field = ShowingOneLiner->ChatField->rectTransform();
        length =
            field.anchoredPosition().x + std::max(field.rect().width, ShowingOneLiner->ChatField->preferredWidth());
    }
    mShowTween = Tweens::NewSequence()
                     .Append(InterfaceTweens::MoveAnchoredAxis(line, 1, 0, riseTime))
                     .Append(InterfaceTweens::MoveAnchoredAxis(line, 0, -length, std::max(length / speed, leastTime))
                                 .SetEase(Ease::Linear))
                     .OnComplete([self = Ref<UIChatQuickView>(this)] {
                         if (self) self->GetNextOneline();
                     });
}

}  // namespace client
