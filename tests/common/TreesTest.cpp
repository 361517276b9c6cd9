// Compares the trees with plain lists while they grow, split, merge and shrink.
#include <gmock/gmock.h>

#include "client/common/CommonTypes.h"
#include "client/common/PointOctree.h"
#include "client/common/QuadTree.h"
#include "client/common/components/OctreeDemo.h"
#include "engine/math/Random.h"
#include "engine/physics/PhysicsTypes.h"
#include "engine/render/RenderTypes.h"
#include "tests/engine/core/TestWorld.h"

namespace client {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAreArray;

static Vec3 Anywhere(Random& random, float reach) {
    return {random.Range(-reach, reach), random.Range(-reach, reach), random.Range(-reach, reach)};
}

template <class Place>
struct PlainList {
    std::vector<std::pair<int, Place>> entries;

    template <class Matches>
    std::vector<int> Where(Matches matches) const {
        std::vector<int> found;
        for (auto& [id, place] : entries)
            if (matches(place)) found.push_back(id);
        return found;
    }
};

TEST(BoundsOctreeTest, QueriesMatchALinearSearch) {
    Random random(3);
    for (float looseness : {1.0f, 1.25f, 2.0f}) {
        BoundsOctree<int> tree(10, {1, 2, 3}, 1, looseness);
        PlainList<Bounds> list;
        for (int id = 0; id < 3000; ++id) {
            Bounds box{Anywhere(random, 60), Anywhere(random, 2)};
            box.extents = Max(box.extents, -box.extents);
            tree.Add(id, box);
            list.entries.emplace_back(id, box);
            if (id % 3 == 2) {  // Removes some entries again, most of them by their bounds.
                auto at = list.entries.begin() + random.Range(0, static_cast<int>(list.entries.size()));
                ASSERT_TRUE(id % 5 ? tree.Remove(at->first, at->second) : tree.Remove(at->first)) << at->first;
                list.entries.erase(at);
            }
        }
        ASSERT_EQ(tree.Count(), std::ssize(list.entries));
        for (int i = 0; i < 100; ++i) {
            std::vector<int> found;
            Bounds area{Anywhere(random, 60), Vec3::one * random.Range(0.0f, 20.0f)};
            tree.GetColliding(found, area);
            EXPECT_THAT(found, UnorderedElementsAreArray(list.Where([&](auto& box) { return box.Intersects(area); })));
            EXPECT_EQ(tree.IsColliding(area), !found.empty());

            Ray ray{Anywhere(random, 60), random.OnUnitSphere()};
            found.clear();
            tree.GetColliding(found, ray, 50);
            EXPECT_THAT(found, UnorderedElementsAreArray(list.Where([&](auto& box) {
                            float distance;
                            return box.IntersectRay(ray, &distance) && distance <= 50;
                        })));

            Frustum view(Matrix4::Perspective(50, 1.5f, 0.1f, 80) *
                         Matrix4::View(ray.origin, Quat::LookRotation(ray.direction)));
            EXPECT_THAT(tree.GetWithinFrustum(view),
                        UnorderedElementsAreArray(list.Where([&](auto& box) { return view.Intersects(box); })));
        }
        for (auto& [id, box] : list.entries) ASSERT_TRUE(tree.Remove(id, box));
        EXPECT_EQ(tree.Count(), 0);
        EXPECT_FALSE(tree.rootNode().HasAnyObjects());
    }
}

TEST(BoundsOctreeTest, NodesGrowSplitMergeAndShrink) {
    BoundsOctree<int> tree(8, {}, 1, 1);
    const Bounds dot{{1, 1, 1}, {}};
    for (int i = 0; i < 9; ++i) tree.Add(i, dot);
    EXPECT_EQ(tree.rootNode().children.size(), 8u) << "the ninth entry must split the node";
    EXPECT_TRUE(tree.rootNode().objects.empty());
    EXPECT_EQ(tree.rootNode().BestFitChild({}), 0);
    tree.Remove(0);
    EXPECT_TRUE(tree.rootNode().children.empty()) << "eight entries must fit into one node again";

    tree.Add(100, {{50, 1, 1}, {}});
    EXPECT_EQ(tree.rootNode().BaseLength, 64);
    tree.Remove(100);
    EXPECT_EQ(tree.rootNode().BaseLength, 32) << "each removal must shrink the tree by one step";
    for (int i = 1; i < 9; ++i) tree.Remove(i);
    EXPECT_EQ(tree.rootNode().BaseLength, 8);
}

TEST(BoundsOctreeTest, FlattenSeparatesLeavesFromSpanningObjects) {
    BoundsOctree<int> tree(8, {}, 1, 1);
    for (int i = 0; i < 8; ++i) tree.Add(i, {{1, 1, 1}, {}});
    tree.Add(8, {{}, Vec3::one});  // This object lies across the middle of the tree.
    std::vector<FlattenOctreeObject<int>> leaves;
    std::vector<int> trunk;
    tree.Flatten(leaves, trunk);
    EXPECT_THAT(trunk, ElementsAre(8));
    ASSERT_EQ(leaves.size(), 8u) << "empty leaves must be listed, too";
    EXPECT_THAT(leaves[3].children, ElementsAre(7, 6, 5, 4, 3, 2, 1, 0));
    EXPECT_EQ(leaves[3].bounds, Bounds::MinMax({}, {4, 4, 4}));
}

TEST(BoundsOctreeTest, ObjectsOutOfReachAreRejected) {
    std::vector<std::string> lines;
    int id = Log::AddListener([&](auto& message, auto&, LogType) { lines.push_back(message); });
    BoundsOctree<int> tree(10, {}, 20, 3);
    tree.Add(1, {{1e12f, 0, 0}, {}});
    tree.Add(1, {{NAN, 0, 0}, {}});
    Log::RemoveListener(id);
    const std::string aborted =
        "Aborted Add operation as it seemed to be going on forever (20) attempts at growing the octree.";
    EXPECT_THAT(lines, ElementsAre("Minimum node size must be at least as big as the initial world size. Was: 20 "
                                   "Adjusted to: 10",
                                   aborted, aborted));
    EXPECT_EQ(tree.Count(), 0);
    EXPECT_EQ(tree.rootNode().looseness, 2);
}

TEST(OctreeDemoTest, DemoDropsABallEveryHalfSecond) {
    TestWorld world;
    RegisterCommonTypes();
    RegisterPhysicsTypes();
    RegisterRenderTypes();
    OctreeDemo& demo = SceneObject::Create("demo").AddComponent<OctreeDemo>();
    world.Frames(22, 0.1f);
    EXPECT_EQ(demo.m_BoundsOctree->Count(), 5);
    EXPECT_EQ(world.objectCount(), 6u);
}

TEST(PointOctreeTest, QueriesMatchALinearSearch) {
    Random random(5);
    PointOctree<int> tree(7, {0.3f, 0, 0}, 0);
    PlainList<Vec3> list;
    for (int id = 0; id < 3000; ++id) {
        // Many points share one position, on the face between two nodes.
        Vec3 point = id % 10 ? Anywhere(random, 50) : Vec3{3.8f, 0, 0};
        tree.Add(id, point);
        list.entries.emplace_back(id, point);
        if (id % 3 == 2) {
            auto at = list.entries.begin() + random.Range(0, static_cast<int>(list.entries.size()));
            ASSERT_TRUE(tree.Remove(at->first, at->second)) << at->first;
            list.entries.erase(at);
        }
    }
    EXPECT_EQ(tree.GetAll().size(), list.entries.size());
    for (int i = 0; i < 200; ++i) {
        Vec3 place = Anywhere(random, 50);
        float reach = random.Range(0.0f, 20.0f);
        EXPECT_THAT(tree.GetNearby(place, reach), UnorderedElementsAreArray(list.Where([&](auto& point) {
                        return SqrDistance(point, place) <= reach * reach;
                    })));
        Ray ray{place - random.OnUnitSphere() * 200, {}};  // Starts far outside, so that no point lies behind it.
        ray.direction = (place - ray.origin).normalized();
        EXPECT_THAT(tree.GetNearby(ray, reach), UnorderedElementsAreArray(list.Where([&](auto& point) {
                        return PointOctree<int>::SqrDistanceToRay(ray, point) <= reach * reach;
                    })));
    }
    std::vector<int> nearby{1, 2, 3};
    EXPECT_FALSE(tree.GetNearbyNonAlloc(Vec3{900, 0, 0}, 1, nearby));
    EXPECT_THAT(nearby, IsEmpty());
}

TEST(PointOctreeTest, RayQueryFindsPointsSlightlyBehindItsOrigin) {
    PointOctree<int> tree(10, {}, 1);
    tree.Add(1, {0, 0, -0.5f});
    EXPECT_THAT(tree.GetNearby(Ray{{}, Vec3::forward}, 1), ElementsAre(1));
}

namespace {

using namespace Hearthkit::Quadtree;

struct Item : IHasRect {
    Rect place;
    int number;
    Item(int number, const Rect& place) : place(place), number(number) {}
    Rect Rectangle() const override { return place; }
    int id() const override { return number; }
};

struct Builder : IQuadTreeLoadFromFileBuilder<Item> {
    std::vector<std::unique_ptr<Item>> items;
    std::unique_ptr<QuadTreeNode<Item>> CreateQuadTreeNode() override { return std::make_unique<QuadTreeNode<Item>>(); }
    Item* CreateHasRect(int id, float x, float y, float size) override {
        return items.emplace_back(std::make_unique<Item>(id, Rect{x, y, size, size})).get();
    }
};

std::vector<int> Ids(const std::vector<Item*>& items) {
    std::vector<int> ids;
    for (const Item* item : items) ids.push_back(item->number);
    return ids;
}

}  // namespace

TEST(QuadTreeTest, QueriesMatchALinearSearchAlsoAfterLoading) {
    Random random(7);
    QuadTree<Item> tree({-100, -100, 200, 200});
    std::deque<Item> items;
    for (int i = 0; i < 2000; ++i) {
        float size = random.Range(0.1f, 9.0f);
        items.emplace_back(i, Rect{random.Range(-100.0f, 90.0f), random.Range(-100.0f, 90.0f), size, size});
        tree.Insert(&items.back());
    }
    ASSERT_EQ(tree.Count(), 2000);

    BinaryWriter writer;
    tree.root().WriteToFile(writer);
    const auto bytes = writer.bytes();
    Builder builder;
    QuadTreeNode<Item> stored;
    BinaryReader reader(bytes, "trees");
    stored.ReadFromFile(reader, builder);
    EXPECT_TRUE(reader.AtEnd());

    for (int i = 0; i < 300; ++i) {
        Rect area{random.Range(-120.0f, 100.0f), random.Range(-120.0f, 100.0f), random.Range(0.1f, 60.0f),
                  random.Range(0.1f, 60.0f)};
        std::vector<int> expected;
        for (const Item& item : items)
            if (area.Overlaps(item.place)) expected.push_back(item.number);
        std::vector<Item*> found, foundInStored;
        tree.Query(area, found);
        stored.Query(area, foundInStored);
        EXPECT_THAT(Ids(found), UnorderedElementsAreArray(expected));
        EXPECT_EQ(Ids(foundInStored), Ids(found));
    }

    for (size_t length : {size_t{3}, size_t{40}, bytes.size() / 2, bytes.size() - 1}) {
        QuadTreeNode<Item> damaged;
        BinaryReader cut(ByteView(bytes).first(length), "cut off");
        EXPECT_THROW(damaged.ReadFromFile(cut, builder), Failure) << length;
    }
}

// Returns each item only once: removes it when it is queried.
struct OnceNode : QuadTreeNode<Item> {
    using QuadTreeNode::QuadTreeNode;
    void Query(const Rect& area, std::vector<Item*>& results) override {
        QuadTreeNode::Query(area, results);
        std::erase_if(_contentList, [&](Item* item) { return area.Overlaps(item->place); });
    }
    void SubTreeContents(std::vector<Item*>& results) override {
        QuadTreeNode::SubTreeContents(results);
        _contentList.clear();
    }
    std::unique_ptr<QuadTreeNode> CreateSubNode(const Rect& rect) const override {
        return std::make_unique<OnceNode>(rect);
    }
};

TEST(QuadTreeTest, DerivedNodeMayRemoveItemsDuringAQuery) {
    QuadTree<Item> tree(std::make_unique<OnceNode>(Rect{0, 0, 20, 20}));
    Item small(1, {0.5f, 0.5f, 1, 1}), across(2, {9, 9, 2, 2});
    for (Item* item : {&small, &across}) tree.Insert(item);
    std::vector<Item*> found;
    for (int i = 0; i < 2; ++i) tree.Query({0, 0, 4, 4}, found);
    EXPECT_THAT(Ids(found), ElementsAre(1));
    EXPECT_EQ(tree.Count(), 1);
}

TEST(QuadTreeTest, LoadingAFileReplacesTheContent) {
    Item old(1, {0.5f, 0.5f, 1, 1});
    QuadTree<Item> tree({0, 0, 20, 20});
    tree.Insert(&old);
    BinaryWriter writer;
    for (float value : {0, 0, 50}) writer.Write<float>(value);
    for (int i = 0; i < 2; ++i) writer.Write<int32_t>(-1);  // neither items nor child nodes
    const auto bytes = writer.bytes();
    BinaryReader reader(bytes, "empty");
    Builder builder;
    tree.root().ReadFromFile(reader, builder);
    EXPECT_EQ(tree.Count(), 0);
    EXPECT_EQ(tree.rect().height, 50);
}

TEST(QuadTreeTest, ItemsAreKeptInTheSmallestNodeThatContainsThem) {
    QuadTree<Item> tree({0, 0, 20, 20});
    Item small(1, {0.5f, 0.5f, 1, 1}), across(2, {2, 2, 1, 1}), edge(3, {15, 15, 5, 5});
    for (Item* item : {&small, &across, &edge}) tree.Insert(item);
    EXPECT_EQ(tree.Count(), 2) << "an item at the upper edge lies outside";
    const auto& five = *tree.root().nodes()[0]->nodes()[0];
    EXPECT_EQ(five.rect().width, 5);
    EXPECT_THAT(Ids(five.contentList()), ElementsAre(2));
    EXPECT_THAT(Ids(five.nodes()[0]->contentList()), ElementsAre(1));
    EXPECT_TRUE(five.nodes()[0]->nodes().empty()) << "a node of 10 square metres must not be split";
    tree.Move({3, 4});
    EXPECT_EQ(five.nodes()[0]->rect().min(), (Vec2{3, 4}));
}

}  // namespace client
