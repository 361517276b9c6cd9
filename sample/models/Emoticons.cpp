// Draws the small animated faces of the chat from signed distances: seven kinds with six frames each.
#include <cmath>

#include "engine/render/Image.h"
#include "sample/models/Models.h"

using namespace engine;

namespace sample {
namespace {

constexpr int size = 64, frames = 6;

// Signed distances, negative inside the shape. 1 is half the width of the picture.
float Disc(Vec2 at, Vec2 center, float radius) {
    return (at - center).length() - radius;
}
float Line(Vec2 at, Vec2 from, Vec2 to, float thickness) {
    const Vec2 way = to - from, there = at - from;
    const float share = std::clamp((there.x * way.x + there.y * way.y) / (way.x * way.x + way.y * way.y), 0.0f, 1.0f);
    return (there - way * share).length() - thickness;
}
// A mouth: the lower half of a ring for a smile, the upper half for a frown.
float Arc(Vec2 at, Vec2 center, float radius, float thickness, bool smiles) {
    const float ring = std::fabs((at - center).length() - radius) - thickness;
    const float cut = smiles ? at.y - center.y + radius * 0.3f : center.y - at.y + radius * 0.3f;
    return std::max(ring, cut);
}
float Heart(Vec2 at, float scale) {
    const Vec2 p{std::fabs(at.x) / scale, at.y / scale + 0.1f};
    const float x = p.x, y = p.y - std::sqrt(p.x) * 0.62f;
    return (std::sqrt(x * x + y * y) - 0.62f) * scale * 0.7f;
}

struct Painting {
    Image image{size, size, Color{1, 1, 1, 0}};

