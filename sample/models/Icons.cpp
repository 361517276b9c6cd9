// Draws the parts of which windows are made: stretchable frames, and the icons of items.
#include "engine/math/Vec.h"
#include "engine/render/Image.h"
#include "sample/models/Models.h"
#include "sample/models/Palette.h"

namespace sample {
namespace {

constexpr Color ink{0.1f, 0.08f, 0.13f, 1}, paper{0.96f, 0.92f, 0.82f, 1}, steel{0.8f, 0.85f, 0.9f, 1},
    gold{0.95f, 0.76f, 0.36f, 1}, wine{0.78f, 0.24f, 0.3f, 1}, violet{0.58f, 0.4f, 0.82f, 1},
    slime{0.42f, 0.78f, 0.56f, 1};

// Returns the signed distance of a point to a shape, negative inside. Pictures reach from -1 to 1.
using Shape = std::function<float(Vec2)>;

Shape Disc(Vec2 middle, float radius) {
    return [=](Vec2 at) { return Distance(at, middle) - radius; };
}
Shape Line(Vec2 a, Vec2 b, float radius) {
    return [=](Vec2 at) {
        const Vec2 way = b - a, from = at - a;
        const float share = Clamp01((from.x * way.x + from.y * way.y) / (way.x * way.x + way.y * way.y));
        return Distance(from, way * share) - radius;
    };
}
Shape Box(Vec2 middle, Vec2 half, float round, float turn = 0) {
    return [=](Vec2 at) {
        const Vec2 from = at - middle;
        const Vec2 own{from.x * std::cos(turn) + from.y * std::sin(turn),
                       from.y * std::cos(turn) - from.x * std::sin(turn)};
        const Vec2 out{std::fabs(own.x) - half.x + round, std::fabs(own.y) - half.y + round};
        return Distance(Vec2{std::max(out.x, 0.0f), std::max(out.y, 0.0f)}, Vec2()) +
               std::min(std::max(out.x, out.y), 0.0f) - round;
    };
}

struct Layer {
    Shape shape;
    Color color;
};

Color Over(const Color& below, const Color& above, float share) {
    const float alpha = above.a * share, whole = alpha + below.a * (1 - alpha);
    if (whole <= 0) return Color::clear;
    auto mix = [&](float a, float b) { return (a * alpha + b * below.a * (1 - alpha)) / whole; };
    return {mix(above.r, below.r), mix(above.g, below.g), mix(above.b, below.b), whole};
}

// Paints the layers, the first one at the bottom. `outline`: width of a dark edge around all of them.
Image Paint(int size, const std::vector<Layer>& layers, float outline = 0) {
    Image image(size, size);
    const float pixel = 2.0f / float(size);
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            const Vec2 at{(float(x) + 0.5f) * pixel - 1, (float(y) + 0.5f) * pixel - 1};
            Color color = Color::clear;
            auto add = [&](const Layer& layer, float wider, const Color& paint) {
                color = Over(color, paint, Clamp01(0.5f - (layer.shape(at) - wider) / pixel));
            };
            for (const Layer& layer : layers)
                if (outline > 0) add(layer, outline, ink);
            for (const Layer& layer : layers) add(layer, 0, layer.color);
            image.Set(x, y, color);
        }
    return image;
}

const std::map<std::string, std::vector<Layer>>& Things() {
    static const std::map<std::string, std::vector<Layer>> things{
        {"potion",
         {{Box({0, 0.36f}, {0.15f, 0.28f}, 0.05f), steel},
          {Disc({0, -0.2f}, 0.52f), steel},
          {Disc({0, -0.24f}, 0.42f), wine},
          {Box({0, 0.68f}, {0.2f, 0.1f}, 0.05f), wood},
          {Disc({-0.18f, -0.06f}, 0.09f), paper}}},
        {"herb",
         {{Line({0.05f, -0.75f}, {0, 0.2f}, 0.07f), needles},
          {Line({0, -0.2f}, {-0.5f, 0.25f}, 0.17f), leaves},
          {Line({0.02f, -0.05f}, {0.5f, 0.4f}, 0.17f), leaves},
          {Line({0, 0.2f}, {-0.08f, 0.62f}, 0.17f), grass}}},
        {"ore",
         {{Disc({-0.2f, -0.2f}, 0.45f), stone},
          {Disc({0.32f, -0.26f}, 0.36f), slate},
          {Disc({0.06f, 0.2f}, 0.38f), stone},
          {Box({-0.25f, -0.1f}, {0.12f, 0.12f}, 0, 0.8f), gold},
          {Box({0.2f, 0.26f}, {0.09f, 0.09f}, 0, 0.4f), gold}}},
        {"sword",
         {{Line({-0.3f, -0.3f}, {0.68f, 0.68f}, 0.11f), steel},
          {Line({-0.66f, -0.66f}, {-0.4f, -0.4f}, 0.09f), timber},
          {Line({-0.56f, -0.04f}, {-0.04f, -0.56f}, 0.09f), gold}}},
        {"shield",
         {{Box({0, 0.14f}, {0.56f, 0.5f}, 0.16f), slate},
          {Disc({0, -0.16f}, 0.54f), slate},
          {Box({0, 0}, {0.24f, 0.24f}, 0.03f, 0.785f), gold}}},
        {"gem",
         {{Box({0, 0}, {0.48f, 0.48f}, 0.06f, 0.785f), violet},
          {Line({-0.3f, 0.1f}, {0, 0.42f}, 0.05f), {0.86f, 0.76f, 1, 1}}}},
        {"jelly",
         {{Disc({0, -0.22f}, 0.5f), slime},
          {Disc({0, 0.22f}, 0.28f), slime},
          {Disc({0, 0.54f}, 0.12f), slime},
          {Disc({-0.2f, -0.06f}, 0.1f), paper}}},
        {"bread",
         {{Line({-0.4f, -0.18f}, {0.4f, 0.18f}, 0.36f), {0.82f, 0.56f, 0.28f, 1}},
          {Line({-0.34f, 0.02f}, {-0.22f, -0.28f}, 0.05f), plaster},
          {Line({-0.02f, 0.16f}, {0.1f, -0.14f}, 0.05f), plaster},
          {Line({0.3f, 0.3f}, {0.42f, 0}, 0.05f), plaster}}},
        {"letter",
         {{Box({0, 0}, {0.66f, 0.46f}, 0.06f), paper},
          {Line({-0.58f, 0.38f}, {0, -0.04f}, 0.03f), wood},
          {Line({0.58f, 0.38f}, {0, -0.04f}, 0.03f), wood},
          {Disc({0, -0.1f}, 0.16f), wine}}},
        {"bag",
         {{Disc({0, -0.2f}, 0.54f), wood},
          {Box({0, 0.3f}, {0.34f, 0.12f}, 0.08f), timber},
          {Line({-0.2f, 0.46f}, {0.2f, 0.46f}, 0.1f), wood},
          {Disc({0, -0.2f}, 0.13f), gold}}},
        {"coin",
         {{Disc({0, 0}, 0.6f), gold},
          {Disc({0, 0}, 0.42f), {0.86f, 0.62f, 0.24f, 1}},
          {Box({0, 0}, {0.13f, 0.13f}, 0), gold}}},
        {"tusk",
         {{Line({-0.5f, -0.4f}, {0.1f, -0.3f}, 0.2f), paper},
          {Line({0.1f, -0.3f}, {0.46f, 0.1f}, 0.15f), paper},
          {Line({0.46f, 0.1f}, {0.5f, 0.6f}, 0.08f), paper}}},
        {"heart",
         {{Disc({-0.25f, 0.16f}, 0.34f), leaves},
          {Disc({0.25f, 0.16f}, 0.34f), leaves},
          {Box({0, -0.06f}, {0.4f, 0.4f}, 0.06f, 0.785f), leaves},
          {Disc({-0.22f, 0.24f}, 0.1f), paper}}},
        {"person",
         {{Box({0, -0.46f}, {0.52f, 0.3f}, 0.26f), slate},
          {Disc({0, 0.24f}, 0.36f), {0.94f, 0.76f, 0.6f, 1}},
          {Box({0, 0.5f}, {0.36f, 0.14f}, 0.12f), wood}}},
        {"stag",
         {{Line({0, -0.1f}, {0, -0.55f}, 0.2f), {0.7f, 0.5f, 0.33f, 1}},
          {Disc({0, 0.02f}, 0.26f), {0.7f, 0.5f, 0.33f, 1}},
          {Disc({0, -0.6f}, 0.14f), paper},
          {Line({-0.16f, 0.2f}, {-0.5f, 0.75f}, 0.06f), paper},
          {Line({0.16f, 0.2f}, {0.5f, 0.75f}, 0.06f), paper},
          {Line({-0.32f, 0.46f}, {-0.62f, 0.4f}, 0.05f), paper},
          {Line({0.32f, 0.46f}, {0.62f, 0.4f}, 0.05f), paper}}},
        {"gear",
         {{Line({-0.68f, 0}, {0.68f, 0}, 0.13f), steel},
          {Line({0, -0.68f}, {0, 0.68f}, 0.13f), steel},
          {Line({-0.48f, -0.48f}, {0.48f, 0.48f}, 0.13f), steel},
          {Line({-0.48f, 0.48f}, {0.48f, -0.48f}, 0.13f), steel},
          {Disc({0, 0}, 0.48f), steel},
          {Disc({0, 0}, 0.2f), ink}}},
        {"map",
         {{Box({0, 0}, {0.66f, 0.5f}, 0.05f), paper},
          {Line({-0.46f, -0.3f}, {-0.1f, 0.06f}, 0.05f), wine},
          {Line({-0.1f, 0.06f}, {0.3f, -0.02f}, 0.05f), wine},
          {Disc({0.4f, 0.2f}, 0.13f), wine},
          {Disc({-0.36f, 0.24f}, 0.12f), leaves}}},
        {"microphone",
         {{Line({0, 0.12f}, {0, 0.48f}, 0.24f), paper},
          {Line({-0.46f, 0.1f}, {-0.3f, -0.26f}, 0.06f), paper},
          {Line({-0.3f, -0.26f}, {0.3f, -0.26f}, 0.06f), paper},
          {Line({0.3f, -0.26f}, {0.46f, 0.1f}, 0.06f), paper},
          {Line({0, -0.3f}, {0, -0.7f}, 0.06f), paper},
          {Line({-0.26f, -0.7f}, {0.26f, -0.7f}, 0.06f), paper}}},
        {"cross",
         {{Line({-0.4f, -0.4f}, {0.4f, 0.4f}, 0.1f), paper}, {Line({-0.4f, 0.4f}, {0.4f, -0.4f}, 0.1f), paper}}},
    };
    return things;
}

}  // namespace

void WriteIcons(const fs::path& target) {
    const fs::path atlas = target / "ui/windows.ab/icons.atlas";
    auto write = [&](const std::string& name, const Image& image) {
        WriteGenerated(atlas / (name + ".png"), EncodePng(image));
    };
    for (const auto& [name, layers] : Things()) write(name, Paint(64, layers, 0.08f));
    // Frames. When they are stretched, their corners keep their size: see sprites.json in the atlas.
    const Shape whole = Box({}, {0.98f, 0.98f}, 0.5f), inner = Box({}, {0.88f, 0.88f}, 0.42f);
    write("panel", Paint(48, {{whole, {0.72f, 0.58f, 0.36f, 1}}, {inner, {0.13f, 0.12f, 0.17f, 0.97f}}}));
    write("row", Paint(32, {{whole, Color::white}}));
    write("button", Paint(48, {{whole, {0.55f, 0.36f, 0.2f, 1}}, {inner, {0.83f, 0.62f, 0.34f, 1}}}));
}

}  // namespace sample
