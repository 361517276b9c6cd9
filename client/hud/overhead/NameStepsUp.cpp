#include "client/hud/overhead/NameStepsUp.h"

#include "client/hud/overhead/HUDComponent.h"
#include "engine/core/Time.h"
#include "engine/math/Scalar.h"

namespace client {

void NameStepsUp::Awake() {
    display_ = sceneObject().GetComponentInParent<HUDComponent>();
    if (display_ && words) return;
    SetEnabled(false);
    throw FormatError(fmt::format("{}: no display, or no words that could step up", name()));
}

void NameStepsUp::LateUpdate() {
    FindAreas();
    RectTransform& parts = RectTransform::Of(sceneObject());
    const bool isSeen = area_.width > 0;
    way_ = isSeen ? FindWay() : 0;
    if (isSeen) shown_[place_].area.y = area_.y + way_;
    const float from = parts.anchoredPosition().y,
                now = isSeen ? MoveTowards(from, way_ / scale_, speed * Time::delta()) : 0;
    if (now != from) parts.SetAnchoredPosition({0, now});
}

// Of all, before the first one of a frame looks around: while the camera turns, the others would seem to lag behind.
// From left to right, so that each looks only at those beside it.
void NameStepsUp::FindAreas() {
    static int frame = -1;
    if (std::exchange(frame, Time::frameCount()) == Time::frameCount()) return;
    shown_.clear();
    widest_ = 0;
    for (NameStepsUp* each : all_) {
        each->area_ = each->FindArea();
        if (each->area_.width <= 0) continue;
        const Rect seen{each->area_.x, each->area_.y + each->way_, each->area_.width, each->area_.height};
        shown_.push_back({seen, each->display_->IsChatDialogue(), each});
        widest_ = std::max(widest_, seen.width);
    }
    std::ranges::sort(shown_, {}, &Shown::Left);
    for (size_t i = 0; i < shown_.size(); ++i) shown_[i].name->place_ = i;
}

Rect NameStepsUp::FindArea() {
    if (!display_ || !words) return {};
    scale_ = display_->transform().lossyScale().y;
    if (scale_ <= 0 || words->transform().localScale().y <= 0) return {};
    const CanvasGroup* group = RectTransform::Of(display_->sceneObject()).roles.group;
    if (group && group->alpha() <= 0.1f) return {};
    // Nothing is turned here, and nobody else asks where in the world it is: the matrices would be made for this alone.
    Vec2 middle;
    for (const Transform* at = &words->transform(); at; at = at->parent())
        middle = at->localPosition().xy() + middle * at->localScale().xy();
    middle.y -= RectTransform::Of(sceneObject()).anchoredPosition().y * scale_;
    const Vec2 size = Vec2{words->preferredWidth(), float(words->fontSize())} * scale_, low = middle - size * 0.5f;
    return std::isfinite(low.x + size.x) ? Rect{low.x, low.y, size.x, size.y} : Rect();
}

// To whoever is lower now, so that nobody changes his mind. What somebody says stands above his name and wants room.
bool NameStepsUp::Shown::GivesWayTo(const Shown& other) const {
    const auto height = [](const Shown& each) { return std::tuple(each.speaks, each.area.y, each.name); };
    return height(other) < height(*this);
}

// Above the names that he would lie on. In a dense crowd not all find a place: farther up nobody would know whose name
// it is.
float NameStepsUp::FindWay() const {
    static std::vector<Rect> inTheWay;  // its memory stays
    inTheWay.clear();
    const Rect reach{area_.x, area_.y, area_.width, area_.height * 4};
    const Shown& own = shown_[place_];
    auto other = std::ranges::upper_bound(shown_, reach.x - widest_, {}, &Shown::Left);
    for (; other != shown_.end() && other->Left() < reach.xMax(); ++other)
        if (other->area.Overlaps(reach) && own.GivesWayTo(*other)) inTheWay.push_back(other->area);
    float free = area_.y;
    for (float before = -std::numeric_limits<float>::infinity(); before < free;) {
        before = free;
        for (const Rect& each : inTheWay)
            if (each.y < free + area_.height && each.yMax() > free) free = each.yMax();
    }
    return std::min(free - area_.y, area_.height * 3);
}

}  // namespace client
