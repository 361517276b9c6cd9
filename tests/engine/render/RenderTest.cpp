#include "tests/engine/render/Stage.h"

namespace engine {
namespace {

TEST(RenderTest, ATriangleShowsItsFrontAndItsColor) {
    Stage stage;
    Strong<Mesh> triangle = MakeAsset<Mesh>();
    triangle->SetPositions({{-1, -1, 0}, {-1, 1, 0}, {1, -1, 0}});
    triangle->SetTriangles({0, 1, 2});
    MeshRenderer& shown = stage.Show(*triangle, stage.Plain(Color::red), {0, 0, 2});
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.4f, 0.4f), Color::red));
    EXPECT_TRUE(Near(stage.At(0.7f, 0.7f), Color::black));
    EXPECT_TRUE(shown.isVisible());
    shown.transform().Rotate({0, 180, 0});
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.6f, 0.4f), Color::black)) << "its back";
}

}  // namespace
}  // namespace engine
