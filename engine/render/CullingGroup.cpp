#include "engine/render/CullingGroup.h"

#include "engine/core/Lists.h"
#include "engine/core/Log.h"
#include "engine/render/Camera.h"

namespace engine {

static std::vector<CullingGroup*> groups;

CullingGroup::CullingGroup() {
    groups.push_back(this);
}
CullingGroup::~CullingGroup() {
    std::replace(groups.begin(), groups.end(), this, static_cast<CullingGroup*>(nullptr));
}

// Updates the groups of this camera. Callbacks may destroy any group and create new ones, so the loop goes by index,
// and destroyed groups leave a null entry.
void CullingGroup::UpdateFor(Camera& camera) {
    for (size_t i = 0; i < groups.size(); ++i)
        if (groups[i] && groups[i]->enabled && groups[i]->camera_.get() == &camera) groups[i]->Update();
    std::erase(groups, nullptr);
}

void CullingGroup::SetSpheres(std::shared_ptr<std::vector<BoundingSphere>> spheres) {
    spheres_ = std::move(spheres);
    states_.resize(std::min(states_.size(), spheres_ ? spheres_->size() : 0));
}

void CullingGroup::SetCount(int count) {
    if (count < 0 || size_t(count) > (spheres_ ? spheres_->size() : 0))
        throw OutOfRange(
            fmt::format("a culling group can't use {} of its {} spheres", count, spheres_ ? spheres_->size() : 0));
    states_.resize(size_t(count));
}

bool CullingGroup::IsVisible(int index) const {
    return At(states_, index).visible;
}
int CullingGroup::Distance(int index) const {
    return At(states_, index).band;
}

void CullingGroup::EraseSwapBack(int index) {
    At(states_, index) = states_.back();
    (*spheres_)[size_t(index)] = (*spheres_)[states_.size() - 1];
    states_.pop_back();
}

void CullingGroup::Update() {
    if (!spheres_) return;
    const Frustum frustum = camera_->frustum();
    const Vec3 from = followsReference_ && reference_ ? reference_->position() : point_;
    // The listener may remove spheres, so each change is reported before the next sphere is checked.
    for (size_t i = 0; spheres_ && i < std::min(states_.size(), spheres_->size()); ++i) {
        const BoundingSphere& sphere = (*spheres_)[i];
        State now;
        now.visible = std::all_of(frustum.planes.begin(), frustum.planes.end(), [&](const Plane& plane) {
            return plane.Distance(sphere.position) >= -sphere.radius;
        });
        const float distance = distances_.empty() ? 0 : engine::Distance(sphere.position, from);
        while (size_t(now.band) < distances_.size() && distances_[size_t(now.band)] <= distance) ++now.band;
        const State before = std::exchange(states_[i], now);
        if ((before.visible != now.visible || before.band != now.band) &&
            !Tell({int(i), now.visible, before.visible, now.band, before.band}))
            return;
    }
}

bool CullingGroup::Tell(const CullingGroupEvent& event) {
    const std::weak_ptr<int> life = life_;
    const auto listener = onStateChanged;
    try {
        if (listener) listener(event);
    } catch (const std::exception& e) {
        LogException(e, "a culling group's listener");
    }
    return !life.expired();
}

}  // namespace engine
