// Chat lines: 200 texts, half of them Chinese, each with a link and a line break, converted from markup to vertices,
// link areas and underlines. The baseline is a plain loop that shapes the same visible characters with the shaping
// library, breaks them at the same width and writes four vertices for each.
#include <benchmark/benchmark.h>
#include <hb-ot.h>

#include "client/gui/GUITypes.h"
#include "client/ui/UITypes.h"
#include "client/ui/text/LinkImageText.h"
#include "engine/core/World.h"
#include "engine/device/Device.h"
#include "engine/render/RenderTypes.h"
#include "engine/text/Text.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Interface.h"
#include "engine/ui/InterfaceTypes.h"
#include "engine/ui/UIImage.h"

namespace client {
namespace {

// Times how chat markup becomes vertices, in four cases that share one set of helpers. Lines makes
// two sets of texts, Chat puts a text component for each line into a scene, and Say hands the
// components one set and fills their meshes at once. The plain loop needs no scene: it shapes the
// visible characters of the same lines. The other cases reuse Chat for frames without changes and
// for malformed markup. Loops that set texts alternate by the lowest bit of a round counter, so a
// component never gets the same text twice in a row.
constexpr int count = 200, fontSize = 18;
constexpr float width = 260;
constexpr const char *latin = "/usr/share/fonts/truetype/open-sans/OpenSans-Regular.ttf",
                     *chinese = "/usr/share/fonts/truetype/droid/DroidSansFallbackFull.ttf";

// Both methods join the same three parts, so the baseline shapes just the characters that are left
// of the markup. Keep them in step, or the two times can't be compared.
struct Line {
    bool isChinese;
    std::string before, link, after;
    std::string visible() const { return before + link + after; }
    std::string markup() const { return before + "<a;" + link + ";#ff8800;item,42;/>" + after; }
};

// Returns two sets of lines, so that the texts change in each round.
std::array<std::vector<Line>, 2> Lines() {
    std::array<std::vector<Line>, 2> lines;
    // The language depends on the index alone, not on the set. Chat picks its fonts from set 0,
    // and they still fit when Say shows set 1.
    for (int i = 0; i < count; ++i)
        for (int set = 0; set < 2; ++set)
            lines[size_t(set)].push_back(i % 2 ? Line{true,
                                                      set ? "谁有多余的月光石？我用" : "今晚去草地打苔石巨人吗？我带",
                                                      "月刃", "来换，\n在村口的井边等。"}
                                               : Line{false, set ? "Trading my old " : "Looking for the ", "Moon Blade",
                                                      fmt::format(" at level {},\nmeet me by the well", i)});
    return lines;
}

// Opens OnPopulateMesh to the benchmark, so that a fill can be timed directly instead of waiting
// for a frame.
struct ShownText : LinkImageText {
    VertexHelper mesh;
    void Fill() { OnPopulateMesh(mesh); }
    BOOST_DESCRIBE_CLASS(ShownText, (LinkImageText), (), (), ())
};

// The pointers in texts don't own the components. LinkTextsStill destroys the scene objects behind
// them, after which they must not be used.
struct Chat {
    NullDevice device;
    World world;
    std::array<std::vector<Line>, 2> lines = Lines();
    std::vector<ShownText*> texts;
    // Indexed with Line::isChinese, so the Latin font has to come first. The array faces in the
    // plain loop keeps the same order.
    Strong<Font> fonts[2] = {Font::Load({latin}), Font::Load({chinese})};

