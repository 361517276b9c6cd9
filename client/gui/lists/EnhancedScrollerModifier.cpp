#include "client/gui/lists/EnhancedScrollerModifier.h"

#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/controls/RecyclingList.h"

namespace client {

Vec2 EnhancedScrollerModifier::ScaleFor(const Vec2& design, const Vec2& display) {
    if (design.x <= 0 || design.y <= 0 || display.x <= 0 || display.y <= 0) return Vec2::one;
    const float shown = display.x / display.y, designed = design.x / design.y;
    Vec2 scale = Vec2::one;
    if (designed < shown) scale.x = std::trunc(shown * design.y) / design.x;
    // divided by the width instead of the height: existing designs rely on that
    if (designed > shown) scale.y = std::trunc(design.x / shown) / design.x;
    return scale;
}

IEnhancedScrollerModifierDelegate* EnhancedScrollerModifier::Source() const {
    if (m_EnhancedScrollerModifierDelegateBehaviour)
        return dynamic_cast<IEnhancedScrollerModifierDelegate*>(m_EnhancedScrollerModifierDelegateBehaviour.get());
    return sceneObject().GetComponentInChildren<IEnhancedScrollerModifierDelegate>();
}

void EnhancedScrollerModifier::Awake() {
    if (!m_EnhancedScroller) m_EnhancedScroller = sceneObject().GetComponentInChildren<RecyclingList>();
    const Canvas* canvas = Canvas::Above(transform());
    if (canvas) m_Scale = ScaleFor({float(designWidth), float(designHeight)}, canvas->pixelSize());
    IEnhancedScrollerModifierDelegate* source = Source();
    if (!source || !m_EnhancedScroller) return LogError("{} has no list or list delegate among its children", name());
    const Ref<EnhancedScrollerModifier> self = this;
    source->onAllCellViewRefreshFinish = [self] {
        if (self) self->Refresh();
    };
    source->onCreateCellView = [](ListCell& cell) {
        if (auto* group = cell.GetComponent<CanvasGroup>()) group->SetAlpha(1);
    };
    m_EnhancedScroller->allCellViewsScrolled.Add({this, &EnhancedScrollerModifier::Refresh});
    m_EnhancedScroller->forceLayoutOnCreate = true;
}

void EnhancedScrollerModifier::OnDestroy() {
    if (m_EnhancedScroller) m_EnhancedScroller->allCellViewsScrolled.Remove({this, &EnhancedScrollerModifier::Refresh});
}

// ---- distances

Vec3 EnhancedScrollerModifier::Place(const Transform& of) const {
    const Canvas* canvas = m_UseScreenPos ? Canvas::Above(transform()) : nullptr;
    const Camera* camera = canvas ? canvas->camera() : nullptr;
    return camera ? camera->WorldToScreen(of.position()) : of.position();
}

float EnhancedScrollerModifier::DistanceOf(const Transform& cell, float halfView) const {
    const Vec3 way = Place(*m_Anchor) - Place(cell);
    const bool isVertical = m_EnhancedScroller->scrollDirection == 0;
    const float reach = halfView * (isVertical ? m_Scale.y : m_Scale.x);
    return reach > 0 ? std::fabs(isVertical ? way.y : way.x) / reach : 0;
}

float EnhancedScrollerModifier::AlphaOf(int dataIndex, float distance) const {
    const bool isOuter = dataIndex == 0 || dataIndex == m_EnhancedScroller->numberOfCells() - 1;
    if (m_NeedSetAlpha && isOuter) return distance >= 1 ? 0 : 1;
    return m_AlphaCurve.Evaluate(distance);
}

void EnhancedScrollerModifier::Bend(ListCell& cell, float distance) const {
    if (auto* group = cell.GetComponent<CanvasGroup>()) group->SetAlpha(AlphaOf(cell.dataIndex, distance));
    RectTransform& rect = cell.rectTransform();
    if (m_SupportDepthMode) {
        const Vec2& place = rect.anchoredPosition();
        rect.SetAnchoredPosition3D({place.x, place.y, m_DepthCurve.Evaluate(distance) * m_DepthScale});
    }
    if (m_SupportPosOffsetMode == PosOffsetMode::None || rect.childCount() == 0) return;
    RectTransform& inside = RectTransform::Of(rect.Child(0).sceneObject());
    const float offset = m_PosOffsetCurve.Evaluate(distance);
    const Vec2 place = inside.anchoredPosition();
    inside.SetAnchoredPosition(m_SupportPosOffsetMode == PosOffsetMode::Horizontal ? Vec2(place.x, offset)
                                                                                   : Vec2(offset, place.y));
}

void EnhancedScrollerModifier::Refresh() {
    if (!m_EnhancedScroller || !m_Anchor || !m_SizeRect) return;
    const Vec2& view = m_SizeRect->size();
    const float half = (m_EnhancedScroller->scrollDirection == 0 ? view.y : view.x) * 0.5f;
    int focus = -1;
    float nearest = std::numeric_limits<float>::max();
    for (ListCell* cell : m_EnhancedScroller->activeCellViews()) {
        const float distance = DistanceOf(cell->transform(), half);
        if (distance < nearest) {
            nearest = distance;
            focus = cell->dataIndex;
        }
        Bend(*cell, distance);
    }
    const int before = std::exchange(m_CurrentFocusDataIndex, focus);
    IEnhancedScrollerModifierDelegate* source = before != focus ? Source() : nullptr;
    if (source && source->onFocusDataIndexChange) source->onFocusDataIndexChange(focus, before);
}

}  // namespace client
