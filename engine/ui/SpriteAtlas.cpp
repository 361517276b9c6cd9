/*
 * Keeps a list of the existing atlases for lookup by name, and within each atlas a map from sprite
 * names to positions in the list of sprites.
 */
#include "engine/ui/SpriteAtlas.h"

namespace engine {

static std::vector<SpriteAtlas*>& Living() {
    // Never freed, so atlases destroyed during program exit can still remove themselves.
    static auto* living = new std::vector<SpriteAtlas*>;
    return *living;
}

SpriteAtlas::SpriteAtlas() {
    Living().push_back(this);
}
SpriteAtlas::~SpriteAtlas() {
    std::erase(Living(), this);
}

SpriteAtlas* SpriteAtlas::Named(std::string_view name) {
    // Constructors append, so searching backwards finds the newest first.
    for (size_t i = Living().size(); i-- > 0;)
        if (Living()[i]->alive() && Living()[i]->name() == name) return Living()[i];
    return nullptr;
}

Sprite* SpriteAtlas::GetSprite(std::string_view name) const {
    const auto place = places_.find(std::string(name));
    return place == places_.end() ? nullptr : sprites_[place->second].get();
}

Sprite* SpriteAtlas::GetSprite(int number) const {
    return number >= 0 && size_t(number) < sprites_.size() ? sprites_[size_t(number)].get() : nullptr;
}

void SpriteAtlas::Add(Strong<Sprite> sprite) {
    // The size is the position that push_back fills next. A replacement keeps its predecessor's
    // number.
    const auto [place, isNew] = places_.try_emplace(sprite->name(), sprites_.size());
    if (isNew)
        sprites_.push_back(std::move(sprite));
    else
        sprites_[place->second] = std::move(sprite);
}

}  // namespace engine
