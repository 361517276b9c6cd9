#include "client/gui/lists/CSGUIScrollRectFakeMask.h"

#include "engine/core/SceneObject.h"
#include "engine/ui/InterfaceTweens.h"

namespace client {

void CSGUIScrollRectFakeMask::Start() {
    vertical_ = {m_TopImage, m_BottomImage, {}, {}};
    horizontal_ = {m_RightImage, m_LeftImage, {}, {}};
    if (!m_ScrollRect) m_ScrollRect = sceneObject().GetComponentInParent<ScrollRect>();
    if (m_ScrollRect) m_ScrollRect->onValueChanged.Add({this, &CSGUIScrollRectFakeMask::OnScroll});
}

void CSGUIScrollRectFakeMask::OnDestroy() {
    if (m_ScrollRect) m_ScrollRect->onValueChanged.Remove({this, &CSGUIScrollRectFakeMask::OnScroll});
    for (Pair* pair : {&vertical_, &horizontal_}) {
        pair->highFade.Kill();
        pair->lowFade.Kill();
    }
}

void CSGUIScrollRectFakeMask::Show(Pair& pair, bool high, bool low) {
    pair.highFade.Kill();
    pair.lowFade.Kill();
    pair.highFade = InterfaceTweens::Fade(*pair.high, high ? 1 : 0, m_FadeDuration);
    pair.lowFade = InterfaceTweens::Fade(*pair.low, low ? 1 : 0, m_FadeDuration);
}

void CSGUIScrollRectFakeMask::OnScroll(Vec2 position) {
    if (!m_ScrollRect || !m_ScrollRect->content) return;
    const Vec2 content = m_ScrollRect->content->rect().size(), view = m_ScrollRect->view().rect().size();
    const auto update = [&](Pair& pair, bool isLarger, float at, float highEnd, float lowEnd) {
        if (!pair.isSupported()) return;
        if (!isLarger)
            Show(pair, false, false);
        else if (at > highEnd)
            Show(pair, false, true);
        else
            Show(pair, true, at >= lowEnd);
    };
    update(vertical_, content.y > view.y, position.y, m_Top, m_Bottom);
    update(horizontal_, content.x > view.x, position.x, m_Left, m_Right);
}

void CSGUIScrollRectFakeMask::LateUpdate() {
    if (!isHideMaskWhenStop || !m_ScrollRect) return;
    const Vec2 speed = m_ScrollRect->velocity();
    for (auto [pair, along] : {std::pair(&vertical_, speed.y), {&horizontal_, speed.x}}) {
        if (!pair->isSupported() || std::abs(along) > 1e-6f) continue;
        for (Graphic* image : {pair->high.get(), pair->low.get()})
            if (image->color().a != 0) image->SetColor(image->color().withAlpha(0));
    }
}

}  // namespace client
