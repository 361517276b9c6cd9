// An octree of objects with bounding boxes, searched by box, ray or view frustum.
//
//     BoundsOctree<Ref<SceneObject>> tree(100, Vec3::zero, 1, 1.25f);
//     tree.Add(&house, house.bounds());
//     tree.GetWithinFrustum(planes, visible);       // appends; allocates only if `visible` has to grow
//
// The tree doesn't own its objects. Boxes whose faces touch count as overlapping.
#pragma once

#include "client/common/Octree.h"

namespace client {

template <class T>
class BoundsOctree : public Octree<T, Bounds> {
public:
    BoundsOctree(float initialWorldSize, const Vec3& initialWorldPos, float minNodeSize, float loosenessVal)
        : Octree<T, Bounds>(initialWorldSize, initialWorldPos, minNodeSize, loosenessVal) {}

    bool IsColliding(const Bounds& checkBounds) const { return Find(Touches(checkBounds), kFirst); }
    bool IsColliding(const Ray& checkRay, float maxDistance) const { return Find(Hits(checkRay, maxDistance), kFirst); }

    void GetColliding(std::vector<T>& collidingWith, const Bounds& checkBounds) const {
        Find(Touches(checkBounds), AppendTo(collidingWith));
    }
    void GetColliding(std::vector<T>& collidingWith, const Ray& checkRay, float maxDistance) const {
        Find(Hits(checkRay, maxDistance), AppendTo(collidingWith));
    }

    std::vector<T> GetWithinFrustum(const Frustum& view) const {
        std::vector<T> result;
        GetWithinFrustum(view.planes, result);
        return result;
    }
    void GetWithinFrustum(std::span<const Plane> planes, std::vector<T>& result) const {
        Find([planes](const Bounds& box) { return Intersects(planes, box); }, AppendTo(result));
    }

private:
    static constexpr auto kFirst = [](const T&) { return true; };
    static auto AppendTo(std::vector<T>& list) {
        return [&list](const T& obj) { return list.push_back(obj), false; };
    }
    static auto Touches(const Bounds& checked) {
        return [&checked](const Bounds& box) { return box.Intersects(checked); };
    }
    static auto Hits(const Ray& ray, float maxDistance) {
        return [&ray, maxDistance](const Bounds& box) {
            float distance;
            return box.IntersectRay(ray, &distance) && distance <= maxDistance;
        };
    }
    // Calls `use` for each object whose box passes the test, until `use` returns true. Nodes that fail the test are
    // skipped.
    template <class Test, class Use>
    bool Find(const Test& test, const Use& use) const {
        return this->root_.Search(test, test, use);
    }
};

}  // namespace client
