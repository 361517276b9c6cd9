/*
 * Checks the triangles that images build for simple, sliced, tiled and filled drawing, and the
 * places that layout groups give to their children. The image tests attach a mesh effect that
 * copies the mesh it receives; after a change they mark the image dirty, update the interface and
 * read that copy. The layout tests create items with preferred sizes, run the layout alone or a
 * whole frame, and compare rectangles measured from the parent's upper left corner.
 */
#include "engine/ui/UIImage.h"

#include "engine/ui/MeshEffect.h"
#include "engine/ui/layout/ContentSizeFitter.h"
#include "engine/ui/layout/LayoutElement.h"
#include "engine/ui/layout/LayoutGroup.h"
#include "tests/engine/ui/TestScreen.h"

namespace engine {
namespace {

// Keeps the mesh that an image has built.
struct Meshes : MeshEffect {
    VertexHelper last;
    void ModifyMesh(VertexHelper& mesh) override { last = mesh; }
    BOOST_DESCRIBE_CLASS(Meshes, (MeshEffect), (), (), ())
};

struct ImageTest : testing::Test {
    TestScreen screen;
    Strong<Texture> texture = Texture::From(Image(64, 64, Color::white), false);
    // Declared after screen because members are initialized in this order and the image is added
    // to that screen.
    UIImage& image = screen.Add<UIImage>("image", {0, 0, 100, 50});
    Meshes* meshes;

