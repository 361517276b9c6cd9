// Sprites that belong together, by number and by name: an atlas, the pictures inside of texts, the frames of an animation.
#pragma once

#include "engine/ui/Sprite.h"

namespace engine {

class SpriteSheet : public Asset {
public:
    std::vector<Strong<Sprite>> sprites;
    Sprite* Find(std::string_view name) const;  // none when unknown
    Sprite* At(int index) const { return index >= 0 && size_t(index) < sprites.size() ? sprites[size_t(index)].get() : nullptr; }

    // Those that texts may name: the latest that lives. None when unknown.
    static SpriteSheet* Named(std::string_view name);
    SpriteSheet();
    ~SpriteSheet() override;

    BOOST_DESCRIBE_CLASS(SpriteSheet, (Asset), (sprites), (), ())
};

}  // namespace engine
