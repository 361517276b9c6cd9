// A skinned mesh, shown by the sample's figure.
#include "engine/core/Signal.h"
#include "engine/render/Camera.h"
#include "sample/scenes/Figure.h"
#include "tests/engine/render/Stage.h"

namespace engine {
namespace {

// Checks that a skinned figure is drawn in the pose of its bones: baked into a plain mesh, seen by
// two cameras in one frame, and moved far from its own object. Each test builds a small stage and
// a figure, changes bones or renderer, and reads the picture after a frame.
TEST(SkinTest, BakedPoseLooksLikeTheSkinnedMesh) {
    Stage stage(120, 120);
    stage.eye->transform().SetPosition({0, 1, -3});
    sample::Figure figure = sample::Figure::Make({0, 0, 0}, stage.Plain(Color::white));
    figure.object->transform().SetLocalScale(Vec3::one * 1.2f);
    figure.object->transform().SetEulerAngles({0, 30, 0});
    figure.Walk(0.2f);
    stage.Frame();
    const Image skinned = stage.picture;
    Strong<Mesh> baked = MakeAsset<Mesh>();
    figure.body->Bake(*baked);
    figure.body->SetEnabled(false);
    // Only position and rotation are passed on. The scale of 1.2 must already be in the baked
    // vertices, or the two pictures would differ in size.
    stage.Show(*baked, stage.Plain(Color::white), figure.object->transform().position())
        .transform()
        .SetRotation(figure.object->transform().rotation());
    stage.Frame();
    int differing = 0, lit = 0;
    // A pixel takes four values, so i is its first channel and i + 1 its second. Counting lit
    // pixels keeps two black pictures from passing as equal.
    for (size_t i = 0; i < skinned.pixels.size(); i += 4) {
        differing += std::abs(skinned.pixels[i] - stage.picture.pixels[i]) > 8;
        lit += skinned.pixels[i + 1] > 60;
    }
    EXPECT_GT(lit, 500);
    EXPECT_LT(differing, 10);
}

TEST(SkinTest, PoseSurvivesAMaterialChangeBetweenTwoCameras) {
    Stage stage(120, 120);
    stage.eye->transform().SetPosition({0, 1, -3});
    sample::Figure figure = sample::Figure::Make({0, 0, 0}, stage.Plain(Color::white));
    figure.bone(sample::Figure::Hips).SetPosition({0, 50, 0});
    Camera& first = SceneObject::Create("First").AddComponent<Camera>();
    // The lower depth makes this camera draw before the stage's own, so the materials change
    // between the two.
    first.depth = -1;
    first.transform().SetPosition({0, 50, -3});
    Signal<void(Camera&)>::Listener repaint([&](Camera& camera) {
        if (&camera == &first) figure.body->SetSharedMaterials(Materials(3, stage.Plain(Color::red)));
    });
    figure.body->SetLocalBounds({{}, Vec3::one * 200});  // With these bounds both cameras see the figure.
    Camera::postRender.Add(repaint);
    stage.Frame();
    // The listener refers to local variables and must not stay in the static signal after this
    // test.
    Camera::postRender.Remove(repaint);
    EXPECT_TRUE(Near(stage.At(0.5f, 0.5f), Color::black)) << "the figure is far above";
}

TEST(SkinTest, SkinnedMeshIsVisibleWhereItsBonesAre) {
    Stage stage(120, 120);
    sample::Figure figure = sample::Figure::Make({100, 0, 0}, stage.Plain(Color::white));
    stage.Frame();
    EXPECT_FALSE(figure.body->isVisible());
    // The object stays at x = 100, and only the root bone moves into view.
    figure.bone(sample::Figure::Hips).SetPosition({0, -0.3f, 3});
    stage.Frame();
    EXPECT_TRUE(figure.body->isVisible()) << "the bounds follow the root bone";
    EXPECT_FALSE(Near(stage.At(0.5f, 0.5f), Color::black));
    figure.body->SetBones({});
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.5f, 0.5f), Color::black)) << "without bones nothing is drawn";
}

}  // namespace
}  // namespace engine