    ImageTest() {
        Register<Meshes>("test.Meshes");
        meshes = &image.sceneObject().AddComponent<Meshes>();
    }
    // Forces a rebuild and returns the effect's own copy. The reference stays bound to it, so a
    // later call to Mesh or Area also changes what an earlier caller sees.
    const VertexHelper& Mesh() {
        image.SetVerticesDirty();
        Interface::Update();
        return meshes->last;
    }
    float Area() {  // Returns the area of all triangles, to tell how much the image covers.
        std::vector<UIVertex> stream;
        Mesh().GetTriangleStream(stream);
        float area = 0;
        // Each three vertices form a triangle, whose area is half the length of the cross product.
        // The absolute value makes the winding irrelevant, but overlapping triangles would count
        // twice.
        for (size_t i = 0; i < stream.size(); i += 3)
            area +=
                std::fabs(
                    Cross(stream[i + 1].position - stream[i].position, stream[i + 2].position - stream[i].position).z) /
                2;
        return area;
    }
};

TEST_F(ImageTest, MeshEffectsApplyAtOnceWhenAddedOrSwitched) {
    // Returns how many meshes a single update builds, as the difference of a running counter.
    auto built = [&] {
        const int64_t before = Interface::meshesBuilt();
        Interface::Update();
        return Interface::meshesBuilt() - before;
    };
    // Uses up the builds still pending from the setup, so the counts below belong to one change
    // each.
    built();
    meshes->SetEnabled(false);
    EXPECT_EQ(built(), 1);
    meshes->SetEnabled(true);
    EXPECT_EQ(built(), 1);
    // Mesh and Area can't be used after this, since they read through the pointer to the destroyed
    // effect.
    DestroyImmediate(*meshes);
    EXPECT_EQ(built(), 1);
    EXPECT_EQ(built(), 0);
}

TEST_F(ImageTest, SimpleImageIsOneQuadFromTheLowerLeftClockwise) {
    // The sprite is the upper left quarter of the 64 by 64 texture, so its texture coordinates run
    // from 0 to 32 / 64 = 0.5 across and from 0.5 to 1 upward.
    image.SetSprite(Sprite::Make(texture.get(), {0, 32, 32, 32}).get());
    const VertexHelper& mesh = Mesh();
    ASSERT_EQ(mesh.vertexCount(), 4);
    const Vec3 places[] = {{0, 0, 0}, {0, 50, 0}, {100, 50, 0}, {100, 0, 0}};
    const Vec2 uvs[] = {{0, 0.5f}, {0, 1}, {0.5f, 1}, {0.5f, 0.5f}};
    std::vector<UIVertex> stream;
    mesh.GetTriangleStream(stream);
    // Both triangles share the diagonal from the lower left to the upper right corner.
    const int order[] = {0, 1, 2, 2, 3, 0};
    ASSERT_EQ(stream.size(), 6u);
    for (size_t i = 0; i < 6; ++i) {
        EXPECT_EQ(stream[i].position, places[order[i]]);
        EXPECT_EQ(stream[i].uv[0], uvs[order[i]]);
    }
    image.SetNativeSize();
    EXPECT_EQ(image.rectTransform().size(), Vec2(32, 32));
    Strong<Sprite> other = Sprite::Make(texture.get());
    image.SetOverrideSprite(other.get());
    image.SetNativeSize();
    EXPECT_EQ(image.rectTransform().size(), Vec2(64, 64)) << "the override sprite sets the size";
}

TEST_F(ImageTest, SlicedImageHasNineQuadsByColumn) {
    // The border is given as left, bottom, right, top. In an image of 100 by 50 the middle
    // therefore reaches from (10, 20) to (100 - 10, 50 - 5) = (90, 45), and its texture
    // coordinates end at 64 - 10 = 54 and 64 - 5 = 59.
    image.SetSprite(Sprite::Make(texture.get(), {0, 0, 64, 64}, {.border = {10, 20, 10, 5}}).get());
    image.SetImageType(ImageType::Sliced);
    const VertexHelper& mesh = Mesh();
    ASSERT_EQ(mesh.vertexCount(), 36);
    EXPECT_EQ(mesh.Vertex(4 * 4).position, Vec3(10, 20, 0)) << "the middle quad is the fifth";
    EXPECT_EQ(mesh.Vertex(4 * 4 + 2).position, Vec3(90, 45, 0));
    EXPECT_EQ(mesh.Vertex(4 * 4 + 2).uv[0], Vec2(54 / 64.0f, 59 / 64.0f));
    image.SetFillCenter(false);
    // Without the center one quad of four vertices is missing: 36 - 4 = 32.
    EXPECT_EQ(Mesh().vertexCount(), 32);
    image.SetFillCenter(true);
    image.rectTransform().SetSizeDelta({10, 50});  // The image is too narrow for its borders, so both shrink.
    // Borders of 10 + 10 don't fit into a width of 10. If they kept their size they would overlap,
    // and the area would exceed 10 * 50 = 500.
    EXPECT_FLOAT_EQ(Area(), 500);
    // The reference still shows the current mesh, because Area has just rebuilt it.
    EXPECT_EQ(mesh.vertexCount(), 36) << "empty quads keep their index";
    image.SetImageType(ImageType::Tiled);
    // The middle of the sprite is 44 by 39. This size leaves room for 2.5 tiles across and one
    // upward, so the middle takes 3 quads, the last one cut, beside the 8 of the border.
    image.rectTransform().SetSizeDelta({20 + 44 * 2.5f, 25 + 39});
    EXPECT_EQ(Mesh().vertexCount(), 4 * (8 + 3));
}

TEST_F(ImageTest, FilledImageCoversItsFillAmount) {
    image.SetSprite(Sprite::Make(texture.get()).get());
    image.SetImageType(ImageType::Filled);
    // Runs through all pairs of method and origin in both directions; half of the 100 by 50 image
    // must always be 2500, whatever the shape of the fill.
    for (int method = 0; method < 5; ++method)
        for (int origin = 0; origin < 4; ++origin)
            for (bool clockwise : {true, false}) {
                image.SetFillMethod(FillMethod(method));
                image.SetFillOrigin(origin);
                image.SetFillClockwise(clockwise);
                image.SetFillAmount(0.5f);
                EXPECT_NEAR(Area(), 2500, 1) << method << " " << origin;
                image.SetFillAmount(1);
                EXPECT_NEAR(Area(), 5000, 1);
                image.SetFillAmount(0);
                EXPECT_EQ(Area(), 0);
            }
    image.SetSprite(nullptr);  // Plain bars have no sprite.
    image.SetFillMethod(FillMethod::Horizontal);
    image.SetFillAmount(0.3f);
    // Without a sprite the fill still applies: 0.3 * 5000 = 1500.
    EXPECT_NEAR(Area(), 1500, 1);
    image.SetFillAmount(0);
    EXPECT_EQ(Area(), 0);
    image.SetSprite(Sprite::Make(texture.get()).get());

    // A radial fill begins at the top and runs clockwise.
    image.SetFillMethod(FillMethod::Radial360);
    image.SetFillOrigin(2);
    image.SetFillClockwise(true);
    image.SetFillAmount(0.25f);
    screen.Frame();
    // A quarter turn from the top covers just the upper right quarter, x from 50 to 100 and y from
    // 25 to 50. The other two points lie in the upper left and lower right quarters.
    EXPECT_TRUE(Near(screen.picture.At(75, 40), Color::white));
    EXPECT_TRUE(Near(screen.picture.At(25, 40), Color::black));
    EXPECT_TRUE(Near(screen.picture.At(75, 10), Color::black));
}

// ---- layout

struct LayoutTest : testing::Test {
    TestScreen screen;
    // Adds a child with a preferred size. With the default of -1 it claims no spare space, so it
    // keeps its preferred width when a row has room left.
    RectTransform& Item(RectTransform& parent, float width, float height, float flexible = -1) {
        LayoutElement& element = screen.Add<LayoutElement>("item", {0, 0, width, height}, &parent);
        element.preferredWidth = width;
        element.preferredHeight = height;
        element.flexibleWidth = flexible;
        element.Changed();
        return RectTransform::Of(element.sceneObject());
    }
    // Returns the rectangle's position from the parent's upper left corner, and its size.
    static Rect PlaceOf(const RectTransform& rect) {
        // The lower left corner is found first, relative to that of the parent. The y axis points
        // up, so the distance from the top is the parent's height less the corner and the own
        // height: 100 - 40 - 40 = 20 for the second item of the row below.
        const Vec2 corner = rect.localPosition().xy() + rect.rect().min() - rect.parentRect()->rect().min();
        return {corner.x, rect.parentRect()->size().y - corner.y - rect.size().y, rect.size().x, rect.size().y};
    }
};
// The braces give each use its own variable, so a test can use the macro repeatedly.
#define EXPECT_PLACE(rect, left, top, wide, high)  \
    {                                              \
        const Rect place = PlaceOf(rect);          \
        EXPECT_EQ(place.min(), Vec2(left, top));   \
        EXPECT_EQ(place.size(), Vec2(wide, high)); \
    }

TEST_F(LayoutTest, RowsPlaceAndStretchTheirChildren) {
    HorizontalLayoutGroup& row = screen.Add<HorizontalLayoutGroup>("row", {0, 0, 300, 100});
    row.spacing = 10;
    // Left, right, top, bottom. The children need 5 + 50 + 10 + 60 + 10 + 20 + 5 = 160 of 300, and
    // the flexible one gets the other 140, which makes it 200 wide.
    row.padding = {5, 5, 20, 0};
    RectTransform& rect = RectTransform::Of(row.sceneObject());
    RectTransform &a = Item(rect, 50, 30), &b = Item(rect, 60, 40, 1), &c = Item(rect, 20, 20);
    Layout::Run();
    EXPECT_PLACE(a, 5, 20, 50, 30);
    EXPECT_PLACE(b, 65, 20, 200, 40);  // This element takes the space that is left.
    EXPECT_PLACE(c, 275, 20, 20, 20);
    b.sceneObject().SetActive(false);
    row.childAlignment = TextAnchor::LowerRight;
    // Tests that call Layout::Run directly announce later field changes this way; those that run a
    // whole frame don't need to.
    row.Changed();
    Layout::Run();
    // An inactive child takes neither space nor spacing. The rest is 50 + 10 + 20 = 80 wide and
    // ends at 295, so it starts at 215.
    EXPECT_PLACE(a, 215, 70, 50, 30);
    EXPECT_PLACE(c, 275, 80, 20, 20);
    ContentSizeFitter& fitter = row.sceneObject().AddComponent<ContentSizeFitter>();
    fitter.horizontalFit = FitMode::PreferredSize;
    fitter.Changed();
    Layout::Run();
    EXPECT_FLOAT_EQ(rect.size().x, 90);
    a.SetAsLastSibling();
    Layout::Run();
    EXPECT_PLACE(c, 5, 80, 20, 20);
    // A disabled group must leave the position set by hand alone.
    row.SetEnabled(false);
    c.SetAnchoredPosition({0, 0});
    Layout::Run();
    EXPECT_EQ(c.anchoredPosition(), Vec2(0, 0));
}

TEST_F(LayoutTest, SelfSizingSectionsNeitherOverlapNorLeaveGaps) {
    VerticalLayoutGroup& list = screen.Add<VerticalLayoutGroup>("list", {0, 0, 200, 500});
    // The list takes the heights of the sections as they are, and those come from their own
    // fitters. The inner sizes must be settled before the list places the sections, or the second
    // would lie at an outdated height.
    list.childControlHeight = false;
    RectTransform& rect = RectTransform::Of(list.sceneObject());
    std::vector<RectTransform*> sections;
    for (int i = 0; i < 2; ++i) {
        SceneObject& section = SceneObject::Create("section", &rect);
        section.AddComponent<VerticalLayoutGroup>();
        section.AddComponent<ContentSizeFitter>().verticalFit = FitMode::PreferredSize;
        sections.push_back(&RectTransform::Of(section));
        Item(*sections[size_t(i)], 200, 30);
    }
    screen.Frame();
    EXPECT_PLACE(*sections[1], 0, 30, 200, 30);
    Item(*sections[0], 200, 50);
    screen.Frame();
    // The first section has grown to 30 + 50 = 80.
    EXPECT_PLACE(*sections[1], 0, 80, 200, 30);
}

TEST_F(LayoutTest, ChangedLayoutFieldsTakeEffectByThemselves) {
    VerticalLayoutGroup& list = screen.Add<VerticalLayoutGroup>("list", {0, 0, 200, 500});
    RectTransform& rect = RectTransform::Of(list.sceneObject());
    RectTransform &a = Item(rect, 50, 30), &b = Item(rect, 50, 30);
    screen.Frame();
    EXPECT_PLACE(b, 0, 30, 50, 30);
    list.spacing = 7;
    screen.Frame();
    // No call to Changed precedes the frame, so the new spacing must be noticed by itself: 30 + 7
    // = 37, and later 40 + 7 = 47.
    EXPECT_PLACE(b, 0, 37, 50, 30);
    a.GetComponent<LayoutElement>()->preferredHeight = 40;
    screen.Frame();
    EXPECT_PLACE(b, 0, 47, 50, 30);
}

TEST_F(LayoutTest, LayoutGroupMayReplaceAnother) {
    VerticalLayoutGroup& column = screen.Add<VerticalLayoutGroup>("list", {0, 0, 200, 100});
    RectTransform& rect = RectTransform::Of(column.sceneObject());
    Item(rect, 50, 30);
    RectTransform& second = Item(rect, 60, 30);
    screen.Frame();
    EXPECT_PLACE(second, 0, 30, 60, 30);
    Destroy(column);
    // The new group is added right after the old one is told to go, with no frame between. The old
    // one is still used here to reach the object.
    column.sceneObject().AddComponent<HorizontalLayoutGroup>();
    screen.Frame();
    EXPECT_PLACE(second, 50, 0, 60, 30);
    const RectTransform& third = Item(rect, 70, 30);
    screen.Frame();
    EXPECT_PLACE(third, 110, 0, 70, 30);
}

TEST_F(LayoutTest, GridsPlaceCellsByConstraintCornerAndAxis) {
    GridLayoutGroup& grid = screen.Add<GridLayoutGroup>("grid", {0, 0, 250, 300});
    grid.cellSize = {50, 40};
    grid.spacing = {10, 5};
    RectTransform& rect = RectTransform::Of(grid.sceneObject());
    std::vector<RectTransform*> cells;
    for (int i = 0; i < 6; ++i) cells.push_back(&Item(rect, 1, 1));
    Layout::Run();
    // Four columns need 4 * 50 + 3 * 10 = 230 of 250, and a fifth doesn't fit, so the fifth cell
    // opens the second row at 40 + 5 = 45.
    EXPECT_PLACE(*cells[3], 180, 0, 50, 40);
    EXPECT_PLACE(*cells[4], 0, 45, 50, 40);
    grid.constraint = GridConstraint::FixedColumnCount;
    grid.constraintCount = 2;
    // Corner 1 fills each row from the right, so the first cell lies at 50 + 10 = 60 and the sixth
    // at the left of the third row, 2 * 45 = 90.
    grid.startCorner = 1;
    grid.Changed();
    Layout::Run();
    EXPECT_PLACE(*cells[0], 60, 0, 50, 40);
    EXPECT_PLACE(*cells[5], 0, 90, 50, 40);
    // Three rows need 3 * 40 + 2 * 5 = 130.
    EXPECT_FLOAT_EQ(grid.layoutSize(1).preferred, 130);
    grid.constraint = GridConstraint::FixedRowCount;
    grid.constraintCount = 4;
    grid.startCorner = 0;
    // Axis 1 fills columns first, so the fourth cell ends the first column at 3 * 45 = 135 and the
    // fifth begins the next.
    grid.startAxis = 1;
    screen.Frame();
    EXPECT_PLACE(*cells[3], 0, 135, 50, 40);
    EXPECT_PLACE(*cells[4], 60, 0, 50, 40);
}

}  // namespace
}  // namespace engine
