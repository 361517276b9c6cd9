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
    const float from = parts.anchoredPosition().y,
                now = isSeen ? MoveTowards(from, way_ / scale_, speed * Time::delta()) : 0;
    if (now != from) parts.SetAnchoredPosition({0, now});
}

// Of all, before the first one of a frame looks around: while the camera turns, the others would seem to lag behind.
// From left to right, so that each looks only at those beside it.
void NameStepsUp::FindAreas() {
    static int frame = -1;
    if (std::exchange(frame, Time::frameCount()) == Time::frameCount()) return;
    widest_ = 0;
    for (NameStepsUp* each : all_) {
        each->area_ = each->FindArea();
        widest_ = std::max(widest_, each->area_.width);
    }
    std::ranges::sort(all_, {}, &NameStepsUp::Left);
}

Rect NameStepsUp::FindArea() {
    if (!display_ || !words) return {};
    scale_ = display_->transform().lossyScale().y;
    if (scale_ <= 0 || words->transform().localScale().y <= 0 || words->text().empty()) return {};
    const CanvasGroup* group = display_->GetComponent<CanvasGroup>();
    if (!group || group->alpha() <= 0.1f) return {};
    const float step = RectTransform::Of(sceneObject()).anchoredPosition().y * scale_;
    const Vec2 middle = words->transform().position().xy() - Vec2{0, step};
    const Vec2 size = Vec2{words->preferredWidth(), float(words->fontSize())} * scale_, low = middle - size * 0.5f;
    return std::isfinite(low.x + size.x) ? Rect{low.x, low.y, size.x, size.y} : Rect();
}

// To whoever is lower now, so that nobody changes his mind. What somebody says stands above his name and wants room.
bool NameStepsUp::GivesWayTo(const NameStepsUp& other) const {
    const auto height = [](const NameStepsUp& each) {
        return std::tuple(each.display_->IsChatDialogue(), each.Seen().y, each.instanceId());
    };
    return &other != this && other.area_.width > 0 && height(other) < height(*this);
}

// Above the names that he would lie on. In a dense crowd not all find a place: farther up nobody would know whose name
// it is.
float NameStepsUp::FindWay() const {
    const auto first = std::ranges::upper_bound(all_, area_.x - widest_, {}, &NameStepsUp::Left);
    const float highest = area_.y + 3 * area_.height;
    for (Rect area = area_; area.y < highest;) {
        float free = area.y;
        for (auto other = first; other != all_.end() && (*other)->Left() < area.xMax(); ++other)
            if ((*other)->Seen().Overlaps(area) && GivesWayTo(**other)) free = std::max(free, (*other)->Seen().yMax());
        if (free == area.y) return free - area_.y;
        area.y = free;
    }
    return highest - area_.y;
}

}  // namespace client
