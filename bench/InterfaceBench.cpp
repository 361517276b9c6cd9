// A busy UI screen: 600 graphics, 150 of them texts, of which 40 change in every frame. The baseline is a plain loop
// that only writes the vertices of those 40 texts, without layout, canvas or sorting.
#include <benchmark/benchmark.h>

#include "engine/core/World.h"
#include "engine/device/Device.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Interface.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/text/Text.h"

namespace engine {
namespace {

constexpr int images = 450, texts = 150, changing = 40;

struct BusyScreen {
    NullDevice device;
    World world;
    std::vector<Text*> labels;
    // The two texts of each label, between which Change switches by the parity of the frame.
    std::vector<std::array<std::string, 2>> values;

    BusyScreen() {
        InstallInterface(world);
        Canvas& canvas = SceneObject::Create("Canvas").AddComponent<Canvas>();
        for (int i = 0; i < images; ++i)
            Place(SceneObject::Create("Box", &canvas.transform()).AddComponent<UIImage>(), i, {36, 36});
        for (int i = 0; i < texts; ++i) {
            Text& label = SceneObject::Create("Label", &canvas.transform()).AddComponent<Text>();
            Place(label, i * 3, {36, 20});
            label.SetHorizontalOverflow(HorizontalWrapMode::Overflow);
            labels.push_back(&label);
            // Label 2 gets "HP 3,074 / 9,014" and "HP 3,182 / 9,014". Both have 16 characters, 13
            // of them visible.
            auto health = [&](int now) {
                return fmt::format("HP {},{:03} / 9,{:03}", i % 9 + 1, now % 1000, i * 7 % 1000);
            };
            values.push_back({health(i * 37), health(i * 91)});
            label.SetText(values.back()[0]);
        }
        // Shows both texts twice before the measurement, so that the work for new objects and new
        // glyphs falls outside it.
        for (int i = 0; i < 4; ++i) {
            Change(i);
            Interface::Update();
        }
    }
    void Change(int frame) {
        for (size_t i = 0; i < changing; ++i) labels[i]->SetText(values[i][size_t(frame) & 1]);
    }
    // Puts 30 graphics in a row, 40 units apart: index 95 is column 5 of row 3 and lands at -400,
    // -180. Labels use every third index and so share their places with images.
    static void Place(Graphic& graphic, int i, const Vec2& size) {
        graphic.rectTransform().SetSizeDelta(size);
        graphic.rectTransform().SetAnchoredPosition({float(i % 30) * 40 - 600, float(i / 30) * 40 - 300});
    }
};

void BusyScreenFrame(benchmark::State& state) {
    BusyScreen screen;
    int frame = 0;
    for (auto _ : state) {
        screen.Change(++frame);
        Interface::Update();
    }
}

// Nothing changes between the updates, so this is the cost of a screen at rest.
void StillScreenFrame(benchmark::State& state) {
    BusyScreen screen;
    for (auto _ : state) Interface::Update();
}

// The baseline: looks up each glyph in a table, applies kerning and rounds to whole pixels.
void BusyScreenPlainLoop(benchmark::State& state) {
    BusyScreen screen;
    struct Letter {
        float advance;
        Rect place, uv;
    };
    std::unordered_map<char32_t, Letter> letters;
    std::unordered_map<uint64_t, float> kerning;
    Font& font = Font::standard();
    Font::Extra extra;
    // Fills the tables for printable ASCII before the measurement. The labels contain nothing
    // else, so the unchecked `find` in the loop has an entry for each character.
    for (char32_t c = ' '; c < 127; ++c) {
        ShapedLetter shaped;
        font.Shape({&c, 1}, &shaped, extra);
        const GlyphPicture& picture = font.Picture(shaped, 14, Font::Plain);
        letters[c] = {shaped.advance * 14, picture.place, picture.uv};
        for (char32_t next = ' '; next < 127; ++next) {
            const char32_t pair[] = {c, next};
            ShapedLetter both[2];
            font.Shape({pair, 2}, both, extra);
            // Kerning is how much the first letter's advance changes before the second, in pixels
            // at size 14: 0.55 instead of 0.6 gives -0.7. Only pairs with a difference are stored.
            if (both[0].advance != shaped.advance)
                kerning[uint64_t(c) << 32 | next] = (both[0].advance - shaped.advance) * 14;
        }
    }
    // Room for 25 visible letters per text with 4 corners each. The texts need 13.
    std::vector<Vec3> positions(changing * 100);
    std::vector<Vec2> uvs(changing * 100);
    std::vector<Color> colors(changing * 100);
    std::vector<Vec2> places;
    for (size_t i = 0; i < changing; ++i) places.push_back(screen.labels[i]->transform().position().xy());
    int frame = 0;
    for (auto _ : state) {
        size_t at = 0;
        ++frame;
        for (size_t i = 0; i < changing; ++i) {
            const std::string& text = screen.values[i][size_t(frame) & 1];
            float x = places[i].x;
            // No stored pair begins with 0, so the first letter isn't moved.
            char32_t before = 0;
            // The loop has no step of its own, because NextCodePoint moves `byte` on.
            for (size_t byte = 0; byte < text.size();) {
                const char32_t c = NextCodePoint(text, byte);
                const Letter& letter = letters.find(c)->second;
                if (auto closer = kerning.find(uint64_t(before) << 32 | c); closer != kerning.end())
                    x += closer->second;
                before = c;
                if (c != ' ')
                    for (const Vec2 corner : {Vec2{0, 1}, Vec2{1, 1}, Vec2{1, 0}, Vec2{0, 0}}) {
                        // Only the drawn place is rounded, while `x` keeps its fraction, so errors
                        // don't add up: from 10.4 with an advance of 7.3, two letters land on 10
                        // and 18.
                        positions[at] = {std::round(x) + letter.place.x + letter.place.width * corner.x,
                                         places[i].y + letter.place.y + letter.place.height * corner.y, 0};
                        uvs[at] = letter.uv.min() + letter.uv.size() * corner;
                        colors[at++] = Color::white;
                    }
                x += letter.advance;
            }
        }
        benchmark::DoNotOptimize(positions.data());
        benchmark::ClobberMemory();
    }
}

BENCHMARK(BusyScreenPlainLoop);
BENCHMARK(BusyScreenFrame);
BENCHMARK(StillScreenFrame);

}  // namespace
}  // namespace engine
