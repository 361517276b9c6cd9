// The engine's culling group together with its bounding spheres, which can be added and removed one by one.
//
//     const int index = group.Add(position, radius);
//     group.EraseSwapBack(index);                        // the last sphere moves to this index
#pragma once

#include "client/Common.h"
#include "engine/render/CullingGroup.h"

namespace client {

class CullingGroupProxy {
public:
    CullingGroupProxy() { group_.SetSpheres(boundingSpheres_); }

    CullingGroup& group() { return group_; }
    const std::vector<BoundingSphere>& boundingSpheres() const { return *boundingSpheres_; }
    int size() const { return int(boundingSpheres_->size()); }

    // Adds a sphere, which the culling group ignores until SetBoundingSphereCount() is called.
    int AddOnly(const Vec3& position, float radius) {
        boundingSpheres_->push_back({position, radius});
        return size() - 1;
    }
    int Add(const Vec3& position, float radius) {
        const int index = AddOnly(position, radius);
        SetBoundingSphereCount();
        return index;
    }
    void EraseSwapBack(int index) {
        group_.EraseSwapBack(index);
        boundingSpheres_->pop_back();
    }
    void SetBoundingSpheres(std::vector<BoundingSphere> spheres) {
        *boundingSpheres_ = std::move(spheres);
        SetBoundingSphereCount();
    }
    void SetBoundingSphereCount() { group_.SetCount(size()); }
    void Clear() { SetBoundingSpheres({}); }

private:
    std::shared_ptr<std::vector<BoundingSphere>> boundingSpheres_ = std::make_shared<std::vector<BoundingSphere>>();
    CullingGroup group_;
};

}  // namespace client
