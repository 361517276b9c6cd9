#include "engine/ui/text/Text.h"

#include <hb.h>

#include "engine/content/AssetKinds.h"
#include "engine/files/Base64.h"
#include "engine/files/Files.h"
#include "engine/text/Unicode.h"
#include "engine/ui/text/FontFace.h"
#include "engine/ui/text/RichText.h"
#include "engine/ui/text/TextEffects.h"
#include "engine/ui/text/TextMeshGraphic.h"
#include "tests/engine/ui/TestScreen.h"

namespace engine {
namespace {

constexpr const char* latin = "/usr/share/fonts/truetype/open-sans/OpenSans-Regular.ttf";
constexpr const char* chinese = "/usr/share/fonts/truetype/droid/DroidSansFallbackFull.ttf";

// Returns a text's width as the HarfBuzz library measures it.
float WidthByHarfBuzz(const char* file, const std::string& text, float size) {
    hb_blob_t* blob = hb_blob_create_from_file(file);
    hb_face_t* face = hb_face_create(blob, 0);
    hb_font_t* font = hb_font_create(face);
    hb_buffer_t* buffer = hb_buffer_create();
    hb_buffer_add_utf8(buffer, text.c_str(), -1, 0, -1);
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(font, buffer, nullptr, 0);
    unsigned count = 0;
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
    int64_t width = 0;
    for (unsigned i = 0; i < count; ++i) width += places[i].x_advance;
    const float unit = size / float(hb_face_get_upem(face));
    hb_buffer_destroy(buffer);
    hb_font_destroy(font);
    hb_face_destroy(face);
    hb_blob_destroy(blob);
    return float(width) * unit;
}

TEST(TextTest, WidthMatchesHarfBuzz) {
    TestScreen screen;
    Text& text = screen.Add<Text>("text", {0, 0, 100, 100});
    text.SetFontSize(32);
    struct Case {
        const char *file, *text;
    };
    for (const Case& each : {Case{latin, "AVATAR To. Wave, 11,111 (Typography) \"fi\" office affluent"},
                             {latin, "Größe, naïve Ærø"},
                             {latin, "e\u0301 combined"},
                             {latin, "Привет, Γειά"},
                             {chinese, "你好世界。《三国演义》，第一回！"}}) {
        Strong<Font> font = Font::Load({each.file});
        text.SetFont(font.get());
        text.SetText(each.text);
        EXPECT_NEAR(text.preferredWidth(), WidthByHarfBuzz(each.file, each.text, 32), 0.05f) << each.text;
    }
}

// Returns a variable font with a single letter: a bar that is a tenth of an em wide in the thinnest weight, 100, and nine
// tenths in the weight 900.
Bytes FontWith(char16_t letter) {
    Bytes file = FromBase64(
        "AAEAAAAJAIAAAwAQY21hcAAMAJwAAAEgAAAANGZ2YXJ7xWmSAAABdAAAACRnbHlm8svZegAAAVwAAAAYZ3ZhcmeiQkUAAAGYAAAA"
        "MmhlYWQuMbNEAAAAnAAAADZoaGVhA4X/ngAAANQAAAAkaG10eABkAAAAAAEYAAAABmxvY2EADAAAAAABVAAAAAZtYXhwAAQABgAA"
        "APgAAAAgAAEAAAABAAD0+n00Xw889QADA+gAAAAA51u31AAAAADnW7fUAAAAAABkArwAAAADAAIAAAAAAAAAAQAAAyD/OAAAAGQA"
        "AAAAAGQAAQAAAAAAAAAAAAAAAAAAAAEAAQAAAAIABAABAAAAAAACAAAAAAAAAAAAAAAAAAAAAABkAAAAAAAAAAAAAgAAAAMAAAAU"
        "AAMAAQAAABQABAAgAAAABAAEAAEAAABJ//8AAABJ////uAABAAAAAAAAAAAADAAAAAEAAAAAAGQCvAADAAAxETMRZAK8/UQAAAEA"
        "AAAQAAIAAQAUAAAACHdnaHQAZAAAAGQAAAOEAAAAAAEAAAEAAAABAAAAAAAaAAIAAAAAABoAAAAAAAyAAQAKAAyAAEAAAIFBAyAD"
        "IIBAAyCBhwAAAA==");
    const auto write = [&](size_t at, int number) {
        file[at] = uint8_t(number >> 8);
        file[at + 1] = uint8_t(number);
    };
    write(322, letter);  // the last and the first character, and what leads from there to the number of the glyph, 1
    write(328, letter);
    write(332, 1 - letter);
    return file;
}

TEST(TextTest, VariableFontIsDrawnInItsRegularWeight) {
    FontFace face(std::make_shared<const Bytes>(FontWith('I')), "weights");
    const FontFace::Letter& letter = face.Find(U'I');
    EXPECT_NEAR(letter.advance, 0.4f, 0.01f);
    EXPECT_EQ(face.Draw(letter.glyph, 100, false).width, 40);
}

TEST(TextTest, HebrewRunsRightToLeftWithinLatinText) {
    TestScreen screen;
    Text& text = screen.Add<Text>("text", {0, 0, 500, 100});
    // Returns the characters in the order in which they are drawn, from left to right.
    const auto order = [&](const std::string& written) {
        text.SetText(written);
        const TextLayout& layout = text.layout();
        std::vector<TextCharacter> characters = layout.characters;
        std::ranges::stable_sort(characters, {}, &TextCharacter::x);
        std::string shown;
        for (const TextCharacter& each : characters) AppendUtf8(shown, each.code);
        return shown;
    };
    const std::string hebrew = "/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf";
    for (const bool hasOtherBlanks : {false, true}) {
        const Strong<Font> font = hasOtherBlanks ? Font::Load({latin, hebrew}) : Font::Load({hebrew});
        text.SetFont(font.get());
        EXPECT_EQ(order("ab אבג cd"), "ab גבא cd");
        EXPECT_EQ(order("אב ab"), "ab בא") << "the first word decides the direction";
        EXPECT_EQ(order("א 12:30 ב"), "ב 12:30 א");
        EXPECT_EQ(order("ب ١٢٫٣ ا"), "ا ١٢٫٣ ب") << "Arabic digits have the order of Latin ones";
        EXPECT_EQ(order("(אב גד)"), ")דג בא(");
        EXPECT_EQ(order("אב (גד!) ab"), "ab )!דג( בא");
        EXPECT_EQ(order("\u2068[אב]\u2069: cd"), "\u2068]בא[\u2069: cd") << "a speaker's name before what they say";
        EXPECT_EQ(order("\u202Eab: cd"), "\u202Eab: cd") << "nobody's name turns around what others read";
        EXPECT_EQ(order("ab אב  "), "ab בא  ") << "blanks at the end of a left-to-right line";
        text.SetText("ab\nאב cd");
        EXPECT_LT(text.layout().characters[6].x, text.layout().characters[3].x)
            << "each paragraph has its own direction";
    }
}

TEST(TextTest, BlanksAtALineBreakDoNotShiftHebrewText) {
    TestScreen screen;
    Text& text = screen.Add<Text>("text", {0, 0, 100, 100});
    text.SetFontSize(20);
    for (const std::string blanks : {" ", "  ", "\u00A0", " \u00A0"}) {
        text.SetText("אבגדה" + blanks + "אבגדה" + blanks + "אבגדה");
        const TextLayout& layout = text.layout();
        ASSERT_GT(layout.lines.size(), 1u);
        float left = 100;
        for (const TextCharacter& each : layout.characters)
            if (each.line == 0 && !IsWhiteSpace(each.code)) left = std::min(left, layout.Left(each));
        EXPECT_NEAR(left, 0, 0.01f) << '"' << blanks << '"';
    }
}

TEST(TextTest, SystemFontsFillGapsInFontsOfTheContent) {
    TestScreen screen;
    AssetFile file{.name = "Chinese", .kind = "font", .bytes = ReadFile(chinese)};
    const Strong<Asset> font = AssetKinds::Find("font")->make(file);
    EXPECT_TRUE(dynamic_cast<Font&>(*font).Has(U'ب'));
}

// Runs in a process of its own, since the system's fonts are looked up only once.
TEST(TextTest, InstalledFontsDrawWhatNoOtherFontContains) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    const auto findsLetter = [] {
        const ScratchFolder folder;
        const Bytes thai = FontWith(u'ก');
        WriteAtomically(folder / "Thai.ttf", ByteView(thai));
        WriteAtomically(folder / "fonts.conf",
                        fmt::format("<fontconfig><dir>{0}</dir><cachedir>{0}/cache</cachedir></fontconfig>",
                                    folder.path().string()));
        setenv("FONTCONFIG_FILE", (folder / "fonts.conf").c_str(), 1);
        const Strong<Font> font = Font::Load({latin});
        return font->Has(U'ก') && !font->Has(U'ข');
    };
    EXPECT_EXIT(std::_Exit(findsLetter() ? 7 : 1), testing::ExitedWithCode(7), "");
}

TEST(TextTest, JoinerFromAnotherFontStillJoinsLetters) {
    const std::string arabic = "/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf";
    const Strong<Font> font = Font::From(
        {std::make_shared<const Bytes>(FontWith(u'\u200D')), std::make_shared<const Bytes>(ReadFile(arabic))},
        "Arabic");
    ShapedLetter alone, joined[2];
    Font::Extra extra;
    font->Shape(U"ه", &alone, extra, true);
    font->Shape(U"ه\u200D", joined, extra, true);
    EXPECT_NE(joined[0].glyph, alone.glyph);
}

TEST(TextTest, LinesBreakBetweenWordsOrChineseCharacters) {
    TestScreen screen;
    Text& text = screen.Add<Text>("text", {0, 0, 100, 100});
    text.SetFontSize(20);
    auto lines = [&](const std::string& written) {
        text.SetText(written);
        const TextLayout& layout = text.layout();
        std::vector<std::string> result;
        for (const TextLine& line : layout.lines) {
            result.emplace_back();
            for (uint32_t i = line.first; i < line.end; ++i)
                if (layout.characters[i].kind != TextCharacter::LineEnd)
                    AppendUtf8(result.back(), layout.characters[i].code);
        }
        return result;
    };
    using testing::ElementsAre;
    EXPECT_THAT(lines("one two three"), ElementsAre("one two ", "three"));
    EXPECT_THAT(lines("one\ntwo\n"), ElementsAre("one", "two", ""));
    EXPECT_THAT(lines("一二三四五六七"), ElementsAre("一二三四五", "六七")) << "Chinese breaks at any character";
    EXPECT_THAT(lines("一 二三四五六七"), ElementsAre("一 二三四", "五六七")) << "also if it contains a space";
    EXPECT_THAT(lines("一二三四五\u00A0六七"), ElementsAre("一二三四五\u00A0", "六七"))
        << "no line begins with a space";
    EXPECT_THAT(lines("一二三四五 \u00A0\u00A0六七"), ElementsAre("一二三四五 \u00A0\u00A0", "六七"));
    EXPECT_EQ(text.layout().width(), 100) << "spaces at the end of a line are invisible";
    EXPECT_THAT(lines("aaaaa \u00A0bbbbb"), ElementsAre("aaaaa \u00A0", "bbbbb"));
    EXPECT_THAT(lines("aa\u00A0bbbb\u00A0cccc"), ElementsAre("aa\u00A0bbbb\u00A0", "cccc"))
        << "Latin words don't break inside";
    EXPECT_THAT(lines("i\u00A0一二三四五六"), ElementsAre("i\u00A0一二三四", "五六"))
        << "a line doesn't break at U+00A0";
    EXPECT_THAT(lines("zur E-Mail-Adresse"), ElementsAre("zur E-Mail-", "Adresse"));
    EXPECT_THAT(lines("allen „Vor-“"), ElementsAre("allen ", "„Vor-“")) << "quotes don't begin a line";
    EXPECT_THAT(lines("Noch immer 2-3"), ElementsAre("Noch ", "immer 2-3")) << "numbers don't break inside";
    EXPECT_THAT(lines("กกกกกกก\u200Bขขขขขขข"), ElementsAre("กกกกกกก\u200B", "ขขขขขขข"));
    EXPECT_EQ(text.layout().characters[7].width, 0) << "a zero-width space";
    EXPECT_THAT(lines(""), ElementsAre(""));
    text.SetText("one two three");
    const float two = text.preferredHeight();
    text.SetHorizontalOverflow(HorizontalWrapMode::Overflow);
    EXPECT_NEAR(text.preferredHeight() * 2, two, 0.1f);
    EXPECT_GT(text.preferredWidth(), 100);
}

TEST(TextTest, RichTextTagsAreRead) {
    struct Case {
        const char *written, *shown;
    };
    TextLayout layout;
    auto read = [&](const std::string& text) {
        layout.Clear();
        ReadRichText(text, {.size = 10}, layout);
        std::string shown;
        for (const TextCharacter& each : layout.characters)
            AppendUtf8(shown, each.kind == TextCharacter::Box ? '#' : each.code);
        return shown;
    };
    for (const Case& each : {Case{"<color=red>a</color>b", "ab"},
                             {"<b>a<i>b</i></b>", "ab"},
                             {"<color=nocolor>a</color>", "a"},
                             {"<b>never closed", "<b>never closed"},
                             {"closed</b> only", "closed</b> only"},
                             {"1 < 2 > 0", "1 < 2 > 0"},
                             {"<size=abc>a</size>", "<size=abc>a</size>"},
                             {"<u>a</u>", "<u>a</u>"},
                             {"a<quad size=26 ani=x />b", "a#b"},
                             {"<color=#ff000080>a</color>", "a"},
                             {"<<b>a</b>", "<a"},
                             {"<size=5000>a</size>", "<size=5000>a</size>"}})
        EXPECT_EQ(read(each.written), each.shown) << each.written;
    read("x<color=#ff0000><size=20>y</color>z</size>w");
    auto style = [&](size_t i) { return layout.styles[layout.characters[i].style]; };
    EXPECT_EQ(style(1).color, (Color32{255, 0, 0, 255}));
    EXPECT_FALSE(style(2).color) << "tags may overlap";
    EXPECT_EQ(style(2).size, 20);
    EXPECT_EQ(style(3).size, 10);
}

TEST(TextTest, EachDrawnCharacterHasFourVertices) {
    TestScreen screen;
    Text& text = screen.Add<Text>("text", {0, 0, 300, 100});
    text.SetText("a b\u00A0<b>c</b>\n<quad size=30 ani=1 />d");
    VertexHelper mesh;
    TextLayout layout;
    EXPECT_EQ(text.Generate(text.text(), {300, 100}, mesh, layout), 8) << "all characters are visible";
    EXPECT_EQ(mesh.vertexCount(), 6 * 4) << "a, b, U+00A0, c, the quad, d";
    // The quad tag leaves a square free; its corners run clockwise from the upper left.
    const Vec3 upperLeft = mesh.Vertex(16).position, lowerRight = mesh.Vertex(18).position;
    EXPECT_NEAR(lowerRight.x - upperLeft.x, 30, 0.01f);
    EXPECT_NEAR(upperLeft.y - lowerRight.y, 30, 0.01f);
    EXPECT_EQ(text.Generate("one\ntwo\nthree", {300, 45}, mesh, layout), 8) << "only two lines fit";
}

TEST(TextTest, TextIsMeasuredOnlyWhenItChanges) {
    TestScreen screen;
    Text& text = screen.Add<Text>("text", {20, 20, 200, 100});
    text.SetText("Ready");
    text.SetFontSize(40);
    text.SetAlignment(TextAnchor::MiddleCenter);
    screen.Frame();
    const int64_t shapings = Font::shapings, built = Interface::meshesBuilt();
    screen.Frame();
    text.SetText("Ready");
    text.rectTransform().SetSizeDelta({300, 100});  // The lines move, but aren't measured anew.
    text.SetColor(Color::yellow);
    screen.Frame();
    EXPECT_EQ(Font::shapings, shapings);
    EXPECT_EQ(Interface::meshesBuilt(), built + 1);
    int bright = 0;
    for (int x = 20; x < 320; ++x)
        for (int y = 20; y < 120; ++y) {
            const Color color = screen.picture.At(x, y);
            bright += color.r > 0.9f && color.g > 0.8f && color.b < 0.2f;
        }
    EXPECT_GT(bright, 600) << "yellow letters are visible";
    EXPECT_LT(bright, 4000);
}

TEST(TextTest, BoldLettersKeepTheGapUnderTheirDot) {
    FontFace font(std::make_shared<Bytes>(ReadFile(latin)), latin);
    const uint32_t letter = font.Find('i').glyph;
    const auto darkest = [](const GlyphBitmap& picture, int row) {
        const auto first = picture.pixels.begin() + row * picture.width;
        return *std::max_element(first, first + picture.width);
    };
    for (int size = 12; size < 30; ++size) {
        const GlyphBitmap plain = font.Draw(letter, size, false), bold = font.Draw(letter, size, true);
        ASSERT_EQ(bold.height, plain.height) << size;
        EXPECT_GE(bold.width, plain.width) << size;
        for (int row = 0; row < plain.height; ++row)
            EXPECT_EQ(darkest(bold, row) < 16, darkest(plain, row) < 16) << "row " << row << " of size " << size;
    }
}

TEST(TextTest, HugeLettersAreScaledAndNotRebuiltEndlessly) {
    TestScreen screen;
    Text& text = screen.Add<Text>("text", {0, 0, 800, 600});
    text.SetVerticalOverflow(VerticalWrapMode::Overflow);
    auto width = [&](int size) {
        VertexHelper mesh;
        TextLayout layout;
        text.Generate(fmt::format("<size={}>—</size>", size), {5000, 5000}, mesh, layout);
        return mesh.Vertex(1).position.x - mesh.Vertex(0).position.x;
    };
    const float usual = width(80);
    EXPECT_NEAR(width(1000) / usual, 1000 / 80.0f, 0.3f);
    // A text with hundreds of huge letters of different sizes isn't rebuilt for ever, either.
    std::string many;
    for (int i = 0; i < 300; ++i) {
        many += fmt::format("<size={}>", 200 + i);
        AppendUtf8(many, char32_t(0x4E00 + i));
        many += "</size>";
    }
    text.SetText(many);
    for (int i = 0; i < 3; ++i) screen.world.Frame(0.02f);
    const int64_t built = Interface::meshesBuilt();
    screen.world.Frame(0.02f);
    EXPECT_EQ(Interface::meshesBuilt(), built);
}

TEST(TextTest, GrowingGlyphTextureKeepsItsLetters) {
    TestScreen screen;
    Text &old = screen.Add<Text>("old", {0, 550, 800, 50}), &others = screen.Add<Text>("new", {0, 0, 800, 540});
    const Strong<Font> font = Font::Load({chinese});
    for (Text* each : {&old, &others}) {
        each->SetFont(font.get());
        each->SetFontSize(40);
    }
    old.SetText("龍門");
    screen.Frame();
    const Image before = screen.picture;
    ShapedLetter letter;
    Font::Extra extra;
    font->Shape(U"龍", &letter, extra);
    const auto place = [&] {
        return font->Picture(letter, 40, Font::Plain).uv.position() * float(font->texture(Font::Plain).width());
    };
    const Vec2 placeBefore = place();
    const int widthBefore = font->texture(Font::Plain).width();
    std::string letters;
    for (int i = 0; i < 1000; ++i) AppendUtf8(letters, char32_t(0x4E00 + i));
    others.SetText(letters);
    screen.Frame();
    EXPECT_GT(font->texture(Font::Plain).width(), widthBefore);
    EXPECT_EQ(place(), placeBefore) << "the letter was drawn again";
    int different = 0;
    for (int y = 550; y < 600; ++y)
        for (int x = 0; x < 800; ++x) different += screen.picture.At(x, y) != before.At(x, y);
    EXPECT_EQ(different, 0);
}

// When the glyph texture is full, it is emptied, and all texts are drawn anew.
TEST(TextTest, FullGlyphTextureDoesNotRebuildTextsEndlessly) {
    TestScreen screen;
    Text &many = screen.Add<Text>("many", {0, 0, 800, 600}),
         &neighbour = screen.Add<Text>("neighbour", {0, 0, 800, 600});
    const Strong<Font> font = Font::Load({chinese});
    for (Text* each : {&many, &neighbour}) {
        each->SetFont(font.get());
        each->SetFontSize(96);
        each->SetVerticalOverflow(VerticalWrapMode::Overflow);
    }
    struct Count : FontUser {
        int emptied = 0;
        Count() { StartUsingFonts(); }
        void FontTextureRebuilt(Font&) override { ++emptied; }
    } count;
    neighbour.SetText("龍");
    screen.world.Frame(0.02f);
    neighbour.SetText("");
    std::string letters;
    for (int i = 0; i < 3000; ++i) AppendUtf8(letters, char32_t(0x4E00 + i));
    many.SetText(letters);
    for (const char* shown : {"龍", "龍龍", "龍"}) {
        neighbour.SetText(shown);
        screen.world.Frame(0.02f);
        EXPECT_LE(count.emptied, 3) << "the texture was emptied only when it grew";
    }
    many.SetText("");
    screen.world.Frames(600, 0.02f);
    neighbour.SetText("龍龍");
    screen.world.Frame(0.02f);
    screen.Frame();
    EXPECT_LE(count.emptied, 4);
    int bright = 0;
    for (int x = 0; x < 100; ++x)
        for (int y = 470; y < 600; ++y) bright += screen.picture.At(x, y).r > 0.8f;
    EXPECT_GT(bright, 500) << "there is room for the letters again";
}

// Counts how often it is told about its font, and may change other texts then.
struct FontListener : Text {
    int told = 0;
    std::function<void()> answer;
    void FontTextureRebuilt(Font&) override {
        ++told;
        if (answer) answer();
    }
    BOOST_DESCRIBE_CLASS(FontListener, (Text), (), (), ())
};

TEST(TextTest, TextsComeAndGoWhileTheyAreToldAboutTheirFont) {
    TestScreen screen;
    Register<FontListener>("FontListener");
    const auto add = [&] { return &screen.Add<FontListener>("text", {0, 0, 100, 100}); };
    FontListener *first = add(), *hidden = add(), *last = add(), *added = nullptr;
    const Ref<SceneObject> destroyed = &add()->sceneObject();
    first->answer = [&] {
        hidden->SetEnabled(false);
        DestroyImmediate(*destroyed);
        added = add();
        first->answer = nullptr;
        throw InvalidOperation("a text has a problem");
    };
    FontUser::TellAll(Font::standard());
    EXPECT_EQ(screen.world.TakeComplaints().size(), 1u);
    ASSERT_TRUE(added);
    EXPECT_EQ(std::tuple(first->told, hidden->told, last->told, added->told), std::tuple(1, 0, 1, 0));
    hidden->SetEnabled(true);
    FontUser::TellAll(Font::standard());
    EXPECT_EQ(std::tuple(first->told, hidden->told, last->told, added->told), std::tuple(2, 1, 2, 1));
}

TEST(TextTest, LinesThatDoNotFitDoNotMoveTheOthers) {
    TestScreen screen;
    Text& text = screen.Add<Text>("text", {0, 0, 300, 25});
    text.SetAlignment(TextAnchor::MiddleCenter);
    TextMeshGraphic& mesh = screen.Add<TextMeshGraphic>("mesh", {0, 0, 300, 25});
    mesh.SetFontSize(14);
    mesh.SetAlignment(TextAnchor::MiddleCenter);
    mesh.SetOverflowMode(TextOverflow::Truncate);
    const auto tops = [&](const std::string& written) {
        VertexHelper vertices;
        TextLayout layout;
        text.Generate(written, {300, 25}, vertices, layout);
        mesh.SetText(written);
        mesh.ForceMeshUpdate();
        return std::pair(vertices.Vertex(0).position.y, mesh.textInfo().characterInfo[0].topLeft.position.y);
    };
    const auto [plain, rich] = tops("one");
    for (const char* more : {"one\ntwo", "one\n"}) {
        const auto [plainOfTwo, richOfTwo] = tops(more);
        EXPECT_NEAR(plainOfTwo, plain, 0.5f) << more;
        EXPECT_NEAR(richOfTwo, rich, 0.5f) << more;
    }
}

TEST(TextTest, AllLinesFitTheirPreferredHeight) {
    TestScreen screen;
    Text& text = screen.Add<Text>("text", {0, 0, 300, 100});
    text.SetText("one\ntwo\nthree\nfour");
    for (float scale : {1.0f, 1.5f, 0.7f})
        for (int size = 10; size < 30; ++size) {
            screen.canvas->SetScaleFactor(scale);
            text.SetFontSize(size);
            VertexHelper mesh;
            TextLayout layout;
            EXPECT_EQ(text.Generate(text.text(), {300, text.preferredHeight()}, mesh, layout), 18)
                << "size " << size << ", " << scale << " pixels a unit";
        }
}

TEST(TextTest, TextStaysSharpWhenItsCanvasIsScaled) {
    TestScreen screen;
    Text& text = screen.Add<Text>("text", {10, 10, 200, 40});
    text.SetText("sharp");
    const auto picture = [&] {
        screen.Frame();
        return screen.picture.pixels;
    };
    const auto small = picture();
    screen.canvas->SetScaleFactor(2);
    const auto grown = picture();
    EXPECT_FALSE(grown == small);
    text.SetAllDirty();
    EXPECT_TRUE(grown == picture());
}

TEST(TextTest, BestFitShrinksTextAndOutlineAddsCopies) {
    TestScreen screen;
    Text& text = screen.Add<Text>("text", {0, 0, 120, 30});
    text.SetText("Fits in one line");
    text.SetBestFit(true, 5, 60);
    const TextLayout& layout = text.layout();
    EXPECT_LE(layout.height(), 30);
    EXPECT_GT(layout.height(), 20);
    EXPECT_EQ(layout.lines.size(), 1u);

    VertexHelper mesh;
    TextLayout other;
    text.Generate("ab", {100, 100}, mesh, other);
    Outline& outline = text.sceneObject().AddComponent<Outline>();
    outline.SetEffectColor({1, 0, 0, 1});
    const Vec3 corner = mesh.Vertex(0).position;
    outline.ModifyMesh(mesh);
    EXPECT_EQ(mesh.vertexCount(), 5 * 8);
    EXPECT_EQ(mesh.Vertex(0).position, corner + Vec3(1, -1, 0));
    EXPECT_EQ(mesh.Vertex(0).color, (Color32{255, 0, 0, 255}));
    EXPECT_EQ(mesh.Vertex(32).position, corner) << "the text itself comes last";
}

}  // namespace
}  // namespace engine
