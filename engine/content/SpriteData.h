// Parts of a texture as plain data: the file formats of the asset kinds "sprite" and "atlas".
//
//     {"texture": "icons", "sprites": [{"name": "star", "rect": {"x": 0, "y": 0, "width": 32, "height": 32}}]}
//
// Rectangles are in pixels from the lower left corner.
#pragma once

#include "engine/math/Shapes.h"

namespace engine {

struct SpriteData {
    std::string name;
    std::string texture;  // only for a single sprite; the sprites of an atlas share the atlas's texture
    std::string atlas;    // the atlas that contains the sprite; if set, the sprite is looked up there by its name
    Rect rect;            // empty: the whole texture
    // widths of the left, bottom, right and top margin, which keep their size when the sprite is stretched
    Vec4 border;
    Vec2 pivot{0.5f, 0.5f};
    float pixelsPerUnit = 100;
    BOOST_DESCRIBE_CLASS(SpriteData, (), (name, texture, atlas, rect, border, pivot, pixelsPerUnit), (), ())
};

struct AtlasData {
    std::string texture;
    std::vector<SpriteData> sprites;
    BOOST_DESCRIBE_CLASS(AtlasData, (), (texture, sprites), (), ())
};

}  // namespace engine
