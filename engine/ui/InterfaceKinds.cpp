/*
 * Teaches the asset system to make sprites, atlases and fonts from files. Sprites and atlases are
 * read from JSON and share MakeSprite; a font is made from the raw bytes of its file.
 */
#include "engine/ui/InterfaceKinds.h"

#include "engine/content/AssetKinds.h"
#include "engine/content/SpriteData.h"
#include "engine/json/Records.h"
#include "engine/ui/SpriteAtlas.h"
#include "engine/ui/text/Font.h"
#include "engine/ui/text/StandardFonts.h"

namespace engine {

static Strong<Sprite> MakeSprite(const SpriteData& data, Texture* texture) {
    Rect rect = data.rect;
    // A rectangle without a positive width and height means the whole texture: for one of 256 by
    // 128 it becomes {0, 0, 256, 128}. Without a texture it stays as it was read.
    if (texture && (rect.width <= 0 || rect.height <= 0))
        rect = {0, 0, float(texture->width()), float(texture->height())};
    Strong<Sprite> sprite =
        Sprite::Make(texture, rect, {.pivot = data.pivot, .border = data.border, .pixelsPerUnit = data.pixelsPerUnit});
    sprite->SetName(data.name);
    return sprite;
}

void AddInterfaceKinds() {
    Register<SpriteAtlas>("engine.SpriteAtlas");
    Register<Font>("engine.Font");
    AssetKinds::Add<Sprite>("sprite", [](AssetFile& file) {
        auto data = ReadJson<SpriteData>(file.text(), file.name);
        if (data.atlas.empty()) return MakeSprite(data, file.Find<Texture>(data.texture));
        SpriteAtlas* atlas = file.Find<SpriteAtlas>(data.atlas);
        // With an atlas, only the name is used to find the sprite, and the file's own rectangle
        // and texture are ignored. If the atlas isn't found, the result is null.
        return Strong<Sprite>(atlas ? atlas->GetSprite(data.name) : nullptr);
    });
    AssetKinds::Add<SpriteAtlas>("atlas", [](AssetFile& file) {
        auto data = ReadJson<AtlasData>(file.text(), file.name);
        Texture* texture = file.Find<Texture>(data.texture);
        Strong<SpriteAtlas> atlas = MakeAsset<SpriteAtlas>();
        for (const SpriteData& sprite : data.sprites) atlas->Add(MakeSprite(sprite, texture));
        return atlas;
    });
    AssetKinds::Add<Font>("font", [](AssetFile& file) {
        std::vector<std::shared_ptr<const Bytes>> files = StandardFonts();  // for characters that the font doesn't have
        // The font's own file goes first, ahead of the standard ones. Its bytes are moved out, so
        // `file.bytes` must not be read after this.
        files.insert(files.begin(), std::make_shared<const Bytes>(std::move(file.bytes)));
        return Font::From(std::move(files), file.name);
    });
}

}  // namespace engine
