#include "engine/ui/UIImage.h"

#include "engine/ui/Canvas.h"

namespace engine {

static constexpr int maxTiles = 4000;

void UIImage::SetSprite(Sprite* sprite) {
    Show(sprite_, sprite);
}
void UIImage::SetOverrideSprite(Sprite* sprite) {
    Show(override_, sprite);
}
void UIImage::Show(Strong<Sprite>& place, Sprite* sprite) {
    Wish();
    if (!std::exchange(isHidden_, false) && sprite == place.held()) return;
    place = sprite;
    SetAllDirty();
}
void UIImage::HideIfPlain() {
    isHidden_ = !activeSprite();
    SetMaterialDirty();
}

Texture* UIImage::mainTexture() {
    const Sprite* shown = activeSprite();
    if (shown && shown->texture()) return shown->texture();
    Texture* texture = Graphic::mainTexture();  // the material may have a picture of its own
    return isHidden_ && texture == &Texture::white() ? &Texture::Plain("clear") : texture;
}

float UIImage::pixelsPerUnit() const {
    const Sprite* shown = activeSprite();
    const Canvas* on = canvas();
    return (shown ? shown->pixelsPerUnit() : 100) / (on ? on->referencePixelsPerUnit() : 100);
}

void UIImage::SetNativeSize() {
    const Sprite* shown = activeSprite();
    if (!shown) return;
    rectTransform().SetAnchorMax(rectTransform().anchorMin());
    rectTransform().SetSizeDelta(shown->rect().size() / pixelsPerUnit());
}

LayoutSize UIImage::layoutSize(int axis) {
    const Sprite* shown = activeSprite();
    if (!shown) return {0, 0, -1};
    const Vec4& border = shown->border();
    const bool stretched = type_ == ImageType::Sliced || type_ == ImageType::Tiled;
    const Vec2 size = stretched ? Vec2{border.x + border.z, border.y + border.w} : shown->rect().size();
    return {0, (axis == 0 ? size.x : size.y) / pixelsPerUnit(), -1};
}

Rect UIImage::DrawnRect() const {
    Rect rect = rectTransform().rect();
    const Sprite* shown = activeSprite();
    if (!preserveAspect_ || !shown || rect.width <= 0 || rect.height <= 0 || shown->rect().height <= 0) return rect;
    const float wanted = shown->rect().width / shown->rect().height;
    const Vec2 size = wanted > rect.width / rect.height ? Vec2{rect.width, rect.width / wanted}
                                                        : Vec2{rect.height * wanted, rect.height};
    const Vec2 low = rect.min() + (rect.size() - size) * rectTransform().pivot();
    return {low.x, low.y, size.x, size.y};
}

void UIImage::OnPopulateMesh(VertexHelper& mesh) {
    mesh.Clear();
    const Sprite* shown = activeSprite();
    if (type_ == ImageType::Filled) return FillPart(mesh);
    if (!shown) return Graphic::OnPopulateMesh(mesh);
    if (type_ == ImageType::Tiled || (type_ == ImageType::Sliced && shown->hasBorder()))
        return Slice(mesh, type_ == ImageType::Tiled);
    mesh.AddQuad(DrawnRect(), shown->outerUv(), color().bytes());
}

// Creates nine quads, column by column from the left, and from bottom to top in each. Stretched images have all nine
// even if some are empty, since mesh effects find them by their index. Tiled images leave out empty ones.
void UIImage::Slice(VertexHelper& mesh, bool tiled) const {
    const Sprite& shown = *activeSprite();
    const Rect rect = rectTransform().rect(), outer = shown.outerUv(), inner = shown.innerUv();
    Vec4 border = shown.border();
    border *= 1 / pixelsPerUnit();
    // Borders that don't fit are shrunk in proportion.
    if (float sum = border.x + border.z; sum > rect.width && sum > 0) {
        border.x *= rect.width / sum;
        border.z *= rect.width / sum;
    }
    if (float sum = border.y + border.w; sum > rect.height && sum > 0) {
        border.y *= rect.height / sum;
        border.w *= rect.height / sum;
    }
    const float xs[] = {rect.x, rect.x + border.x, rect.xMax() - border.z, rect.xMax()};
    const float ys[] = {rect.y, rect.y + border.y, rect.yMax() - border.w, rect.yMax()};
    const float us[] = {outer.x, inner.x, inner.xMax(), outer.xMax()},
                vs[] = {outer.y, inner.y, inner.yMax(), outer.yMax()};
    const Color32 color = this->color().bytes();
    const Vec2 tile =
        (shown.rect().size() - Vec2{shown.border().x + shown.border().z, shown.border().y + shown.border().w}) /
        pixelsPerUnit();
    for (int column = 0; column < 3; ++column)
        for (int row = 0; row < 3; ++row) {
            const Rect place = Rect::MinMax(xs[column], ys[row], xs[column + 1], ys[row + 1]),
                       uv = Rect::MinMax(us[column], vs[row], us[column + 1], vs[row + 1]);
            const bool center = column == 1 && row == 1;
            const bool empty = place.width <= 0 || place.height <= 0;
            if ((tiled && empty) || (center && !fillCenter_)) continue;
            if (!center || !tiled || tile.x <= 0 || tile.y <= 0 ||
                place.width / tile.x * (place.height / tile.y) > maxTiles) {
                mesh.AddQuad(place, uv, color);
                continue;
            }
            for (float x = 0; x < place.width; x += tile.x)
                for (float y = 0; y < place.height; y += tile.y) {
                    const Vec2 size = Min(tile, place.size() - Vec2{x, y}), part = size / tile;
                    mesh.AddQuad({place.x + x, place.y + y, size.x, size.y},
                                 {uv.x, uv.y, uv.width * part.x, uv.height * part.y}, color);
                }
        }
}

// A radial filling is a fan. With Radial360 its centre is the middle of the rectangle, and fillOrigin 0, 1, 2, 3 is the
// side where it starts: bottom, right, top, left. Otherwise fillOrigin is the centre of the fan:
//   Radial180: the middle of the bottom, left, top, right edge
//   Radial90: the lower left, upper left, upper right, lower right corner
// It is filled clockwise from its start or, without fillClockwise, counter-clockwise from its end.
void UIImage::FillPart(VertexHelper& mesh) const {
    const Sprite* shown = activeSprite();  // null for an image in a plain colour
    const Rect rect = DrawnRect(), uv = shown ? shown->outerUv() : Rect{0, 0, 1, 1};
    const Color32 color = this->color().bytes();
    if (fillAmount_ <= 0) return;
    if (fillMethod_ == FillMethod::Horizontal || fillMethod_ == FillMethod::Vertical || fillAmount_ >= 1) {
        const bool across = fillMethod_ == FillMethod::Horizontal;
        const Vec2 size = fillAmount_ >= 1 ? Vec2::one : across ? Vec2{fillAmount_, 1} : Vec2{1, fillAmount_};
        const Vec2 low = fillOrigin_ == 1 ? Vec2::one - size : Vec2::zero;
        auto part = [&](const Rect& of) {
            return Rect{of.x + of.width * low.x, of.y + of.height * low.y, of.width * size.x, of.height * size.y};
        };
        return mesh.AddQuad(part(rect), part(uv), color);
    }
    struct Fan {
        Vec2 middle;
        float start, sweep;  // degrees; `start` counter-clockwise from the right, `sweep` clockwise from there
    };
    static constexpr Fan full[] = {
        {{0.5f, 0.5f}, 270, 360}, {{0.5f, 0.5f}, 0, 360}, {{0.5f, 0.5f}, 90, 360}, {{0.5f, 0.5f}, 180, 360}};
    static constexpr Fan half[] = {
        {{0.5f, 0}, 180, 180}, {{0, 0.5f}, 90, 180}, {{0.5f, 1}, 0, 180}, {{1, 0.5f}, 270, 180}};
    static constexpr Fan quarter[] = {{{0, 0}, 90, 90}, {{0, 1}, 0, 90}, {{1, 1}, 270, 90}, {{1, 0}, 180, 90}};
    const Fan& fan = (fillMethod_ == FillMethod::Radial360   ? full
                      : fillMethod_ == FillMethod::Radial180 ? half
                                                             : quarter)[fillOrigin_ & 3];
    const float sweep = fan.sweep * fillAmount_, start = fillClockwise_ ? fan.start : fan.start - fan.sweep + sweep;

    auto add = [&](const Vec2& share) {
        UIVertex vertex;
        vertex.position = {rect.x + rect.width * share.x, rect.y + rect.height * share.y, 0};
        vertex.uv[0] = uv.min() + uv.size() * share;
        vertex.color = color;
        mesh.AddVertex(vertex);
    };
    auto edge = [&](float degrees) {  // returns the point where the ray from the centre leaves the rectangle
        const Vec2 way{std::cos(degrees * kDegToRad), std::sin(degrees * kDegToRad)};
        auto reach = [](float from, float step) {
            return step > 1e-5f ? (1 - from) / step : step < -1e-5f ? -from / step : 1e9f;
        };
        const Vec2 at = fan.middle + way * std::min(reach(fan.middle.x, way.x), reach(fan.middle.y, way.y));
        return Vec2{Clamp01(at.x), Clamp01(at.y)};
    };
    add(fan.middle);
    add(edge(start));
    std::vector<std::pair<float, Vec2>> corners;  // corners inside the fan, with their angles from its start
    for (const Vec2 corner : {Vec2{0, 0}, Vec2{0, 1}, Vec2{1, 1}, Vec2{1, 0}}) {
        const Vec2 way = corner - fan.middle;
        if (way.sqrLength() < 1e-6f) continue;
        const float passed = Repeat(start - std::atan2(way.y, way.x) * kRadToDeg, 360);
        if (passed > 0.01f && passed < sweep - 0.01f) corners.emplace_back(passed, corner);
    }
    std::sort(corners.begin(), corners.end(), [](auto& a, auto& b) { return a.first < b.first; });
    for (auto& [passed, corner] : corners) add(corner);
    add(edge(start - sweep));
    for (int i = 2; i < mesh.vertexCount(); ++i) mesh.AddTriangle(0, i - 1, i);
}

void RawImage::SetTexture(Texture* texture) {
    if (texture == texture_.held()) return;
    texture_ = texture;
    SetVerticesDirty();  // needed because the mesh is empty while there is no texture
    SetMaterialDirty();
}

void RawImage::SetUvRect(const Rect& rect) {
    uvRect_ = rect;
    SetVerticesDirty();
}

void RawImage::SetNativeSize() {
    if (!texture_) return;
    rectTransform().SetAnchorMax(rectTransform().anchorMin());
    rectTransform().SetSizeDelta(Vec2{float(texture_->width()), float(texture_->height())} * uvRect_.size());
}

void RawImage::OnPopulateMesh(VertexHelper& mesh) {
    mesh.Clear();
    if (!texture_) return;
    texture_->KeepSize();
    mesh.AddQuad(rectTransform().rect(), uvRect_, color().bytes());
}

}  // namespace engine
