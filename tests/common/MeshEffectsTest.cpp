#include "client/common/components/MeshEffects.h"

#include "client/common/CommonTypes.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/InterfaceTypes.h"
#include "engine/ui/events/EventSystem.h"
#include "engine/ui/text/TextMeshGraphic.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

using testing::ElementsAre;

struct MeshEffectsTest : testing::Test {
    TestWorld world;
    MeshEffectsTest() { RegisterCommonTypes(); }

    template <class Effect, class Fill>
    VertexHelper Modify(int quads, Fill fill) {
        VertexHelper mesh;
        for (int i = 0; i < quads; ++i) mesh.AddQuad(Rect{float(i) * 10, 0, 10, 20}, {0, 0, 1, 1}, {200, 100, 0, 255});
        Effect& effect = SceneObject::Create("effect").AddComponent<Effect>(fill);
        effect.ModifyMesh(mesh);
        return mesh;
    }
};

std::vector<int> Reds(const VertexHelper& mesh) {
    std::vector<int> reds;
    for (const Color32& color : mesh.colors()) reds.push_back(color[0]);
    return reds;
}
std::vector<float> Heights(const VertexHelper& mesh) {
    std::vector<float> heights;
    for (const Vec3& position : mesh.positions()) heights.push_back(position.y);
    return heights;
}

}  // namespace

// The expected values belong to the corners of an image: lower left, upper left, upper right, lower right.
TEST_F(MeshEffectsTest, GradientsRunHorizontallyOrVertically) {
    EXPECT_THAT(Reds(Modify<GradientMeshEffect>(1, [](auto&) {})), ElementsAre(0, 255, 255, 0));
    EXPECT_THAT(Reds(Modify<GradientMeshEffect>(1, [](auto& made) { made.HtoV = 0.5f; })),
                ElementsAre(100, 227, 227, 100));
    EXPECT_THAT(Reds(Modify<GradientMeshEffect>(1, [](auto& made) { made.isVertical = false; })),
                ElementsAre(200, 200, 200, 200));
    EXPECT_THAT(Reds(Modify<GradientMeshEffect>(1, [](auto& made) { made.SetEnabled(false); })),
                ElementsAre(200, 200, 200, 200));
}

TEST_F(MeshEffectsTest, GradientRampRunsAlongTheConfiguredAxis) {
    VertexHelper mesh = Modify<GradientRamp>(1, [](auto& made) {
        made.m_Horizontal = true;
        made.m_RampU = 0.5f;
        made.m_RampV = -1;
    });
    EXPECT_THAT(Reds(mesh), ElementsAre(128, 128, 255, 255));
    EXPECT_EQ(mesh.colors()[0][1], 0);
}

TEST_F(MeshEffectsTest, TextGradientSpansEachLetterOrTheWholeText) {
    auto fill = [](bool perQuad) {
        return [perQuad](Gradient_Text& made) {
            made.m_HorizontalGradient.colorKeys = {{Color::black, 0}, {Color::white, 1}};
            made.m_PerQuad = perQuad;
            made.SetEnabled(false);  // A disabled gradient must still colour the text.
        };
    };
    EXPECT_THAT(Reds(Modify<Gradient_Text>(2, fill(true))), ElementsAre(0, 255, 255, 0, 0, 255, 255, 0));
    EXPECT_THAT(Reds(Modify<Gradient_Text>(2, fill(false))), ElementsAre(0, 0, 128, 128, 128, 128, 255, 255));
}

TEST_F(MeshEffectsTest, ThreeColourGradientSplitsEachLetter) {
    VertexHelper mesh = Modify<TextVerticalGradientThreeColor>(2, [](auto& made) { made.MultiplyTextColor = true; });
    EXPECT_EQ(mesh.vertexCount(), 24);
    EXPECT_EQ(mesh.colors()[0][0], 199) << "wrong product of 255 and 200";
}

