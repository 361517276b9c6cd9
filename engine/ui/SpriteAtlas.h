// Many sprites in one picture, by name and by number: icons, the pictures inside of texts, the frames of an animation.
// The packer makes it from a folder of small pictures.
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
    // The latest of that name that lives, for texts that name one; none when unknown.
    static SpriteAtlas* Named(std::string_view name);

    // None when there is none of that name or number.
    Sprite* GetSprite(std::string_view name) const;
    Sprite* GetSprite(int number) const;
    const std::vector<Strong<Sprite>>& sprites() const { return sprites_; }
    void Add(Strong<Sprite> sprite);  // in the place of one with the same name, else last

    BOOST_DESCRIBE_CLASS(SpriteAtlas, (Asset), (), (), (sprites_))

private:
    std::vector<Strong<Sprite>> sprites_;
    std::unordered_map<std::string, size_t> places_;
};

}  // namespace engine
