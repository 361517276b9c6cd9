// Many sprites in one texture, which can be found by name or number: icons, images within texts, the frames of an
// animation. The packer creates an atlas from a folder of small images.
//
//     SpriteAtlas* icons = bundle->Load<SpriteAtlas>();
//     image.SetSprite(icons->GetSprite("star"));
#pragma once

#include "engine/ui/Sprite.h"

namespace engine {

class SpriteAtlas : public Asset {
public:
    SpriteAtlas();
    ~SpriteAtlas() override;
    // Returns the newest loaded atlas of that name, or null. Texts refer to atlases by name.
    static SpriteAtlas* Named(std::string_view name);

    // Return the sprite with this name or number, or null if there is none.
    Sprite* GetSprite(std::string_view name) const;
    Sprite* GetSprite(int number) const;
    const std::vector<Strong<Sprite>>& sprites() const { return sprites_; }
    void Add(Strong<Sprite> sprite);  // replaces a sprite of the same name, or is appended

    BOOST_DESCRIBE_CLASS(SpriteAtlas, (Asset), (), (), (sprites_))

private:
    std::vector<Strong<Sprite>> sprites_;
    std::unordered_map<std::string, size_t> places_;
};

}  // namespace engine
