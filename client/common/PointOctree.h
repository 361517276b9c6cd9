// An octree of points, searched by distance from a ray or a position.
//
//     PointOctree<int> tree(100, Vec3::zero, 1);
//     tree.Add(17, {3, 0, 5});
//     if (tree.GetNearbyNonAlloc(player.position(), 10, nearby)) ...
#pragma once

#include "client/common/Octree.h"

namespace client {

template <class T>
class PointOctree : public Octree<T, Vec3> {
public:
    PointOctree(float initialWorldSize, const Vec3& initialWorldPos, float minNodeSize)
        : Octree<T, Vec3>(initialWorldSize, initialWorldPos, minNodeSize, 1) {}

    // Returns the points near the ray. Measures their distance from the infinite line, so that points slightly behind
    // the ray's origin are found, too.
    std::vector<T> GetNearby(const Ray& ray, float maxDistance) const { return Made(ray, maxDistance); }
    std::vector<T> GetNearby(const Vec3& position, float maxDistance) const { return Made(position, maxDistance); }

    // Clears the caller's list and fills it. Returns whether anything was found.
    bool GetNearbyNonAlloc(const Ray& ray, float maxDistance, std::vector<T>& nearBy) const {
        auto opens = [&](Bounds box) {
            box.Expand(maxDistance * 2);
            return box.IntersectRay(ray);
        };
        auto matches = [&](const Vec3& point) { return SqrDistanceToRay(ray, point) <= maxDistance * maxDistance; };
        return Collect(opens, matches, nearBy);
    }
    bool GetNearbyNonAlloc(const Vec3& position, float maxDistance, std::vector<T>& nearBy) const {
        float most = maxDistance * maxDistance;
        auto opens = [&](const Bounds& box) { return box.SqrDistance(position) <= most; };
        auto matches = [&](const Vec3& point) { return SqrDistance(point, position) <= most; };
        return Collect(opens, matches, nearBy);
    }

    std::vector<T> GetAll() const {
        std::vector<T> all;
        all.reserve(this->Count());
        auto any = [](const auto&) { return true; };
        Collect(any, any, all);
        return all;
    }

    static float SqrDistanceToRay(const Ray& ray, const Vec3& point) {
        return Cross(ray.direction, point - ray.origin).sqrLength();
    }

private:
    template <class From>
    std::vector<T> Made(const From& from, float maxDistance) const {
        std::vector<T> result;
        GetNearbyNonAlloc(from, maxDistance, result);
        return result;
    }
    template <class Opens, class Matches>
    bool Collect(const Opens& opens, const Matches& matches, std::vector<T>& result) const {
        result.clear();
        this->root_.Search(opens, matches, [&](const T& obj) { return result.push_back(obj), false; });
        return !result.empty();
    }
};

}  // namespace client
