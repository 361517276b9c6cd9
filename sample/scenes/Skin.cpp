/*
 * Draws the pictures of the sample interface in code and builds its basic widgets from them. The
 * sprites and the atlas are made on the first request and then kept for good, so all users share
 * them and may hold on to the references. Screen supplies the canvas that the other widgets need
 * above them, and Board adds a backdrop and a fixed stage. Lay gives the rectangles one meaning,
 * measured from the parent's upper left corner with y downwards; Box and both kinds of text go
 * through it, and panels and buttons are put together from boxes and texts.
 */
#include "sample/scenes/Skin.h"

#include "engine/ui/CanvasScaler.h"
#include "engine/ui/events/EventSystem.h"

namespace sample {
namespace {

// Makes the sprite of a box with round corners. `opacity` gets the distance to the edge in pixels, which is negative
// inside.
template <class Opacity>
Sprite& Rounded(int size, float radius, float margin, Opacity opacity, bool stretched = true) {
    Image image(size, size);
    const float half = float(size) / 2 - margin;
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            // Takes the middle of the pixel and folds the image into one quarter, as the four
            // corners are alike.
            const Vec2 at{std::fabs(float(x) + 0.5f - float(size) / 2), std::fabs(float(y) + 0.5f - float(size) / 2)};
            const Vec2 beyond = at - Vec2{half - radius, half - radius};
            // The first term counts outside the corner's centre, the second inside it. For
            // round(), half is 15 and the radius 7: pixel (0, 16) has beyond = (7.5, -7.5) and so
            // a distance of 7.5 - 7 = 0.5, just outside. Its neighbour at x = 1 gets -0.5, just
            // inside.
            const float distance = Max(beyond, Vec2{}).length() + std::min(std::max(beyond.x, beyond.y), 0.0f) - radius;
            image.Set(x, y, Color::white.withAlpha(Clamp01(opacity(distance))));
        }
    Strong<Texture> texture = Texture::From(image, false);
    // Keeps the opposite side of the picture from bleeding in at the edges.
    texture->SetWrap(TextureWrap::Clamp);
    // The border has to take in the whole corner, or stretching would distort it. For round() it
    // is 7 + 1 + 1 = 9, which leaves 14 of the 32 pixels to stretch.
    const float border = stretched ? radius + margin + 1 : 0;
    return KeepForever(Sprite::Make(&KeepForever(texture), {0, 0, float(size), float(size)},
                                    {.border = {border, border, border, border}}));
}

// Falls from 1 to 0 within one pixel around the edge, which smooths it. Values beyond that range
// are clamped by Rounded.
float Edge(float distance) {
    return 0.5f - distance;
}

// The colour of an icon at a point; x and y go from -1 to 1.
Color SignAt(int sign, float x, float y) {
    const float r = Vec2{x, y}.length();
    if (sign == 0) {  // coin
        // A darker rim around the radius 0.78, a brighter middle below 0.3 and the plain colour
        // elsewhere.
        const float ring = std::fabs(r - 0.78f) < 0.07f ? 0.8f : r < 0.3f ? 1.12f : 1;
        return Color{0.98f * ring, 0.78f * ring, 0.3f * ring, Clamp01((0.94f - r) * 16)};
    }
    if (sign == 1) {  // gem
        // The outline is a rhombus. Its four facets differ in brightness, with the upper left one
        // the lightest.
        const float edge = 0.92f - std::fabs(x) - std::fabs(y) * 0.8f,
                    facet = x < 0 ? (y > 0.1f ? 1.15f : 0.95f) : (y > 0.1f ? 0.95f : 0.75f);
        return Color{0.35f * facet, 0.78f * facet, 0.95f * facet, Clamp01(edge * 14)};
    }
    if (sign == 2) {  // heart
        // The curve is negative inside the heart and zero on its outline, hence the minus sign;
        // the added 0.5 makes the outline half opaque.
        const float a = x * x + (y * 1.05f + 0.12f) * (y * 1.05f + 0.12f) - 0.45f,
                    curve = a * a * a - x * x * std::pow(y * 1.05f + 0.12f, 3.0f);
        return Color{0.93f, 0.36f, 0.42f, Clamp01(-curve * 160 + 0.5f)};
    }
    // Signs 3 to 10 are one star in eight positions, each turned 9 degrees further. Eight steps
    // make 72 degrees, a fifth of a turn, after which a five-pointed star looks the same, so the
    // eight can be played in a loop.
    const float turn = float(sign - 3) * kPi / 20, angle = std::atan2(y, x) + turn;  // a star of five points
    const float reach = 0.62f + 0.3f * std::cos(angle * 5);
    return Color{1, 0.86f, 0.42f, Clamp01((reach - r) * 14)};
}

}  // namespace

Sprite& Skin::round() {
    static Sprite& sprite = Rounded(32, 7, 1, Edge);
    return sprite;
}
Sprite& Skin::shade() {
    // Half opaque up to 4 pixels inside the edge, fading to nothing 14 pixels outside it. The
    // margin of 16 leaves room for that.
    static Sprite& sprite =
        Rounded(64, 8, 16, [](float distance) { return 0.5f * std::pow(Clamp01(1 - (distance + 4) / 18), 2.0f); });
    return sprite;
}
Sprite& Skin::disc() {
    // The radius equals half the size less the margin, so no straight side remains and the box is
    // a circle. It has no border, so Box does not slice it.
    static Sprite& sprite = Rounded(128, 63, 1, Edge, false);
    return sprite;
}

