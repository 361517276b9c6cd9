// An element that moves, fades or changes updates only its own part of a canvas. The picture must still be the same as
// that of a new canvas.
#include "engine/ui/CanvasPicture.h"

#include "engine/math/Random.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/text/Text.h"
#include "tests/engine/ui/TestScreen.h"

namespace engine {
namespace {

struct CanvasPictureTest : testing::Test {
    TestScreen screen{400, 300};
    Strong<Texture> other = Texture::From(Image(4, 4, Color::white));
    Strong<Sprite> sprite = Sprite::Make(other.get(), {0, 0, 4, 4});
    const CanvasPicture& picture = screen.canvas->picture();

    UIImage& Box(const Rect& place, const Color& color, Transform* parent = nullptr) {
        UIImage& box = screen.Add<UIImage>("box", place, parent);
        box.SetColor(color);
        return box;
    }
    // Compares the current picture with one whose canvases are built from scratch.
    void ExpectAsNew(const std::string& when) {
        screen.Frame();
        const Image seen = screen.picture;
        const std::vector<Canvas*> canvases = Interface::canvases();
        for (const bool on : {false, true})
            for (Canvas* canvas : canvases) canvas->SetEnabled(on);
        screen.Frame();
        ASSERT_TRUE(seen.pixels == screen.picture.pixels) << when;
    }
};

TEST_F(CanvasPictureTest, MovingOrFadingElementIsUpdatedAlone) {
    for (int i = 0; i < 60; ++i) Box({float(i % 10) * 40, float(i / 10) * 40, 30, 30}, Color::blue);
    CanvasGroup& group = screen.Add<CanvasGroup>("group", {0, 0, 50, 50});
    UIImage& bird = Box({0, 0, 20, 20}, Color::red, &group.transform());
    screen.Frame();
    const int64_t builds = picture.builds, refreshes = picture.refreshes, meshes = Interface::meshesBuilt();
    for (int i = 1; i <= 10; ++i) {
        bird.rectTransform().SetAnchoredPosition({float(i) * 30, float(i) * 20});
        group.SetAlpha(1 - float(i) / 20);
        screen.Frame();
    }
    EXPECT_EQ(picture.builds, builds);
    EXPECT_EQ(picture.refreshes, refreshes + 20);
    EXPECT_EQ(Interface::meshesBuilt(), meshes);
    EXPECT_TRUE(Near(screen.picture.At(305, 205), Color{0.5f, 0, 0.5f, 1}));
}

TEST_F(CanvasPictureTest, GroupFadesANestedCanvasOnlyOnce) {
    CanvasGroup& window = screen.Add<CanvasGroup>("window", {0, 0, 100, 100});
    window.sceneObject().AddComponent<Canvas>();
    Box({0, 0, 100, 100}, Color::white, &window.transform());
    window.SetAlpha(0.5f);
    ExpectAsNew("at first");
    EXPECT_TRUE(Near(screen.picture.At(50, 50), Color::gray));
    window.SetAlpha(0.25f);
    ExpectAsNew("faded");
    EXPECT_TRUE(Near(screen.picture.At(50, 50), Color{0.25f, 0.25f, 0.25f, 1}));
}

// Plain texts lie among images that cover each other.
TEST_F(CanvasPictureTest, ImagesAndTextsAreDrawnInOneCall) {
    CanvasGroup& all = screen.Add<CanvasGroup>("all", {0, 0, 400, 300});
    for (int i = 0; i < 3; ++i) {
        UIImage& box = Box({float(i) * 10, 0, 60, 40}, Color::blue, &all.transform());
        box.SetSprite(sprite.get());
        screen.Add<Text>("words", {0, 0, 60, 40}, &box.transform()).SetText("HHH");
    }
    screen.Frame();
    EXPECT_EQ(picture.batchCount(), 1u);
    const auto lit = [&](const Rect& part, float least = 0.9f) {
        int count = 0;
        for (int y = int(part.y); y < int(part.yMax()); ++y)
            for (int x = int(part.x); x < int(part.xMax()); ++x) count += screen.picture.At(x, y).r > least;
        return count;
    };
    EXPECT_GT(lit({20, 0, 60, 40}), 20) << "the letters of the last text are visible";
    EXPECT_EQ(lit({10, 0, 10, 40}), lit({0, 0, 10, 40})) << "the boxes above hide the rest of each text";
    EXPECT_TRUE(Near(screen.picture.At(75, 5), Color::blue));
    all.SetAlpha(-0.5f);
    screen.Frame();
    EXPECT_EQ(lit({0, 0, 80, 40}, 0.02f), 0);
    EXPECT_TRUE(Near(screen.picture.At(75, 5), Color::black)) << "a fade that swings below 0 shows nothing";
}

// A draw call can use up to four textures, for example those of icons and maps, however the images cover each other.
TEST_F(CanvasPictureTest, ImagesOfUpToFourTexturesAreDrawnInOneCall) {
    const Color colors[] = {Color::red, Color::green, Color::blue, Color::white, Color::gray};
    std::vector<Strong<Sprite>> sprites;
    std::vector<UIImage*> boxes;
    const auto add = [&](const Color& color) {
        const Strong<Texture> texture = Texture::From(Image(4, 4, color));
        sprites.push_back(Sprite::Make(texture.get()));
        boxes.push_back(&Box({float(boxes.size()) * 10, 0, 60, 40}, Color::white));
        boxes.back()->SetSprite(sprites.back().get());
    };
    const auto expect = [&](size_t calls, const std::string& when) {
        ExpectAsNew(when);
        EXPECT_EQ(picture.batchCount(), calls) << when;
        for (size_t i = 0; i < boxes.size(); ++i)
            EXPECT_TRUE(Near(screen.picture.At(int(i) * 10 + 5, 5), colors[i])) << when << ": box " << i;
    };
    for (size_t i = 0; i < 4; ++i) add(colors[i]);
    expect(1, "four");
    add(colors[4]);
    expect(2, "a fifth");
    boxes[0]->SetSprite(sprites[1].get());
    boxes[0]->SetColor(Color::red);  // The green texture is multiplied by red.
    screen.Frame();
    EXPECT_EQ(picture.batchCount(), 1u) << "four textures fit into one call again";
    ExpectAsNew("with one texture less");
    EXPECT_TRUE(Near(screen.picture.At(5, 5), Color::black));
    EXPECT_TRUE(Near(screen.picture.At(45, 5), Color::gray));
}

// Images with and without a sprite, in masks, groups and canvases inside each other. All of them may move, grow, fade,
// hide, be added and be destroyed.
TEST_F(CanvasPictureTest, RandomChangesGiveTheSamePictureAsANewCanvas) {
    Random random(11);
    auto number = [&](int end) { return float(random.Range(0, end)); };
    std::vector<Ref<RectTransform>> frames{&screen.canvas->rectTransform()};
    for (int i = 0; i < 12; ++i) {
        Transform* parent = frames[size_t(random.Range(0, int(frames.size())))].get();
        SceneObject& frame =
            screen.Add<RectTransform>("frame", {number(100), number(100), 200, 150}, parent).sceneObject();
        const bool holdsTogether = i >= 8;  // Everything below this frame moves and fades as one.
        if (i % 2 && !holdsTogether) frame.AddComponent<RectMask>();
        if (i % 3 == 0 && !holdsTogether) frame.AddComponent<Canvas>();
        if (i % 3 != 1 || holdsTogether) frame.AddComponent<CanvasGroup>().SetIgnoreParentGroups(i == 10);
        frames.push_back(&RectTransform::Of(frame));
    }
    std::vector<Ref<UIImage>> boxes;
    auto add = [&] {
        RectTransform& parent = *frames[size_t(random.Range(0, int(frames.size())))];
        boxes.push_back(&Box({number(300), number(200), 20 + number(60), 20 + number(60)},
                             Color{number(5) / 4, number(5) / 4, number(5) / 4, 1}, &parent));
        if (random.Range(0, 2)) boxes.back()->SetSprite(sprite.get());
        if (random.Range(0, 3)) return;
        Text& words = screen.Add<Text>("words", {2, 2, 60, 20}, &boxes.back()->transform());
        words.SetText("word");
        words.SetColor(Color::red);
    };
    for (int i = 0; i < 40; ++i) add();
    const Vec3 scales[]{Vec3::zero, {1, 1, 0}, {0.5f, 2, 1}, Vec3::one, Vec3::one};
    for (int round = 0; round < 150; ++round) {
        for (int i = 0, changes = random.Range(1, 6); i < changes; ++i) {
            UIImage& box = *boxes[size_t(random.Range(0, int(boxes.size())))];
            RectTransform& frame = *frames[size_t(random.Range(1, int(frames.size())))];
            switch (random.Range(0, 9)) {
                case 0:
                case 1:
                case 2:
                    box.rectTransform().SetAnchoredPosition({number(300), number(200)});
                    break;
                case 3:
                    box.rectTransform().SetSizeDelta({number(90), number(90)});
                    break;
                case 4:
                    frame.SetAnchoredPosition({number(120), number(120)});
                    break;
                case 5:
                    frame.SetLocalScale(scales[random.Range(0, 5)]);
                    break;
                case 6:
                    if (auto* group = frame.GetComponent<CanvasGroup>()) {
                        group->SetAlpha(number(5) / 4);
                        group->SetEnabled(random.Range(0, 4) > 0);
                    }
                    break;
                case 7:
                    box.transform().SetParent(frames[size_t(random.Range(0, int(frames.size())))].get(),
                                              Placement::Local);
                    break;
                case 8:
                    DestroyImmediate(box.sceneObject());
                    std::erase(boxes, nullptr);
                    add();
                    break;
            }
        }
        ExpectAsNew(fmt::format("in round {}", round));
        if (HasFatalFailure()) return;
    }
}

}  // namespace
}  // namespace engine
