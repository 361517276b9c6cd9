#include "engine/ui/controls/ScrollRect.h"

#include "engine/core/Time.h"

namespace engine {

static float& On(Vec2& v, int axis) {
    return axis == 0 ? v.x : v.y;
}

// Returns the matrix from `inner` to `top`. An object that is hidden by a scale of 0 keeps its place: the scale counts
// as 1.
static Matrix4 PlaceBelow(const Transform& top, const Transform& inner) {
    Matrix4 place;
    for (const Transform* at = &inner; at && at != &top; at = at->parent()) {
        const Vec3& scale = at->localScale();
        const Vec3 shown{scale.x == 0 ? 1 : scale.x, scale.y == 0 ? 1 : scale.y, 1};
        place = Matrix4::TRS(at->localPosition(), at->localRotation(), shown) * place;
    }
    return place;
}

Rect ScrollRect::contentBounds() const {
    if (!content) return {};
    const Matrix4 toView =
        content->IsChildOf(view()) ? PlaceBelow(view(), *content) : view().worldToLocal() * content->localToWorld();
    Vec2 low, high;
    const auto corners = content->localCorners();
    for (size_t i = 0; i < 4; ++i) {
        const Vec2 corner = toView.Point(corners[i]).xy();
        low = i ? Min(low, corner) : corner;
        high = i ? Max(high, corner) : corner;
    }
    return Rect::MinMax(low.x, low.y, high.x, high.y);
}

float ScrollRect::Normalized(int axis) const {
    const Rect inner = contentBounds(), outer = view().rect();
    const float start = axis == 0 ? inner.x - outer.x : inner.y - outer.y,
                spare = axis == 0 ? inner.width - outer.width : inner.height - outer.height;
    if (spare <= 0.001f) return start < 0 ? 1 : axis == 0 ? 0 : 1;  // all of the content is visible
    // Callers compare the result with 0 and 1 to detect the ends, but positions in long contents are imprecise.
    const float coarse = 0.01f + spare * 1e-6f;
    if (std::fabs(start) <= coarse) return 0;
    return std::fabs(start + spare) <= coarse ? 1 : -start / spare;
}

void ScrollRect::SetNormalized(int axis, float share) {
    if (!content) return;
    const Rect inner = contentBounds(), outer = view().rect();
    const float spare = axis == 0 ? inner.width - outer.width : inner.height - outer.height;
    if (spare <= 0) return;
    const float start = axis == 0 ? inner.x - outer.x : inner.y - outer.y;
    const float step = -share * spare - start;
    if (std::fabs(step) < 0.001f) return;
    Vec2 position = content->anchoredPosition();
    On(position, axis) += step;
    content->SetAnchoredPosition(position);
    On(velocity_, axis) = 0;
    hasGrip_ = false;
    Report();
}

void ScrollRect::SetNormalizedPosition(const Vec2& position) {
    SetNormalized(0, position.x);
    SetNormalized(1, position.y);
}

Vec2 ScrollRect::Excess(const Vec2& moved) const {
    if (movementType == MovementType::Unrestricted || !content) return {};
    const Rect inner = contentBounds(), outer = view().rect();
    auto excess = [](float low, float high, float viewLow, float viewHigh, bool toTop) {
        if (high - low <= viewHigh - viewLow)
            return toTop ? viewHigh - high : viewLow - low;  // content that fits lies at the beginning
        return low > viewLow ? viewLow - low : high < viewHigh ? viewHigh - high : 0.0f;
    };
    return {horizontal ? excess(inner.x + moved.x, inner.xMax() + moved.x, outer.x, outer.xMax(), false) : 0,
            vertical ? excess(inner.y + moved.y, inner.yMax() + moved.y, outer.y, outer.yMax(), true) : 0};
}

void ScrollRect::MoveContent(Vec2 position) {
    if (!horizontal) position.x = content->anchoredPosition().x;
    if (!vertical) position.y = content->anchoredPosition().y;
    content->SetAnchoredPosition(position);
}

void ScrollRect::OnInitializeDrag(PointerEventData& event) {
    // A tap that stops a gliding list isn't meant for the entry that happens to be under the finger.
    constexpr float gliding = 100;  // units per second
    if (velocity_.length() > gliding) event.eligibleForClick = false;
    velocity_ = {};
}

void ScrollRect::OnBeginDrag(PointerEventData& event) {
    const std::optional<Vec2> at = ScreenPlace::ToLocal(view(), event.position, event.pressCamera.get());
    if (!at || !content || !activeAndEnabled()) return;
    std::erase(fingers_, event.pointerId);
    fingers_.push_back(event.pointerId);
    Grip(*at);
}

void ScrollRect::Grip(const Vec2& at) {
    dragStart_ = at;
    contentStart_ = content->anchoredPosition();
    hasGrip_ = true;
}

void ScrollRect::OnDrag(PointerEventData& event) {
    const std::optional<Vec2> at = ScreenPlace::ToLocal(view(), event.position, event.pressCamera.get());
    if (fingers_.empty() || fingers_.back() != event.pointerId || !at || !content) return;
    if (!hasGrip_)
        Grip(ScreenPlace::ToLocal(view(), event.position - event.delta, event.pressCamera.get()).value_or(*at));
    Vec2 position = contentStart_ + *at - dragStart_;
    const Vec2 excess = Excess(position - content->anchoredPosition()), size = view().size();
    position += excess;
    if (movementType == MovementType::Elastic) {  // the resistance increases with the distance from the end
        auto stretched = [](float way, float length) {
            return length > 0 ? (1 - 1 / (std::fabs(way) * 0.55f / length + 1)) * length * Sign(way) : 0;
        };
        if (excess.x != 0) position.x -= stretched(excess.x, size.x);
        if (excess.y != 0) position.y -= stretched(excess.y, size.y);
    }
    MoveContent(position);
}

// If another finger is still dragging, that finger moves the content on from its present position.
void ScrollRect::OnEndDrag(PointerEventData& event) {
    if (!fingers_.empty() && fingers_.back() == event.pointerId) hasGrip_ = false;
    std::erase(fingers_, event.pointerId);
}

void ScrollRect::OnScroll(PointerEventData& event) {
    if (!content) return;
    Vec2 step{event.scrollDelta.x, -event.scrollDelta.y};
    if (vertical && !horizontal && step.y == 0) step.y = step.x;
    if (horizontal && !vertical && step.x == 0) step.x = -step.y;
    Vec2 position = content->anchoredPosition() + step * scrollSensitivity;
    if (movementType != MovementType::Unrestricted) position += Excess(position - content->anchoredPosition());
    velocity_ = {};
    MoveContent(position);
}

void ScrollRect::Glide(float seconds) {
    const Vec2 excess = Excess({});
    Vec2 position = content->anchoredPosition();
    for (int axis : {0, 1}) {
        float &place = On(position, axis), &speed = On(velocity_, axis);
        const float back = axis == 0 ? excess.x : excess.y;
        if (movementType == MovementType::Elastic && std::fabs(back) > 0.01f) {
            place = SmoothDamp(place, place + back, speed, elasticity, kInfinity, seconds);
            if (std::fabs(speed) < 1 && std::fabs(back) < 0.5f) {
                place += back * 0.5f;
                speed = 0;
            }
        } else if (inertia) {
            speed *= std::pow(decelerationRate, seconds);
            if (std::fabs(speed) < 1) speed = 0;
            place += speed * seconds;
        } else {
            speed = 0;
        }
    }
    if (movementType == MovementType::Clamped) {
        const Vec2 over = Excess(position - content->anchoredPosition());
        position += over;
        // Content that is stopped by its end no longer glides.
        if (over.x != 0) velocity_.x = 0;
        if (over.y != 0) velocity_.y = 0;
    }
    if (!(position.x == content->anchoredPosition().x && position.y == content->anchoredPosition().y))
        MoveContent(position);
}

void ScrollRect::LateUpdate() {
    HearBars(horizontalScrollbar.get(), verticalScrollbar.get());
    if (!content) return;
    const float seconds = Time::unscaledDelta();
    if (seconds > 0) {
        if (!dragging())
            Glide(seconds);
        else if (inertia)
            velocity_ = Lerp(velocity_, (content->anchoredPosition() - before_) / seconds, seconds * 10);
    }
    before_ = content->anchoredPosition();
    Report();
}

// Updates the scrollbars, and fires onValueChanged if the position has changed, whatever code has changed it.
void ScrollRect::Report() {
    if (reporting_) return;
    ShowInBars();
    const Vec2 position = normalizedPosition();
    if (position == std::exchange(reportedPosition_, position)) return;
    onValueChanged.Fire(position);
}

void ScrollRect::ShowInBars() {
    if (!horizontalScrollbar && !verticalScrollbar) return;
    reporting_ = true;
    const Vec2 position = normalizedPosition();
    const Rect inner = contentBounds(), outer = view().rect();
    if (horizontalScrollbar) {
        horizontalScrollbar->SetSize(inner.width > 0 ? outer.width / inner.width : 1);
        horizontalScrollbar->SetValue(position.x);
    }
    if (verticalScrollbar) {
        verticalScrollbar->SetSize(inner.height > 0 ? outer.height / inner.height : 1);
        verticalScrollbar->SetValue(position.y);
    }
    reporting_ = false;
}

void ScrollRect::HearBars(Scrollbar* horizontal, Scrollbar* vertical) {
    const auto hear = [this](Ref<Scrollbar>& heard, Scrollbar* bar, void (ScrollRect::*moved)(float)) {
        if (heard.get() == bar) return;
        if (heard) heard->onValueChanged.Remove({this, moved});
        heard = bar;
        if (bar) bar->onValueChanged.Add({this, moved});
    };
    hear(heardHorizontal_, horizontal, &ScrollRect::HorizontalBarMoved);
    hear(heardVertical_, vertical, &ScrollRect::VerticalBarMoved);
}

void ScrollRect::OnEnable() {
    HearBars(horizontalScrollbar.get(), verticalScrollbar.get());
    if (content) before_ = content->anchoredPosition();
}
void ScrollRect::OnDisable() {
    HearBars(nullptr, nullptr);
    fingers_.clear();
    velocity_ = {};
}

}  // namespace engine
