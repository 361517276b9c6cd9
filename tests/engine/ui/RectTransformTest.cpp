#include "engine/ui/RectTransform.h"

#include "engine/content/AssetKinds.h"
#include "engine/content/Bundle.h"
#include "engine/content/Template.h"
#include "engine/core/Instantiate.h"
#include "engine/core/Renewal.h"
#include "engine/ui/InterfaceTypes.h"
#include "tests/engine/content/PackBundle.h"
#include "tests/engine/core/TestWorld.h"

namespace engine {
namespace {

struct RectTransformTest : testing::Test {
    TestWorld world;
    RectTransformTest() { RegisterInterfaceTypes(); }
    RectTransform& Make(const char* name, RectTransform* parent = nullptr) {
        return SceneObject::Create(name, parent).AddComponent<RectTransform>();
    }
    static void ExpectRect(const Rect& rect, float x, float y, float width, float height) {
        EXPECT_FLOAT_EQ(rect.x, x);
        EXPECT_FLOAT_EQ(rect.y, y);
        EXPECT_FLOAT_EQ(rect.width, width);
        EXPECT_FLOAT_EQ(rect.height, height);
    }
};

TEST_F(RectTransformTest, AnchoredRectFollowsItsParentAtOnce) {
    RectTransform& window = Make("window");
    window.SetSizeDelta({400, 200});
    RectTransform& bar = Make("bar", &window);
    bar.SetAnchors({0, 1}, {1, 1});
    bar.SetPivot({0.5f, 1});
    bar.SetAnchoredPosition({0, -10});
    bar.SetSizeDelta({-20, 32});
    ExpectRect(bar.rect(), -190, -32, 380, 32);
    EXPECT_EQ(bar.localPosition(), Vec3(0, 90, 0));

    window.SetSizeDelta({600, 300});
    ExpectRect(bar.rect(), -290, -32, 580, 32);
    EXPECT_EQ(bar.localPosition(), Vec3(0, 140, 0));
    EXPECT_EQ(bar.worldCorners()[0], Vec3(-290, 108, 0)) << "the lower left corner comes first";
    EXPECT_EQ(bar.worldCorners()[2], Vec3(290, 140, 0)) << "the upper right corner comes third";

    bar.SetLocalPosition({5, 100, 0});  // Setting the local position also updates the anchored position.
    EXPECT_EQ(bar.anchoredPosition(), Vec2(5, -50));
}

TEST_F(RectTransformTest, RectCreatedByCodeIsPlacedByItsAnchors) {
    RectTransform& panel = SceneObject::Create("panel").AddComponent<RectTransform>();
    panel.SetPivot({0, 1});
    panel.SetSizeDelta({400, 200});
    RectTransform& bar = SceneObject::Create("bar", &panel).AddComponent<RectTransform>();
    EXPECT_EQ(bar.anchoredPosition(), Vec2(0, 0));
    EXPECT_EQ(bar.localPosition(), Vec3(200, -100, 0)) << "in the parent's middle";
    bar.SetAnchors({0, 1}, {1, 1});
    bar.SetPivot({0.5f, 1});
    bar.SetSizeDelta({-20, 32});
    EXPECT_EQ(bar.localPosition(), Vec3(200, 0, 0));
    EXPECT_EQ(bar.size(), Vec2(380, 32));
}

TEST_F(RectTransformTest, OffsetsAndPivotChangeTheRect) {
    RectTransform& parent = Make("parent");
    RectTransform& rect = Make("rect", &parent);
    rect.SetAnchoredPosition({10, 10});
    rect.SetSizeDelta({40, 20});
    rect.SetOffsetMin({-30, 0});  // This moves the left edge; the right edge stays at 30.
    EXPECT_EQ(rect.offsetMax(), Vec2(30, 20));
    EXPECT_FLOAT_EQ(rect.size().x, 60);
    const Vec3 place = rect.localPosition();
    rect.SetPivot({0, 0});  // This moves the rectangle, but not its anchored position.
    EXPECT_EQ(rect.localPosition(), place);
    ExpectRect(rect.rect(), 0, 0, 60, 20);
    rect.Fill(1, 2, 3, 4);
    EXPECT_EQ(rect.size(), Vec2(96, 94));
    EXPECT_EQ(rect.offsetMin(), Vec2(1, 2));
}

TEST_F(RectTransformTest, RectTransformReplacesATransformInAllReferences) {
    SceneObject& part = SceneObject::Create("part");
    const Ref<Transform> listed = &part.transform();
    const Ref<Component> asComponent = &part.transform();
    RectTransform& place = RectTransform::Of(part);
    EXPECT_EQ(listed.get(), &place);
    EXPECT_EQ(asComponent.get(), &place);
    EXPECT_EQ(listed, Ref<Transform>(&place));
    DestroyImmediate(part);
    EXPECT_FALSE(listed);
}

TEST_F(RectTransformTest, RectKeepsItsAnchoringWhenMovedOrCopied) {
    RectTransform &small = Make("small"), &large = Make("large");
    large.SetSizeDelta({1000, 1000});
    RectTransform& child = Make("child", &small);
    child.SetAnchors({1, 1}, {1, 1});
    child.SetAnchoredPosition({-10, -10});
    child.SetParent(&large, Placement::Local);
    EXPECT_EQ(child.anchoredPosition(), Vec2(-10, -10));
    EXPECT_EQ(child.localPosition(), Vec3(490, 490, 0));

    SceneObject& copy = Instantiate(child.sceneObject(), {.parent = &small});
    EXPECT_EQ(copy.transform().localPosition(), Vec3(40, 40, 0));
    EXPECT_EQ(RectTransform::Of(copy).anchorMin(), Vec2(1, 1));

    // A plain object keeps its place when it gets a RectTransform.
    SceneObject& plain = SceneObject::Create("plain", &large);
    plain.transform().SetLocalPosition({7, 8, 9});
    EXPECT_EQ(plain.AddComponent<RectTransform>().anchoredPosition3D(), Vec3(7, 8, 9));
    EXPECT_THROW(plain.AddComponent<Transform>(), InvalidOperation)
        << "a Transform would lose the place in the interface";
    large.SetPivot({0, 1});  // The same must hold if the parent's pivot isn't in its middle.
    SceneObject& group = SceneObject::Create("group", &large);
    group.transform().SetLocalPosition({});
    for (SceneObject* each : {&Instantiate(group, {.parent = &large}), &group})
        EXPECT_EQ(each->AddComponent<RectTransform>().localPosition(), Vec3());
}

// The template of these images sets no position. The images must also be centred when a pool reuses their object.
TEST_F(RectTransformTest, ImagesWithoutAPositionAreCentredInTheirParent) {
    AddContentKinds();
    const Ref<Bundle> bundle = Bundle::Open(PackBundle("ui.ab", {{"window", "template", R"({
        "components": {"RectTransform": {"pivot": [0, 1], "sizeDelta": [400, 200]}},
        "children": [{"components": {"Image": {}}},
                     {"scale": [2, 2, 2], "components": {"Image": {}}},
                     {"position": [0, 0, 0], "components": {"Image": {}}},
                     {"active": false, "components": {"Image": {}}},
                     {"name": "group"}]})"}}),
                                            "ui.ab");
    SceneObject& original = bundle->Load<Template>()->root();
    SceneObject& window = Instantiate(original);
    const Renewal parts(window, original);
    for (const char* use : {"first use", "second use, from the pool"}) {
        EXPECT_EQ(window.transform().Child(0).localPosition(), Vec3(200, -100, 0)) << use;
        EXPECT_EQ(window.transform().Child(1).localPosition(), Vec3(200, -100, 0)) << use;
        EXPECT_EQ(window.transform().Child(2).localPosition(), Vec3()) << use;
        window.transform().SetLocalPosition({30, 0, 0});
        window.transform().Child(3).sceneObject().SetActive(true);
        EXPECT_EQ(window.transform().Child(3).localPosition(), Vec3(200, -100, 0)) << use << ": only its parent moved";
        // The group has been shown without a rectangle before it gets one.
        Transform& group = window.transform().Child(4);
        group.SetLocalPosition(group.localPosition());
        EXPECT_EQ(RectTransform::Of(group.sceneObject()).localPosition(), Vec3()) << use;
        parts.SwitchOff();
        ASSERT_TRUE(parts.Renew([](Component&, const Component&) { return false; }));
        ASSERT_TRUE(parts.PutInPlace());
    }
    bundle->Unload(UnloadAssets::Yes);
}

}  // namespace
}  // namespace engine