    Chat() {
        InstallInterface(world);
        RegisterRenderTypes();
        RegisterInterfaceTypes();
        RegisterGUITypes();
        RegisterUITypes();
        Register<ShownText>("Bench.ShownText");
        Canvas& canvas = SceneObject::Create("Canvas").AddComponent<Canvas>();
        for (const Line& line : lines[0]) {
            ShownText& text = SceneObject::Create("Line", &canvas.transform()).AddComponent<ShownText>();
            text.rectTransform().SetSizeDelta({width, 80});
            text.SetFont(fonts[line.isChinese].get());
            text.SetFontSize(fontSize);
            texts.push_back(&text);
        }
    }
    void Say(int round) {
        const std::vector<Line>& said = lines[size_t(round) & 1];
        for (size_t i = 0; i < texts.size(); ++i) {
            texts[i]->SetText(said[i].markup());
            texts[i]->Fill();
        }
    }
};

void LinkTextsNew(benchmark::State& state) {
    Chat chat;
    // The first fill isn't timed. It shows set 0, so round 1 starts the loop with other texts.
    chat.Say(0);
    int round = 0;
    for (auto _ : state) chat.Say(++round);
    // Without an area for the link, the time would stand for less work than it claims to.
    if (chat.texts[0]->links()[0].boxes.empty()) state.SkipWithError("a link without a box");
}

void LinkTextsPlainLoop(benchmark::State& state) {
    struct Face {
        hb_font_t* font;
        float unit;
        std::unordered_map<uint32_t, Rect> places;
        explicit Face(const char* file) {
            hb_blob_t* blob = hb_blob_create_from_file(file);
            hb_face_t* face = hb_face_create(blob, 0);
            font = hb_font_create(face);
            // Shaping gives advances in the font's own units. With 2048 units per em, an advance
            // of 1024 becomes 1024 * 18 / 2048 = 9.
            unit = float(fontSize) / float(hb_face_get_upem(face));
            // The font keeps a reference to the face, and the face one to the blob, so the local
            // references can go.
            hb_face_destroy(face);
            hb_blob_destroy(blob);
        }
        ~Face() { hb_font_destroy(font); }
        Face(const Face&) = delete;
    };
    Face faces[] = {Face(latin), Face(chinese)};
    const std::array<std::vector<Line>, 2> lines = Lines();
    std::array<std::vector<std::string>, 2> visible;
    for (size_t set = 0; set < 2; ++set)
        for (const Line& line : lines[set]) visible[set].push_back(line.visible());
    hb_buffer_t* buffer = hb_buffer_create();
    // Room for 100 glyphs with four corners each. The longest line has about 60 characters; longer
    // texts in Lines need more room here.
    std::vector<Vec3> positions(400);
    std::vector<Vec2> uvs(400);
    std::vector<std::array<uint8_t, 4>> colors(400);
    int round = 0;
    for (auto _ : state) {
        const size_t set = size_t(++round) & 1;
        for (size_t i = 0; i < count; ++i) {
            Face& face = faces[lines[set][i].isChinese];
            const std::string& text = visible[set][i];
            size_t corner = 0;
            float y = 0;
            for (size_t start = 0; start < text.size();) {
                // After the last break, find returns npos, which min turns into the end of the
                // text. Then start becomes size + 1 and ends the loop.
                const size_t end = std::min(text.find('\n', start), text.size());
                hb_buffer_clear_contents(buffer);
                hb_buffer_add_utf8(buffer, text.data(), int(text.size()), unsigned(start), int(end - start));
                // Clearing the buffer also reset script, direction and language, so they are
                // guessed again for each piece.
                hb_buffer_guess_segment_properties(buffer);
                hb_shape(face.font, buffer, nullptr, 0);
                unsigned glyphs = 0;
                const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &glyphs);
                const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &glyphs);
                float x = 0;
                for (unsigned g = 0; g < glyphs; ++g) {
                    const float advance = float(places[g].x_advance) * face.unit;
                    // Breaks before any glyph that would cross the width, even inside a word. Of
                    // glyphs 18 wide, 14 fit (252), and the 15th would reach 270, so it starts the
                    // next row.
                    if (x + advance > width) {
                        x = 0;
                        y -= fontSize;
                    }
                    // After shaping, codepoint is a glyph index of this font and no longer a
                    // character, hence a map for each face.
                    const Rect& place = face.places.try_emplace(infos[g].codepoint, Rect{0, 0, 9, 12}).first->second;
                    for (const Vec2 side : {Vec2{0, 1}, Vec2{1, 1}, Vec2{1, 0}, Vec2{0, 0}}) {
                        positions[corner] = {x + place.x + place.width * side.x, y + place.y + place.height * side.y,
                                             0};
                        uvs[corner] = place.min() + place.size() * side;
                        colors[corner++] = {255, 255, 255, 255};
                    }
                    x += advance;
                }
                y -= fontSize;
                start = end + 1;
            }
            benchmark::DoNotOptimize(positions.data());
            benchmark::ClobberMemory();
        }
    }
    hb_buffer_destroy(buffer);
}

// Measures a frame while nothing changes, with and without the texts.
void LinkTextsStill(benchmark::State& state) {
    Chat chat;
    chat.Say(0);
    if (state.range(0) == 0)
        for (ShownText* text : chat.texts) DestroyImmediate(text->sceneObject());
    // These frames take the work that follows a change, so that the loop sees texts at rest.
    for (int i = 0; i < 4; ++i) chat.world.Frame(0.02f);
    for (auto _ : state) Interface::Update();
}

// Texts of 1 kB and 10 kB full of unclosed links: the time must not grow faster than the length.
void LinkTextsHostile(benchmark::State& state) {
    Chat chat;
    std::string texts[2];
    // Each piece has 24 bytes, so a limit of 1000 gives 42 pieces, or 1008 bytes. The two texts
    // differ in one letter for each piece.
    for (int set = 0; set < 2; ++set)
        while (int(texts[set].size()) < state.range(0))
            texts[set] += set ? "<a;x;red;1 <quad size=1 " : "<a;y;red;1 <quad size=1 ";
    int round = 0;
    for (auto _ : state) {
        chat.texts[0]->SetText(texts[++round & 1]);
        chat.texts[0]->Fill();
    }
}

BENCHMARK(LinkTextsPlainLoop);
BENCHMARK(LinkTextsNew);
BENCHMARK(LinkTextsStill)->Arg(0)->Arg(count);
BENCHMARK(LinkTextsHostile)->Arg(1000)->Arg(10000);

}  // namespace
}  // namespace client
