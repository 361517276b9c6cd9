// The common part of both octrees. A node holds up to 8 objects before it splits into 8 children. The tree doubles its
// size towards an object outside it, and halves it again when all objects lie in one octant.
//
// `Place` is the position of an object: a point or a box. Boxes need loose nodes: the actual cube of a node is
// `looseness` times as large as its nominal cube, and objects that fit into no child stay with the parent.
//
// Use BoundsOctree.h or PointOctree.h.
#pragma once

#include "client/Common.h"
#include "engine/core/Log.h"
#include "engine/math/Shapes.h"

namespace client {

template <class T>
struct FlattenOctreeObject {
    Bounds bounds;
    std::vector<T> children;
};

template <class T, class Place>
class OctreeNode {
    static constexpr size_t NUM_OBJECTS_ALLOWED = 8;
    static constexpr bool isPoint = std::is_same_v<Place, Vec3>;

public:
    struct OctreeObject {
        T Obj;
        Place place;
    };

    OctreeNode(float baseLength, float minSize, float looseness, const Vec3& center)
        : Center(center),
          BaseLength(baseLength),
          looseness(looseness),
          minSize(minSize),
          bounds(Cube(center, baseLength)) {}

    Vec3 Center;
    float BaseLength;  // edge length of the node's cube before `looseness` enlarges it
    float looseness, minSize;
    Bounds bounds;  // the loose cube, which encloses all its objects
    std::vector<OctreeObject> objects;
    std::vector<OctreeNode> children;  // empty, or 8 nodes

    bool IsEmpty() const { return objects.empty() && children.empty(); }
    bool HasAnyObjects() const {
        return !objects.empty() ||
               std::any_of(children.begin(), children.end(), [](auto& c) { return c.HasAnyObjects(); });
    }

    // Returns the index of the child whose octant contains the point: bit 0 stands for +x, bit 1 for +z, bit 2 for -y.
    int BestFitChild(const Vec3& point) const {
        return (point.x > Center.x ? 1 : 0) + (point.z > Center.z ? 2 : 0) + (point.y < Center.y ? 4 : 0);
    }
    static Vec3 Direction(int child) {
        return {child & 1 ? 1.0f : -1.0f, child & 4 ? -1.0f : 1.0f, child & 2 ? 1.0f : -1.0f};
    }

    static bool Encapsulates(const Bounds& outer, const Vec3& point) { return outer.Contains(point); }
    static bool Encapsulates(const Bounds& outer, const Bounds& inner) {
        return outer.Contains(inner.min()) && outer.Contains(inner.max());
    }

    bool Add(const T& obj, const Place& place) {
        if (!Encapsulates(bounds, place)) return false;
        SubAdd(obj, place);
        return true;
    }

    // Removes the first entry that equals `obj`. If `place` is given, searches only nodes that can contain it.
    bool Remove(const T& obj, const Place* place = nullptr) {
        if (place && !Encapsulates(Reach(), *place)) return false;
        auto own = std::find_if(objects.begin(), objects.end(), [&](auto& entry) { return entry.Obj == obj; });
        if (own != objects.end())
            objects.erase(own);
        else if (!std::any_of(children.begin(), children.end(), [&](auto& child) { return child.Remove(obj, place); }))
            return false;
        if (ShouldMerge()) Merge();
        return true;
    }

    // Visits a node's own objects in order, then its children's, depth first. `opens` tests a node's cube, `matches` an
    // object's place; if `use` returns true, the search ends.
    template <class Opens, class Matches, class Use>
    bool Search(const Opens& opens, const Matches& matches, const Use& use) const {
        if (IsEmpty() || !opens(bounds)) return false;
        for (const OctreeObject& entry : objects)
            if (matches(entry.place) && use(entry.Obj)) return true;
        for (const OctreeNode& child : children)
            if (child.Search(opens, matches, use)) return true;
        return false;
    }

    void Flatten(std::vector<FlattenOctreeObject<T>>& leafNodes, std::vector<T>& trunkNodes) const {
        std::vector<T>& list =
            children.empty() ? leafNodes.emplace_back(FlattenOctreeObject<T>{bounds, {}}).children : trunkNodes;
        for (const OctreeObject& entry : objects) list.push_back(entry.Obj);
        for (const OctreeNode& child : children) child.Flatten(leafNodes, trunkNodes);
    }

private:
    template <class, class>
    friend class Octree;

    Bounds Cube(const Vec3& center, float side) const {
        return Bounds::FromSize(center, Vec3::one * (side * looseness));
    }
    // Returns a box slightly larger than the node's cube, to include objects that rounding has put just outside.
    Bounds Reach() const { return {bounds.center, bounds.extents * 1.001f}; }
    Vec3 ChildCenter(int child) const { return Center + Direction(child) * (BaseLength / 4); }
    Bounds ChildBounds(int child) const {
        return children.empty() ? Cube(ChildCenter(child), BaseLength / 2) : children[child].bounds;
    }
    static const Vec3& Middle(const Vec3& point) { return point; }
    static const Vec3& Middle(const Bounds& box) { return box.center; }
    // A point always fits into its octant, despite rounding errors.
    bool FitsChild(int child, const Place& place) const { return isPoint || Encapsulates(ChildBounds(child), place); }

    void SubAdd(const T& obj, const Place& place) {
        if (children.empty() && objects.size() >= NUM_OBJECTS_ALLOWED && BaseLength / 2 >= minSize) Split();
        int best = BestFitChild(Middle(place));
        if (!children.empty() && FitsChild(best, place))
            children[best].SubAdd(obj, place);
        else
            objects.push_back({obj, place});
    }

