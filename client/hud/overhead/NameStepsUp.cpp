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
void NameStepsUp::FindAreas() {
    static int frame = -1;
    if (std::exchange(frame, Time::frameCount()) == Time::frameCount()) return;
    for (NameStepsUp* each : all_) each->area_ = each->FindArea();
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
    return {low.x, low.y, size.x, size.y};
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
    constexpr int mostLooks = 4;
    const float highest = area_.y + 3 * area_.height;
    Rect area = area_;
    bool isFree = false;
    for (int look = 0; look < mostLooks && area.y < highest && !std::exchange(isFree, true); ++look)
        for (const NameStepsUp* other : all_)
            if (other->Seen().Overlaps(area) && GivesWayTo(*other)) {
                area.y = other->Seen().yMax();
                isFree = false;
            }
    return std::min(area.y, highest) - area_.y;
}

}  // namespace client
