/*
 * Checks that a clone counts as one reference to its bundle for as long as it exists, and that a
 * given layer reaches the clone's root and its child with a renderer.
 */
#include "client/assets/loaders/CloneUtility.h"

#include "tests/engine/core/TestWorld.h"

namespace client {

TEST(CloneUtility, ClonesHoldTheirBundleAndTakeALayer) {
    TestWorld world;
    Register<AssetRefHolderBrisk>("AssetRefHolderBrisk");
    Register<MeshRenderer>("MeshRenderer");
    Register<RendererGroupBehaviour>("RendererGroupBehaviour");
    // Lives on the stack, so DeleteSelf must do nothing when the reference count drops to zero.
    struct Bundle : IAssetRef {
        std::string called = "lamp.ab";
        const std::string& name() const override { return called; }
        void DeleteSelf() override {}
    } bundle;
    SceneObject& lamp = SceneObject::Create("lamp");
    SceneObject::Create("bulb", &lamp.transform()).AddComponent<MeshRenderer>();
    SceneObject::Create("hook", &lamp.transform());

    SceneObject& copy = CloneUtility::CloneGameObject(lamp, AssetRefPtr(&bundle));
    EXPECT_EQ(bundle.ReferencedCount(), 1);
    // Cloning a clone copies its bundle holder, which is a mistake of the caller.
    SceneObject& second = CloneUtility::CloneGameObject(copy, AssetRefPtr(&bundle));
    EXPECT_THAT(world.TakeComplaints(),
                testing::ElementsAre("component = AssetRefHolderBrisk should be attached in runtime gameObject = "
                                     "lamp(Clone)(Clone)"));
    // Two clones exist, so the holder copied along with the first one must not add a third
    // reference.
    EXPECT_EQ(bundle.ReferencedCount(), 2);
    DestroyImmediate(copy);
    DestroyImmediate(second);
    EXPECT_EQ(bundle.ReferencedCount(), 0);

    SceneObject& shown = CloneUtility::CloneGameObject(lamp, {}, 12);
    EXPECT_EQ(shown.layer(), 12);
    // Child 0 is the bulb, which has a MeshRenderer; child 1 is the hook, which has none.
    EXPECT_EQ(shown.transform().Child(0).sceneObject().layer(), 12);
    EXPECT_EQ(shown.transform().Child(1).sceneObject().layer(), 0)
        << "an object without a renderer must keep its layer";
}

}  // namespace client
