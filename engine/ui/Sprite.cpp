/*
 * Builds sprites from a pixel rectangle of a texture and keeps their mesh and texture coordinates.
 * Make fills in texture, rectangle and form first, because SetOutline derives the coordinates from
 * them.
 */
#include "engine/ui/Sprite.h"

#include "engine/core/Errors.h"

namespace engine {

Strong<Sprite> Sprite::Make(Texture* texture, const Rect& rect, const Form& form) {
    Strong<Sprite> sprite = MakeAsset<Sprite>();
    if (texture) texture->KeepSize();
    sprite->texture_ = texture;
    sprite->rect_ = rect;
    sprite->form_ = form;
    // Written as a negation so that NaN is rejected too, before the divisions below.
    if (!(sprite->form_.pixelsPerUnit > 0))
        throw BadArgument(fmt::format("a sprite can't have {} pixels per unit", form.pixelsPerUnit));
    // A 32 x 32 sprite with a centered pivot and 100 pixels per unit reaches from -0.16 to 0.16.
    const Vec2 low = -sprite->pivot() / form.pixelsPerUnit, high = low + rect.size() / form.pixelsPerUnit;
    sprite->SetOutline({{low.x, high.y}, high, low, {high.x, low.y}}, {0, 1, 2, 2, 1, 3});
    return sprite;
}

Strong<Sprite> Sprite::Make(Texture* texture) {
    return Make(texture, texture ? Rect{0, 0, float(texture->width()), float(texture->height())} : Rect{});
}

void Sprite::SetOutline(std::vector<Vec2> vertices, std::vector<uint16_t> triangles) {
    // Checks all corners before any member changes, so a failed call leaves the old outline
    // intact.
    for (uint16_t corner : triangles)
        if (corner >= vertices.size())
            throw OutOfRange(fmt::format("a triangle refers to vertex {} of only {}", corner, vertices.size()));
    vertices_ = std::move(vertices);
    triangles_ = std::move(triangles);
    uvs_.clear();
    const Rect outer = outerUv();
    for (const Vec2& vertex : vertices_) {
        const Vec2 pixel = vertex * form_.pixelsPerUnit + pivot();
        // An empty rectangle would divide by zero; its vertices all get the lower left texture
        // coordinate.
        const Vec2 share = rect_.width > 0 && rect_.height > 0 ? pixel / rect_.size() : Vec2{};
        uvs_.push_back(outer.min() + outer.size() * share);
    }
}

Bounds Sprite::bounds() const {
    if (vertices_.empty()) return {};
    Vec2 low = vertices_[0], high = low;
    for (const Vec2& each : vertices_) {
        low = Min(low, each);
        high = Max(high, each);
    }
    return Bounds::MinMax({low.x, low.y, 0}, {high.x, high.y, 0});
}

Rect Sprite::Uv(const Vec4& border) const {
    if (!texture_) return {0, 0, 1, 1};
    const Vec2 size{float(texture_->width()), float(texture_->height())};
    // In a texture 96 wide, a sprite from 0 to 48 with borders of 12 gives 0.125 to 0.375.
    const Vec2 low = Vec2{rect_.x + border.x, rect_.y + border.y} / size,
               high = Vec2{rect_.xMax() - border.z, rect_.yMax() - border.w} / size;
    return Rect::MinMax(low.x, low.y, high.x, high.y);
}

}  // namespace engine
