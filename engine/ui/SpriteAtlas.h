// Many sprites in one picture, by name. The packer makes it from a folder of small pictures.
//
//     SpriteAtlas* icons = bundle->Load<SpriteAtlas>();
//     image.SetSprite(icons->GetSprite("star"));
#pragma once

#include "engine/core/OrderedMap.h"
#include "engine/ui/Sprite.h"

namespace engine {

class SpriteAtlas : public Asset {
public:
    // None when there is none of that name.
    Sprite* GetSprite(std::string_view name) const;
    const OrderedMap<std::string, Strong<Sprite>>& sprites() const { return sprites_; }
    void Add(Strong<Sprite> sprite);  // by its name

    BOOST_DESCRIBE_CLASS(SpriteAtlas, (Asset), (), (), (sprites_))

private:
    OrderedMap<std::string, Strong<Sprite>> sprites_;
};

}  // namespace engine