TEST_F(MeshEffectsTest, SpritesAreDrawnWithTheirOutline) {
    RegisterInterfaceTypes();
    UIImage& image = SceneObject::Create("image").AddComponent<UIImage>();
    image.rectTransform().SetSizeDelta({100, 50});
    auto texture = Texture::From(Image(32, 32, Color::white), false);
    Strong<Sprite> sprite = Sprite::Make(texture.get());
    image.SetSprite(sprite.get());
    auto& effect = image.sceneObject().AddComponent<PolygonImage>();
    VertexHelper mesh;
    mesh.AddQuad({0, 0, 10, 10}, {0, 0, 1, 1}, {});
    effect.ModifyMesh(mesh);
    EXPECT_EQ(mesh.vertexCount(), 4) << "a sprite without an outline must stay a rectangle";
    sprite->SetOutline({{-0.1f, -0.1f}, {0, 0.1f}, {0.1f, -0.1f}}, {0, 1, 2});
    effect.ModifyMesh(mesh);
    EXPECT_THAT(mesh.positions(), ElementsAre(Vec3(-50, -25, 0), Vec3(0, 25, 0), Vec3(50, -25, 0)));
}

TEST_F(MeshEffectsTest, QuadsOfSpritesCanBeEnlargedAndBentAtTheirCorners) {
    auto grow = [](MeshScaleOffset& made) { made.m_ScaleOffset = {1, 2}; };
    EXPECT_THAT(Heights(Modify<MeshScaleOffset>(1, grow)), ElementsAre(-2, 22, 22, 22, -2, -2));
    EXPECT_THAT(Heights(Modify<MeshScaleOffset>(2, grow)), testing::Contains(20))
        << "a mesh of several quads must not change";
    EXPECT_THAT(Heights(Modify<SpriteFlip>(1, [](auto&) {})), ElementsAre(20, 20, 20, 20, 20, 20));
    EXPECT_THAT(Heights(Modify<SpriteFlip>(1,
                                           [](auto& made) {
                                               made.bottomLeft = made.bottomRight = 1;
                                               made.topLeft = 0.5f;
                                           })),
                ElementsAre(0, 10, 20, 20, 0, 0));
}

TEST_F(MeshEffectsTest, VerticalGradientsOfTextMeshesRunFromTopToBottom) {
    RegisterInterfaceTypes();
    SceneObject& title = SceneObject::Create("title");
    title.AddComponent<TextMeshGraphic>();
    VertexHelper letter;  // the vertices of a text mesh start at the lower left
    letter.AddQuad(Rect{0, 0, 10, 20}, {0, 0, 1, 1}, {255, 255, 255, 255});
    VertexHelper split = letter;
    title
        .AddComponent<Gradient_Text>(
            [](Gradient_Text& made) { made.m_VerticalGradient.colorKeys = {{Color::black, 0}, {Color::white, 1}}; })
        .ModifyMesh(letter);
    EXPECT_THAT(Reds(letter), ElementsAre(0, 255, 255, 0));
    title.AddComponent<TextVerticalGradientThreeColor>().ModifyMesh(split);
    EXPECT_EQ(split.colors()[0][0], 255);
    EXPECT_EQ(split.positions()[0].y, 20) << "the top colour must be at the top";
}

TEST_F(MeshEffectsTest, ElementWithADrawingOrderOfItsOwnIsAsClickableAsBefore) {
    RegisterInterfaceTypes();
    for (const bool isClickable : {true, false}) {
        Canvas& window = SceneObject::Create("window").AddComponent<Canvas>();
        if (isClickable) window.sceneObject().AddComponent<GraphicRaycaster>();
        SceneObject& panel = SceneObject::Create("panel", &window.transform());
        panel.AddComponent<UIRenderOrder>([](UIRenderOrder& made) { made.isUI = true; });
        world.Frame(0.02f);
        EXPECT_EQ(panel.GetComponent<GraphicRaycaster>() != nullptr, isClickable);
    }
}

}  // namespace client
