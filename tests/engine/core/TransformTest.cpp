#include "engine/core/Transform.h"

#include <ctime>

#include "TestWorld.h"

namespace engine {
namespace {

using testing::ElementsAre;

std::vector<std::string> NamesBelow(const Transform& parent) {
    std::vector<std::string> names;
    for (const Transform* child : parent.children()) names.push_back(child->name());
    return names;
}

TEST(TransformTest, FindTriesEveryChildOfTheSameName) {
    TestWorld world;
    Transform& bag = SceneObject::Create("bag").transform();
    SceneObject::Create("Slot", &bag);
    SceneObject& icon = SceneObject::Create("Icon", &SceneObject::Create("Slot", &bag).transform());
    EXPECT_EQ(bag.Find("Slot/Icon"), &icon.transform());
    EXPECT_FALSE(bag.Find("Slot/Text"));
}

TEST(TransformTest, SiblingOrderSurvivesRemovalsAndMoves) {
    TestWorld world;
    Transform& parent = SceneObject::Create("parent").transform();
    for (const char* name : {"a", "b", "c", "d", "e"}) SceneObject::Create(name, &parent);
    DestroyImmediate(parent.Child(1).sceneObject());
    EXPECT_EQ(parent.childCount(), 4);
    EXPECT_THAT(NamesBelow(parent), ElementsAre("a", "c", "d", "e"));
    DestroyImmediate(parent.Child(0).sceneObject());
    parent.Child(2).SetSiblingIndex(0);
    EXPECT_THAT(NamesBelow(parent), ElementsAre("e", "c", "d"));
    parent.Find("e")->SetSiblingIndex(1);
    EXPECT_EQ(parent.Find("d")->siblingIndex(), 2);
    parent.Find("c")->SetAsLastSibling();
    EXPECT_THAT(NamesBelow(parent), ElementsAre("e", "d", "c"));
    parent.OrderChildren(std::vector{parent.Find("c"), parent.Find("e")});
    EXPECT_THAT(NamesBelow(parent), ElementsAre("c", "e", "d"));
    parent.DetachChildren();
    EXPECT_EQ(parent.childCount(), 0);
    EXPECT_EQ(SceneObject::Find("/d")->transform().siblingIndex(), 3);
}

// Measures processor time, because other programs on a busy machine would make the real time longer.
double SecondsToDestroy(int parents, int childrenEach) {
    std::vector<SceneObject*> all;
    for (int i = 0; i < parents; ++i) {
        Transform& parent = SceneObject::Create("parent").transform();
        for (int k = 0; k < childrenEach; ++k) all.push_back(&SceneObject::Create("child", &parent));
    }
    const std::clock_t begin = std::clock();
    for (SceneObject* each : all) DestroyImmediate(*each);
    return double(std::clock() - begin) / CLOCKS_PER_SEC;
}

TEST(TransformTest, DestroyingThousandsOfSiblingsTakesLinearTime) {
    TestWorld world;
    const double apart = SecondsToDestroy(400, 100), together = SecondsToDestroy(1, 40000);
    EXPECT_LT(together, apart * 4 + 0.02);
}

}  // namespace
}  // namespace engine
