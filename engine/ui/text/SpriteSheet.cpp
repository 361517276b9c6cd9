#include "engine/ui/text/SpriteSheet.h"

namespace engine {

static std::vector<SpriteSheet*>& Living() {
    static auto* living = new std::vector<SpriteSheet*>;
    return *living;
}

SpriteSheet::SpriteSheet() { Living().push_back(this); }
SpriteSheet::~SpriteSheet() { std::erase(Living(), this); }

Sprite* SpriteSheet::Find(std::string_view name) const {
    for (const Strong<Sprite>& sprite : sprites)
        if (sprite && sprite->name() == name) return sprite.get();
    return nullptr;
}

SpriteSheet* SpriteSheet::Named(std::string_view name) {
    for (size_t i = Living().size(); i-- > 0;)
        if (Living()[i]->alive() && Living()[i]->name() == name) return Living()[i];
    return nullptr;
}

}  // namespace engine