    void Split() {
        std::vector<OctreeNode> made;
        for (int i = 0; i < 8; ++i) made.emplace_back(BaseLength / 2, minSize, looseness, ChildCenter(i));
        children = std::move(made);
        for (size_t i = objects.size(); i-- > 0;) {
            int best = BestFitChild(Middle(objects[i].place));
            if (!FitsChild(best, objects[i].place)) continue;
            children[best].objects.push_back(std::move(objects[i]));
            objects.erase(objects.begin() + static_cast<ptrdiff_t>(i));
        }
    }

    bool ShouldMerge() const {
        size_t count = objects.size();
        for (const OctreeNode& child : children) {
            if (!child.children.empty()) return false;
            count += child.objects.size();
        }
        return !children.empty() && count <= NUM_OBJECTS_ALLOWED;
    }

    void Merge() {
        for (OctreeNode& child : children)
            objects.insert(objects.end(), std::make_move_iterator(child.objects.rbegin()),
                           std::make_move_iterator(child.objects.rend()));
        children.clear();
    }

    // Returns the index of the child that could replace this node, because all objects fit into it. Returns -1 if there
    // is none.
    int OnlyChildInUse() const {
        int best = -1;
        for (const OctreeObject& entry : objects) {
            int child = BestFitChild(Middle(entry.place));
            if ((best >= 0 && child != best) || !FitsChild(child, entry.place)) return -1;
            best = child;
        }
        for (int i = 0; i < static_cast<int>(children.size()); ++i) {
            if (!children[i].HasAnyObjects()) continue;
            if (best >= 0 && best != i) return -1;
            best = i;
        }
        return best;
    }
};

template <class T, class Place>
class Octree {
public:
    using Node = OctreeNode<T, Place>;

    int Count() const { return count_; }
    const Node& rootNode() const { return root_; }
    Bounds GetMaxBounds() const { return root_.bounds; }

    // Enlarges the tree until it contains the object. An object that is too far away is logged and not stored.
    void Add(const T& obj, const Place& place) {
        constexpr int kMostGrowths = 20;
        const Vec3& middle = Node::Middle(place);
        for (int growths = 0; !root_.Add(obj, place); ++growths) {
            if (growths > kMostGrowths || !IsFinite(middle)) {
                LogError(
                    "Aborted Add operation as it seemed to be going on forever ({}) attempts at growing the octree.",
                    kMostGrowths);
                return;
            }
            Grow(middle - root_.Center);
        }
        ++count_;
    }

    bool Remove(const T& obj) { return Removed(root_.Remove(obj)); }
    // Faster than the other overload, since it searches only the nodes that can contain this place.
    bool Remove(const T& obj, const Place& place) { return Removed(root_.Remove(obj, &place)); }

    // Adds one entry for each leaf, empty leaves included. Objects stored in inner nodes go to `trunkNodes`.
    void Flatten(std::vector<FlattenOctreeObject<T>>& leafNodes, std::vector<T>& trunkNodes) const {
        root_.Flatten(leafNodes, trunkNodes);
    }

protected:
    Octree(float initialWorldSize, const Vec3& initialWorldPos, float minNodeSize, float looseness)
        : initialSize_(initialWorldSize),
          root_(initialWorldSize, LeastSize(initialWorldSize, minNodeSize), Clamp(looseness, 1.0f, 2.0f),
                initialWorldPos) {}

private:
    static float LeastSize(float worldSize, float minNodeSize) {
        if (minNodeSize > worldSize) {
            LogWarning("Minimum node size must be at least as big as the initial world size. Was: {} Adjusted to: {}",
                       minNodeSize, worldSize);
            return worldSize;
        }
        // the minimum prevents infinite splitting when many objects share one position
        return std::max(minNodeSize, worldSize * 1e-6f);
    }

    void Grow(const Vec3& direction) {
        auto sign = [](float v) { return v >= 0 ? 1.0f : -1.0f; };
        float side = root_.BaseLength;
        Vec3 center = root_.Center + Vec3{sign(direction.x), sign(direction.y), sign(direction.z)} * (side / 2);
        Node old = std::exchange(root_, Node(side * 2, root_.minSize, root_.looseness, center));
        if (!old.HasAnyObjects()) return;
        int place = root_.BestFitChild(old.Center);
        std::vector<Node> children;
        for (int i = 0; i < 8; ++i)
            children.push_back(i == place ? std::move(old)
                                          : Node(side, root_.minSize, root_.looseness, root_.ChildCenter(i)));
        root_.children = std::move(children);
    }

    bool Removed(bool removed) {
        if (removed) {
            --count_;
            Shrink();
        }
        return removed;
    }

    // Shrinks the tree by at most one level, and never below its initial size.
    void Shrink() {
        int child = root_.BaseLength < 2 * initialSize_ ? -1 : root_.OnlyChildInUse();
        if (child < 0) return;
        Node smaller = root_.children.empty()
                           ? Node(root_.BaseLength / 2, root_.minSize, root_.looseness, root_.ChildCenter(child))
                           : std::move(root_.children[child]);
        std::move(root_.objects.begin(), root_.objects.end(), std::back_inserter(smaller.objects));
        root_ = std::move(smaller);
    }

    int count_ = 0;
    float initialSize_;

protected:
    Node root_;
};

}  // namespace client