SpriteAtlas& Skin::signs() {
    static SpriteAtlas& sheet = []() -> SpriteAtlas& {
        // Coin, gem, heart and eight stars, side by side in one strip. The count has to agree with
        // the cases in SignAt and with the names given below.
        constexpr int size = 48, count = 11;
        Image image(size * count, size);
        for (int sign = 0; sign < count; ++sign)
            for (int y = 0; y < size; ++y)
                for (int x = 0; x < size; ++x)
                    image.Set(sign * size + x, y,
                              SignAt(sign, (float(x) + 0.5f) / size * 2 - 1, (float(y) + 0.5f) / size * 2 - 1));
        Texture& texture = KeepForever(Texture::From(image));
        Strong<SpriteAtlas> sheet = MakeAsset<SpriteAtlas>();
        sheet->SetName("signs");
        for (int sign = 0; sign < count; ++sign) {
            Strong<Sprite> sprite = Sprite::Make(&texture, {float(sign * size), 0, size, size});
            // Sprites are fetched from the atlas by these names, as in GetSprite("gem").
            sprite->SetName(sign == 0   ? "coin"
                            : sign == 1 ? "gem"
                            : sign == 2 ? "heart"
                                        : fmt::format("star{}", sign - 3));
            sheet->Add(sprite);
        }
        return KeepForever(sheet);
    }();
    return sheet;
}

Transform& Screen(const std::string& name) {
    // A second screen uses the event system that is already there.
    if (!EventSystem::current()) SceneObject::Create("Events").AddComponent<EventSystem>();
    SceneObject& object = SceneObject::Create(name);
    object.AddComponent<Canvas>();
    object.AddComponent<CanvasScaler>([](CanvasScaler& scaler) {
        scaler.scaleMode = ScaleMode::ScaleWithScreenSize;
        scaler.referenceResolution = {960, 600};
        scaler.matchMode = ScreenMatchMode::Expand;
    });
    object.AddComponent<GraphicRaycaster>();
    return object.transform();
}

// Rectangles count y downwards and the interface counts it upwards, hence the minus. As both
// anchors are the same point, the size delta is the size itself.
RectTransform& Lay(Graphic& graphic, const Rect& place) {
    RectTransform& rect = graphic.rectTransform();
    rect.SetAnchors({0, 1}, {0, 1});
    rect.SetPivot({0, 1});
    rect.SetAnchoredPosition({place.x, -place.y});
    rect.SetSizeDelta(place.size());
    return rect;
}

UIImage& Box(Transform& parent, const Rect& place, const Color& color, Sprite* sprite) {
    UIImage& box = SceneObject::Create("Box", &parent).AddComponent<UIImage>();
    Lay(box, place);
    box.SetColor(color);
    box.SetSprite(sprite);
    // Slicing keeps round corners in shape at any size. Without a sprite the box is a plain
    // rectangle.
    if (sprite && sprite->hasBorder()) box.SetImageType(ImageType::Sliced);
    return box;
}

RectTransform& Board(Transform& screen) {
    // The backdrop fills the whole screen, while the stage keeps its 960 by 600 whatever the shape
    // of the window.
    Box(screen, {}, {0.2f, 0.26f, 0.36f, 1}, nullptr).rectTransform().Fill();
    RectTransform& board = SceneObject::Create("Stage", &screen).AddComponent<RectTransform>();
    board.SetSizeDelta({960, 600});
    return board;
}

Transform& Panel(Transform& parent, const Rect& place, const std::string& title) {
    // Made before the panel so that it lies beneath it. It reaches 12 beyond the top but 20 beyond
    // the bottom, so the shadow seems to fall downwards.
    Box(parent, {place.x - 16, place.y - 12, place.width + 32, place.height + 32}, Color::black, &Skin::shade())
        .raycastTarget = false;
    UIImage& panel = Box(parent, place, Skin::ink);
    panel.SetName(title.empty() ? "Panel" : title);
    if (!title.empty()) {
        Words(panel.transform(), {18, 10, place.width - 36, 28}, title, 18, Skin::gold);
        Box(panel.transform(), {14, 42, place.width - 28, 1}, Skin::line, nullptr).raycastTarget = false;
    }
    return panel.transform();
}

Text& Words(Transform& parent, const Rect& place, const std::string& text, int size, const Color& color,
            TextAnchor alignment) {
    Text& words = SceneObject::Create("Words", &parent).AddComponent<Text>();
    Lay(words, place);
    words.SetText(text);
    words.SetFontSize(size);
    words.SetColor(color);
    words.SetAlignment(alignment);
    words.SetVerticalOverflow(VerticalWrapMode::Overflow);
    // Lets the pointer through to what lies below, such as the box of a PushButton under its
    // label.
    words.raycastTarget = false;
    return words;
}

TextMeshGraphic& RichWords(Transform& parent, const Rect& place, const std::string& text, float size) {
    TextMeshGraphic& words = SceneObject::Create("Rich words", &parent).AddComponent<TextMeshGraphic>();
    Lay(words, place);
    words.SetSpriteAtlas(&Skin::signs());
    words.SetFontSize(size);
    words.SetText(text);
    words.SetColor(Skin::paper);
    return words;
}

Button& PushButton(Transform& parent, const Rect& place, const std::string& text, const Color& color) {
    UIImage& box = Box(parent, place, color);
    box.SetName(text);
    // True for a light box: it is the text that becomes dark, so that it stands out.
    const bool dark = color.grayscale() > 0.5f;
    Words(box.transform(), {0, 0, place.width, place.height}, text, 15,
          dark ? Color{0.16f, 0.13f, 0.09f, 1} : Skin::paper, TextAnchor::MiddleCenter);
    return box.sceneObject().AddComponent<Button>();
}

}  // namespace sample
