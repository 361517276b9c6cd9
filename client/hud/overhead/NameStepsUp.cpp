#include "client/hud/overhead/NameStepsUp.h"

#include "client/hud/overhead/HUDComponent.h"
#include "engine/core/Time.h"
#include "engine/math/Scalar.h"

namespace client {

void NameStepsUp::Awake() {
    display_ = sceneObject().GetComponentInParent<HUDComponent>();
    if (!display_ || !words) throw FormatError(fmt::format("{}: no display, or no words that could step up", name()));
}

void NameStepsUp::LateUpdate() {
    RectTransform& parts = RectTransform::Of(sceneObject());
    const float scale = display_->transform().lossyScale().y, from = parts.anchoredPosition().y;
    area_ = FindArea(scale, from * scale);
    const bool isSeen = area_.width > 0;
    way_ = isSeen ? FindWay() : 0;
    const float now = isSeen ? MoveTowards(from, way_ / scale, speed * Time::delta()) : 0;
    if (now != from) parts.SetAnchoredPosition({0, now});
}

Rect NameStepsUp::FindArea(float scale, float step) const {
    const CanvasGroup* group = display_->GetComponent<CanvasGroup>();
    const bool isSeen = scale > 0 && words->transform().localScale().y > 0 && group && group->alpha() > 0.1f;
    if (!isSeen || words->text().empty()) return {};
    const Vec2 middle = words->transform().position().xy() - Vec2{0, step};
    const Vec2 size = Vec2{words->preferredWidth(), float(words->fontSize())} * scale, low = middle - size * 0.5f;
    return {low.x, low.y, size.x, size.y};
}

// To whoever is lower now, so that nobody changes his mind. What somebody says stands above his name and wants room.
bool NameStepsUp::GivesWayTo(const NameStepsUp& other) const {
    const auto height = [](const NameStepsUp& each) {
        return std::tuple(each.display_->IsChatDialogue(), each.Seen().y, each.instanceId());
    };
    return &other != this && other.area_.width > 0 && height(other) < height(*this);
}

// Above the names that he would lie on. In a dense crowd not all find a place.
float NameStepsUp::FindWay() const {
    constexpr int mostLooks = 4;
    Rect area = area_;
    bool isFree = false;
    for (int look = 0; look < mostLooks && !std::exchange(isFree, true); ++look)
        for (const NameStepsUp* other : all_)
            if (other->Seen().Overlaps(area) && GivesWayTo(*other)) {
                area.y = other->Seen().yMax();
                isFree = false;
            }
    return area.y - area_.y;
}

}  // namespace client
