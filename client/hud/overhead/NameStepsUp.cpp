#include "client/hud/overhead/NameStepsUp.h"

#include "client/hud/overhead/HUDComponent.h"
#include "engine/core/Time.h"
#include "engine/math/Scalar.h"

namespace client {

void NameStepsUp::Awake() {
    display_ = sceneObject().GetComponentInParent<HUDComponent>();
    if (display_ && words) return;
    SetEnabled(false);
    throw FormatError(fmt::format("{}: NameStepsUp needs a HUDComponent above it and its field `words`", name()));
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

// Collects the areas of all names before the first one of a frame is moved; otherwise, while the camera turns, names
// would be compared with the others' positions of the last frame. They are sorted from left to right, so that each name
// is only compared with its neighbours.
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
    // Computes the name's position from local positions and scales, since nothing here is rotated. That is cheaper than
    // the world matrices, which nothing else needs.
    Vec2 middle;
    for (const Transform* at = &words->transform(); at; at = at->parent())
        middle = at->localPosition().xy() + middle * at->localScale().xy();
    middle.y -= RectTransform::Of(sceneObject()).anchoredPosition().y * scale_;
    const Vec2 size = Vec2{words->preferredWidth(), float(words->fontSize())} * scale_, low = middle - size * 0.5f;
    return std::isfinite(low.x + size.x) ? Rect{low.x, low.y, size.x, size.y} : Rect();
}

// Returns whether this name moves up to make room for `other`. The lower of two names stays where it is, which keeps
// the order stable from frame to frame. A display with a speech bubble moves above those without: the bubble stands
// over its name and needs the room.
bool NameStepsUp::Shown::GivesWayTo(const Shown& other) const {
    const auto height = [](const Shown& each) { return std::tuple(each.speaks, each.area.y, each.name); };
    return height(other) < height(*this);
}

// Returns how far the name has to move up to clear the names below it, at most three times its height: farther up,
// nobody could tell whose name it is. In a dense crowd some names therefore still overlap.
float NameStepsUp::FindWay() const {
    static std::vector<Rect> inTheWay;  // static, to reuse its memory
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
