#include "engine/ui/SpriteAtlas.h"

namespace engine {

Sprite* SpriteAtlas::GetSprite(std::string_view name) const {
    const Strong<Sprite>* sprite = sprites_.Find(name);
    return sprite ? sprite->get() : nullptr;
}

void SpriteAtlas::Add(Strong<Sprite> sprite) {
    std::string name = sprite->name();
    sprites_[name] = std::move(sprite);
}

}  // namespace engine
