#include "engine/core/Instantiate.h"
#include "engine/text/Unicode.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/TextMeshGraphic.h"
#include "engine/ui/text/TextMeshRenderer.h"
#include "tests/engine/ui/TestScreen.h"

namespace engine {
namespace {

struct TextMeshTest : testing::Test {
    TestScreen screen;
    TextMeshGraphic& text;
    Strong<Texture> coins = Texture::From(Bitmap(Color::yellow));
    Strong<SpriteAtlas> sheet = MakeAsset<SpriteAtlas>();

    TextMeshTest() : text(screen.Add<TextMeshGraphic>("text", {50, 50, 500, 200})) {
        sheet->SetName("icons");
        for (const char* name : {"coin", "gem", "star"}) {
            Strong<Sprite> sprite = Sprite::Make(coins.get(), {0, 0, 16, 8});
            sprite->SetName(name);
            sheet->Add(sprite);
        }
    }
    static Image Bitmap(const Color& color) { return Image(16, 8, color); }
    std::string Shown(const std::string& written) {
        text.SetText(written);
        text.ForceMeshUpdate();
        std::string shown;
        for (const TextMeshCharacter& each : text.textInfo().characterInfo)
            AppendUtf8(shown, each.character == 0xFFFC ? '#' : each.character);
        return shown;
    }
};

TEST_F(TextMeshTest, RichTextTagsAreRead) {
    text.SetSpriteAtlas(sheet.get());
    struct Case {
        const char *written, *shown;
    };
    TextMesh::gradientRequest = [](const std::string& name) {
        return name == "Gold" ? std::optional(TextGradient{0.25f, 1}) : std::nullopt;
    };
    for (const Case& each : {Case{"<color=red>a<color=blue>b</color>c", "abc"},
                             {"<sprite name=\"coin\"/>5", "#5"},
                             {"<sprite anim=0,2,5>", "#"},
                             {"<sprite=\"icons\" anim=2,0,5></size>", "#"},
                             {"<sprite anim=1,2>", "<sprite anim=1,2>"},
                             {"<nobr>a b</nobr>", "a b"},
                             {"<line-indent=20>x</line-indent>", "x"},
                             {"<gradient=0.25,1>g</gradient>", "g"},
                             {"<gradient=Gold>g</gradient>", "g"},
                             {"<gradient=Mud>g</gradient>", "<gradient=Mud>g"},
                             {"<material=\"Neon\">g</material>", "g"},
                             {"<unknown>u", "<unknown>u"},
                             {"</link>", ""}})
        EXPECT_EQ(Shown(each.written), each.shown) << each.written;
    Shown("see <link=item 42><color=#ff0000>[Moon Blade]</color></link> now");
    ASSERT_EQ(text.textInfo().linkInfo.size(), 1u);
    const TextLink& link = text.textInfo().linkInfo[0];
    EXPECT_EQ(link.id, "item 42");
    EXPECT_EQ(link.text, "[Moon Blade]");
    EXPECT_EQ(link.firstCharacter, 4);
    EXPECT_EQ(link.length, 12);
}

TEST_F(TextMeshTest, TagsReplaceTheColourOfATextButNotItsTransparency) {
    const char* written = "a<color=#ff0000>b<color=#ffffff80>c</color>d</color>e";
    const Color32 black{0, 0, 0, 204}, red{255, 0, 0, 204}, white{255, 255, 255, 102};
    Text& plain = screen.Add<Text>("plain", {0, 0, 500, 200});
    for (Graphic* each : std::initializer_list<Graphic*>{&plain, &text}) each->SetColor({0, 0, 0, 0.8f});
    std::vector<Color32> plainColors, meshColors;
    VertexHelper mesh;
    TextLayout layout;
    plain.Generate(written, {500, 200}, mesh, layout);
    for (int i = 0; i < mesh.vertexCount(); i += 4) plainColors.push_back(mesh.Vertex(i).color);
    Shown(written);
    for (const TextMeshCharacter& each : text.textInfo().characterInfo) meshColors.push_back(each.topLeft.color);
    EXPECT_THAT(plainColors, testing::ElementsAre(black, red, white, red, black));
    EXPECT_EQ(meshColors, plainColors);
}

TEST_F(TextMeshTest, LinesBreakAndIndent) {
    text.SetFontSize(20);
    text.rectTransform().SetSizeDelta({100, 200});
    auto lines = [&](const std::string& written) {
        text.SetText(written);
        std::vector<std::string> result;
        for (const TextLine& line : text.layout().lines) {
            result.push_back(line.x > 0 ? fmt::format("{}>", line.x) : "");
            for (uint32_t i = line.first; i < line.end; ++i)
                if (text.layout().characters[i].code != '\n')
                    AppendUtf8(result.back(), text.layout().characters[i].code);
        }
        return result;
    };
    using testing::ElementsAre;
    EXPECT_THAT(lines("A: 一二三四五六七"), ElementsAre("A: 一二三", "四五六七"))
        << "no break at the blank between Latin and Chinese";
    EXPECT_THAT(lines("一二三四五，六七"), ElementsAre("一二三四", "五，六七")) << "no line begins with a comma";
    EXPECT_THAT(lines("一二 <nobr>abc defgh</nobr>"), ElementsAre("一二 ", "abc defgh"));
    EXPECT_THAT(lines("<line-indent=30>一二三四五\n六</line-indent>\n七"),
                ElementsAre("30>一二三", "四五", "30>六", "七"));
    EXPECT_THAT(lines("<line-indent=30></line-indent>一"), ElementsAre("30>一"));
    EXPECT_NEAR(text.preferredWidth(), 50, 1) << "the preferred width includes the indent";
}

TEST_F(TextMeshTest, LinkUnderATouchIsFound) {
    Shown("see <link=blade>[Moon Blade]</link> now");
    const TextMeshCharacter &first = text.textInfo().characterInfo[4], &after = text.textInfo().characterInfo[17];
    auto at = [&](const TextMeshCharacter& character) {
        return text.transform()
            .TransformPoint((character.bottomLeft.position + character.topRight.position) * 0.5f)
            .xy();
    };
    EXPECT_EQ(text.FindIntersectingLink(at(first), nullptr), 0);
    EXPECT_EQ(text.FindIntersectingLink(at(after), nullptr), -1);
    EXPECT_EQ(text.FindIntersectingLink({5, 5}, nullptr), -1);
}

TEST_F(TextMeshTest, EachMaterialGetsItsOwnVertexArrays) {
    text.SetSpriteAtlas(sheet.get());
    Shown("ab <sprite name=\"gem\">c");
    const TextMeshResult& info = text.textInfo();
    ASSERT_EQ(info.materialCount, 2);
    EXPECT_EQ(info.meshInfo[0].vertexCount, 3 * 4);
    EXPECT_EQ(info.meshInfo[1].vertexCount, 4);
    EXPECT_FALSE(info.characterInfo[2].isVisible) << "a blank isn't visible";
    const TextMeshCharacter& c = info.characterInfo[4];
    EXPECT_EQ(c.vertexIndex, 8);
    EXPECT_EQ(info.meshInfo[0].vertices[8], c.bottomLeft.position);
    EXPECT_EQ(info.meshInfo[0].vertices[10], c.topRight.position);
    const TextMeshCharacter& gem = info.characterInfo[3];
    EXPECT_NEAR(
        (gem.topRight.position.x - gem.bottomLeft.position.x) / (gem.topRight.position.y - gem.bottomLeft.position.y),
        2, 1e-3f)
        << "the character has the sprite's proportions";
    screen.Frame();
    const Vec3 middle = text.transform().TransformPoint((gem.bottomLeft.position + gem.topRight.position) * 0.5f);
    EXPECT_TRUE(Near(screen.picture.At(int(middle.x), int(middle.y)), Color::yellow));

    // A custom fillCharacter is called for each visible character.
    std::vector<int> asked;
    text.fillCharacter = [&](TextMeshResult& result, int character, int first) {
        EXPECT_EQ(first,
                  result.meshInfo[size_t(result.characterInfo[size_t(character)].materialReferenceIndex)].vertexCount);
        asked.push_back(character);
        text.FillCharacterVertexBuffers(character, first);
    };
    text.ForceMeshUpdate();
    EXPECT_THAT(asked, testing::ElementsAre(0, 1, 3, 4));
}

TEST_F(TextMeshTest, AnimatedSpritesRebuildOnlyForNewFrames) {
    text.SetSpriteAtlas(sheet.get());
    TextMesh::spriteAnimationRequest = [](std::span<float, 3> values) {
        if (values[0] != 7) return false;
        values[0] = 0;
        values[1] = 2;
        values[2] = 10;
        return true;
    };
    text.SetText("<sprite anim=7>");
    screen.Frame();
    const int64_t built = Interface::meshesBuilt(), shapings = Font::shapings;
    for (int i = 0; i < 20; ++i) screen.world.Frame(0.02f);
    EXPECT_NEAR(double(Interface::meshesBuilt() - built), 2 * 4, 2) << "one mesh for each new animation frame";
    EXPECT_EQ(Font::shapings, shapings);
    TextMesh::spriteAnimationRequest = nullptr;
}

TEST_F(TextMeshTest, SpritesInATextAreHiddenCopiedAndDestroyedWithIt) {
    text.SetSpriteAtlas(sheet.get());
    text.SetText("<sprite name=\"coin\">");
    const auto isShown = [&](float x) {
        screen.Frame();
        return bool(Near(screen.picture.At(int(x), 200), Color::yellow));
    };
    ASSERT_TRUE(isShown(60));
    text.SetEnabled(false);
    EXPECT_FALSE(isShown(60));
    text.SetEnabled(true);
    EXPECT_TRUE(isShown(60));
    TextMeshGraphic& copy = Instantiate(text, {.parent = text.transform().parent()});
    copy.rectTransform().SetAnchoredPosition({300, 50});
    EXPECT_TRUE(isShown(310));
    EXPECT_EQ(copy.transform().childCount(), 1);
    copy.SetText("");
    EXPECT_FALSE(isShown(310));
    DestroyImmediate(text);
    EXPECT_FALSE(isShown(60));
}

TEST_F(TextMeshTest, CombiningAccentsAreDrawnOverTheirLetter) {
    text.SetText("x\u0301y");  // No font has this combination as a single character.
    text.ForceMeshUpdate();
    ASSERT_EQ(text.layout().extras().size(), 1u);
    const TextMeshInfo& mesh = text.textInfo().meshInfo[0];
    ASSERT_EQ(mesh.vertexCount, 4 * 4);
    const Vec3 &letter = mesh.vertices[0], &next = mesh.vertices[8], &accent = mesh.vertices[12];
    EXPECT_GT(accent.y, letter.y + 10);
    EXPECT_LT(accent.x, next.x);
}

TEST_F(TextMeshTest, BoldLettersAreWiderAndKeepTheirDistance) {
    text.SetText("<b>ll</b>ll");
    text.ForceMeshUpdate();
    const std::vector<TextMeshCharacter>& letters = text.textInfo().characterInfo;
    const auto width = [&](size_t i) { return letters[i].topRight.position.x - letters[i].topLeft.position.x; };
    EXPECT_GT(width(0), width(2) + 1);
    const auto gap = [&](size_t i) { return letters[i + 1].topLeft.position.x - letters[i].topRight.position.x; };
    EXPECT_NEAR(gap(0), gap(2), 1);
}

TEST_F(TextMeshTest, TextSurvivesTheDestructionOfItsFont) {
    Text& plain = screen.Add<Text>("plain", {50, 300, 500, 100});
    const Strong<Font> chinese = Font::Load({"/usr/share/fonts/truetype/droid/DroidSansFallbackFull.ttf"}),
                       both = Font::Load({"/usr/share/fonts/truetype/open-sans/OpenSans-Regular.ttf",
                                          "/usr/share/fonts/truetype/open-sans/OpenSans-Regular.ttf",
                                          "/usr/share/fonts/truetype/open-sans/OpenSans-Regular.ttf",
                                          "/usr/share/fonts/truetype/droid/DroidSansFallbackFull.ttf"});
    plain.SetText("我们");
    plain.SetFont(both.get());
    TextMesh::fontRequest = [&](const std::string&) { return both.get(); };
    text.SetText("<font=\"both\">我们</font>");
    screen.Frame();
    DestroyImmediate(*both);
    TextMesh::fontRequest = nullptr;
    screen.Frame();
    EXPECT_LT(plain.layout().letters[0].face, 3) << "the text is laid out again with the remaining fonts";
    EXPECT_LT(text.layout().letters[0].face, 3);
}

TEST_F(TextMeshTest, PagesLimitTheTextAndOutlinesUseAnOwnMaterial) {
    text.SetFontSize(50);
    text.SetOverflowMode(TextOverflow::Page);
    Shown("one\ntwo\nthree\nfour");
    EXPECT_EQ(text.textInfo().pageCount, 2);
    EXPECT_TRUE(text.textInfo().characterInfo[0].isVisible);
    EXPECT_FALSE(text.textInfo().characterInfo[15].isVisible);
    text.SetPageToDisplay(2);
    text.ForceMeshUpdate();
    EXPECT_FALSE(text.textInfo().characterInfo[0].isVisible);
    EXPECT_TRUE(text.textInfo().characterInfo[15].isVisible);

    Material& shared = text.fontSharedMaterial();
    text.SetOutline(Color::red, 0.5f);
    EXPECT_NE(&text.fontSharedMaterial(), &shared);
    EXPECT_FALSE(shared.IsKeywordEnabled("OUTLINE_ON"));
    screen.Frame();
    int red = 0;
    for (int x = 50; x < 300; ++x)
        for (int y = 180; y < 250; ++y) {
            const Color color = screen.picture.At(x, y);
            red += color.r > 0.8f && color.g < 0.3f;
        }
    EXPECT_GT(red, 150);
}

TEST_F(TextMeshTest, TextMeshRendererDrawsInTheWorld) {
    Camera& eye = SceneObject::Create("eye").AddComponent<Camera>();
    eye.clearFlags = CameraClearFlags::SolidColor;
    eye.backgroundColor = Color::black;
    TextMeshRenderer& name = SceneObject::Create("name").AddComponent<TextMeshRenderer>();
    name.SetFontSize(1);
    name.SetAlignment(TextAnchor::MiddleCenter);
    name.SetColor(Color::green);
    name.SetText("世界 WWW");
    RectTransform::Of(name.sceneObject()).SetSizeDelta({10, 2});
    name.transform().SetPosition({0, 0, 5});
    screen.Frame();
    auto count = [&](float Color::* channel) {
        int bright = 0;
        for (int x = 0; x < 800; ++x)
            for (int y = 200; y < 400; ++y) bright += screen.picture.At(x, y).*channel > 0.8f;
        return bright;
    };
    const int green = count(&Color::g);
    EXPECT_GT(green, 3000);

    // Changes made in LateUpdate still count in the same frame.
    Color next = Color::red;
    screen.world.OnPhase(Phase::LateUpdate, "late", [&] { name.SetColor(next); });
    screen.Frame();
    EXPECT_EQ(count(&Color::r), green);
    name.SetText("<color=#00ff00>世界 WWW</color>");
    screen.Frame();
    EXPECT_EQ(count(&Color::g), green) << "a tag replaces the text's colour";
    next.a = 0.1f;
    name.textInfo().characterInfo.clear();
    screen.Frame();
    EXPECT_EQ(count(&Color::g), 0);
    EXPECT_EQ(name.textInfo().characterInfo.size(), 0u) << "fading doesn't rebuild the mesh";
}

}  // namespace
}  // namespace engine
