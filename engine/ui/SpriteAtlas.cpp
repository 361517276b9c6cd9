#include "engine/ui/SpriteAtlas.h"

#include "engine/content/AssetKinds.h"
#include "engine/content/SpriteData.h"
#include "engine/json/Records.h"

namespace engine {

Sprite* SpriteAtlas::GetSprite(std::string_view name) const {
    const Strong<Sprite>* sprite = sprites_.Find(name);
    return sprite ? sprite->get() : nullptr;
}

void SpriteAtlas::Add(Strong<Sprite> sprite) {
    std::string name = sprite->name();
    sprites_[name] = std::move(sprite);
}

static Strong<Sprite> MakeSprite(const SpriteData& data, Texture* texture) {
    Rect rect = data.rect;
    if (texture && (rect.width <= 0 || rect.height <= 0)) rect = {0, 0, float(texture->width()), float(texture->height())};
    Strong<Sprite> sprite = Sprite::Make(texture, rect, {.pivot = data.pivot, .border = data.border, .pixelsPerUnit = data.pixelsPerUnit});
    sprite->SetName(data.name);
    return sprite;
}

void AddSpriteKinds() {
    Register<SpriteAtlas>("engine.SpriteAtlas");
    AssetKinds::Add<Sprite>("sprite", [](AssetFile& file) {
        auto data = ReadJson<SpriteData>(file.text(), file.name);
        if (data.atlas.empty()) return MakeSprite(data, file.Find<Texture>(data.texture));
        SpriteAtlas* atlas = file.Find<SpriteAtlas>(data.atlas);
        return Strong<Sprite>(atlas ? atlas->GetSprite(data.name) : nullptr);
    });
    AssetKinds::Add<SpriteAtlas>("atlas", [](AssetFile& file) {
        auto data = ReadJson<AtlasData>(file.text(), file.name);
        Texture* texture = file.Find<Texture>(data.texture);
        Strong<SpriteAtlas> atlas = MakeAsset<SpriteAtlas>();
        for (const SpriteData& sprite : data.sprites) atlas->Add(MakeSprite(sprite, texture));
        return atlas;
    });
}

}  // namespace engine
