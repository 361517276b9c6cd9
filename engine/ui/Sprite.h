// A part of a texture that the UI can show.
//
//     Strong<Sprite> star = Sprite::Make(&icons, {0, 0, 32, 32});
//     Strong<Sprite> frame = Sprite::Make(&frames, {0, 0, 48, 48}, {.border = {12, 12, 12, 12}});
//
// Rectangles are in pixels from the lower left corner of the texture.
#pragma once

#include "engine/math/Shapes.h"
#include "engine/render/Texture.h"

namespace engine {

class Sprite : public Asset {
public:
    struct Form {
        Vec2 pivot{0.5f, 0.5f};  // position of the pivot as a share of the rectangle
        // Left, bottom, right, top: the parts that keep their size when the sprite is stretched.
        Vec4 border;
        float pixelsPerUnit = 100;
    };
    static Strong<Sprite> Make(Texture* texture, const Rect& rect, const Form& form);
    static Strong<Sprite> Make(Texture* texture, const Rect& rect) { return Make(texture, rect, Form()); }
    static Strong<Sprite> Make(Texture* texture);  // the whole texture

    Texture* texture() const { return texture_.get(); }
    const Rect& rect() const { return rect_; }
    Vec2 pivot() const { return form_.pivot * rect_.size(); }  // in pixels
    const Vec4& border() const { return form_.border; }
    bool hasBorder() const { return form_.border.sqrLength() > 0; }
    float pixelsPerUnit() const { return form_.pixelsPerUnit; }
    // Texture coordinates of the whole sprite, and of the area inside its borders.
    Rect outerUv() const { return Uv({0, 0, 0, 0}); }
    Rect innerUv() const { return Uv(form_.border); }

    // The sprite's shape as a mesh, in units from the pivot. By default it is the rectangle, with its corners in the
    // order upper left, upper right, lower left, lower right.
    const std::vector<Vec2>& vertices() const { return vertices_; }
    const std::vector<uint16_t>& triangles() const { return triangles_; }
    const std::vector<Vec2>& uvs() const { return uvs_; }
    void SetOutline(std::vector<Vec2> vertices, std::vector<uint16_t> triangles);
    // The bounding box of the shape.
    Bounds bounds() const;

    BOOST_DESCRIBE_CLASS(Sprite, (Asset), (), (), ())

private:
    Rect Uv(const Vec4& border) const;

    Strong<Texture> texture_;
    Rect rect_;
    Form form_;
    std::vector<Vec2> vertices_, uvs_;
    std::vector<uint16_t> triangles_;
};

}  // namespace engine