    template <class Shape>
    void Fill(const Color& color, Shape shape) {
        for (int y = 0; y < size; ++y)
            for (int x = 0; x < size; ++x) {
                const Vec2 at{(float(x) + 0.5f) / (size / 2.0f) - 1, (float(y) + 0.5f) / (size / 2.0f) - 1};
                const float cover = std::clamp(0.5f - shape(at) * size / 2, 0.0f, 1.0f) * color.a;
                if (cover <= 0) continue;
                const Color below = image.At(x, y);
                const float all = cover + below.a * (1 - cover);
                const auto mix = [&](float over, float under) {
                    return (over * cover + under * below.a * (1 - cover)) / all;
                };
                image.Set(x, y, {mix(color.r, below.r), mix(color.g, below.g), mix(color.b, below.b), all});
            }
    }
    void Face(const Color& skin, Vec2 center = {}) {
        Fill({0.45f, 0.26f, 0.08f, 1}, [&](Vec2 at) { return Disc(at, center, 0.92f); });
        Fill(skin, [&](Vec2 at) { return Disc(at, center, 0.83f); });
        Fill({1, 1, 1, 0.3f}, [&](Vec2 at) { return Disc(at, center + Vec2{-0.25f, 0.4f}, 0.26f); });
    }
    void Eye(Vec2 at, bool open) {
        const Color dark{0.2f, 0.11f, 0.05f, 1};
        if (open)
            Fill(dark, [&](Vec2 p) { return Disc(p, at, 0.12f); });
        else
            Fill(dark, [&](Vec2 p) { return Line(p, at - Vec2{0.13f, 0}, at + Vec2{0.13f, 0}, 0.05f); });
    }
    template <class Shape>
    void Dark(Shape shape) {
        Fill({0.2f, 0.11f, 0.05f, 1}, shape);
    }
};

const Color yellow{1, 0.82f, 0.25f, 1};

// `phase` runs from 0 to 1 during each loop; `swing` runs from 0 to 1 and back.
using Draw = void (*)(Painting& picture, float phase, float swing);
constexpr Draw kinds[] = {
    [](Painting& p, float phase, float) {  // a face that winks
        p.Face(yellow);
        p.Eye({-0.3f, 0.2f}, true);
        p.Eye({0.3f, 0.2f}, phase < 0.6f);
        p.Dark([](Vec2 at) { return Arc(at, {0, 0}, 0.48f, 0.06f, true); });
    },
    [](Painting& p, float, float swing) {  // a face that laughs
        const Vec2 hop{0, swing * 0.07f};
        p.Face(yellow, hop);
        for (float side : {-1.0f, 1.0f}) {
            p.Dark([&](Vec2 at) {
                return Line(at, hop + Vec2{side * 0.44f, 0.14f}, hop + Vec2{side * 0.3f, 0.3f}, 0.05f);
            });
            p.Dark([&](Vec2 at) {
                return Line(at, hop + Vec2{side * 0.3f, 0.3f}, hop + Vec2{side * 0.16f, 0.14f}, 0.05f);
            });
        }
        const float open = 0.3f + swing * 0.14f;
        p.Fill({0.62f, 0.16f, 0.14f, 1},
               [&](Vec2 at) { return std::max(Disc(at, hop + Vec2{0, -0.08f}, open + 0.1f), at.y - hop.y + 0.08f); });
    },
    [](Painting& p, float phase, float) {  // a face that weeps
        p.Face(yellow);
        for (float side : {-1.0f, 1.0f}) p.Eye({side * 0.3f, 0.22f}, false);
        p.Dark([](Vec2 at) { return Arc(at, {0, -0.62f}, 0.36f, 0.06f, false); });
        p.Fill({0.35f, 0.66f, 1, 1}, [&](Vec2 at) { return Disc(at, {0.36f, 0.05f - phase * 0.7f}, 0.12f); });
    },
    [](Painting& p, float, float swing) {  // a furious face
        p.Face({1, 0.72f - swing * 0.35f, 0.25f - swing * 0.05f, 1});
        for (float side : {-1.0f, 1.0f}) {
            p.Eye({side * 0.3f, 0.1f}, true);
            p.Dark([&](Vec2 at) { return Line(at, {side * 0.5f, 0.48f}, {side * 0.14f, 0.28f}, 0.06f); });
        }
        p.Dark([](Vec2 at) { return Arc(at, {0, -0.7f}, 0.36f, 0.06f, false); });
    },
    [](Painting& p, float, float swing) {  // a face in love
        const float beat = 0.72f + swing * 0.16f;
        p.Fill({0.55f, 0.05f, 0.14f, 1}, [&](Vec2 at) { return Heart(at, beat) - 0.06f; });
        p.Fill({0.95f, 0.22f, 0.34f, 1}, [&](Vec2 at) { return Heart(at, beat); });
        p.Fill({1, 1, 1, 0.45f}, [&](Vec2 at) { return Disc(at, {-0.3f * beat, 0.35f * beat}, 0.13f); });
    },
    [](Painting& p, float, float swing) {  // a surprised face
        p.Face(yellow);
        for (float side : {-1.0f, 1.0f}) p.Eye({side * 0.3f, 0.24f + swing * 0.05f}, true);
        p.Dark([&](Vec2 at) { return Disc(at, {0, -0.34f}, 0.12f + swing * 0.1f); });
    },
    [](Painting& p, float, float swing) {  // a face that calls: shown when somebody has something to say
        const float up = swing * 0.12f;
        p.Fill({0.45f, 0.26f, 0.08f, 1}, [&](Vec2 at) { return Line(at, {0, up - 0.1f}, {0, up + 0.6f}, 0.26f); });
        p.Fill({0.45f, 0.26f, 0.08f, 1}, [&](Vec2 at) { return Disc(at, {0, up - 0.66f}, 0.26f); });
        p.Fill(yellow, [&](Vec2 at) { return Line(at, {0, up - 0.1f}, {0, up + 0.6f}, 0.17f); });
        p.Fill(yellow, [&](Vec2 at) { return Disc(at, {0, up - 0.66f}, 0.17f); });
    }};

// The mark where a finger touched the screen: a ring that grows and fades.
void Ring(Painting& p, float phase, float) {
    p.Fill({1, 0.95f, 0.75f, 1 - phase}, [&](Vec2 at) { return std::fabs(at.length() - 0.3f - phase * 0.6f) - 0.07f; });
}

// Writes all frames of one face and the animation that plays them.
void Write(const fs::path& bundle, int number, Draw draw, bool loop) {
    std::string steps;
    for (int frame = 0; frame < frames; ++frame) {
        const float phase = float(frame) / frames;
        Painting picture;
        draw(picture, phase, 0.5f - 0.5f * std::cos(phase * 2 * std::numbers::pi_v<float>));
        const std::string name = fmt::format("emot_{}_{}", number, frame);
        WriteGenerated(bundle / "emot.atlas" / (name + ".png"), EncodePng(picture.image));
        steps += fmt::format(R"({}{{"deltaTime": {}, "sprite": "{}"}})", frame ? ", " : "", loop ? 0.13 : 0.05, name);
    }
    WriteGenerated(bundle / fmt::format("{}.data.json", number),
                   fmt::format(R"({{"CSGUI.SpriteAnimation": {{"loop": {}, "spriteFrames": [{}]}}}})", loop, steps));
}

}  // namespace

void WriteEmoticons(const fs::path& target) {
    const fs::path bundle = target / "ui/emot.ab";
    int number = 0;
    for (Draw draw : kinds) Write(bundle, ++number, draw, true);
    Write(bundle, ++number, Ring, false);
}

}  // namespace sample
