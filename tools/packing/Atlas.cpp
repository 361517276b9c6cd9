#include "tools/packing/Atlas.h"

#include "engine/content/SpriteData.h"
#include "engine/core/Errors.h"
#include "engine/json/Json.h"
#include "engine/json/StrictRecords.h"
#include "engine/render/Image.h"

namespace packing {

using namespace engine;

namespace {

constexpr int largest = 4096;
constexpr int gap = 2;  // in pixels, so that neighbouring images don't bleed into each other when the atlas is scaled

struct Item {
    std::string name;
    Image image;
    int x = 0, y = 0;
};

// Places the images in rows, from the tallest to the lowest. Returns false if they don't fit.
bool Arrange(std::vector<Item>& items, int side) {
    int x = gap, y = gap, rowHeight = 0;
    for (Item& item : items) {
        if (x + item.image.width + gap > side) {
            x = gap;
            y += rowHeight + gap;
            rowHeight = 0;
        }
        if (x + item.image.width + gap > side || y + item.image.height + gap > side) return false;
        item.x = x;
        item.y = y;
        x += item.image.width + gap;
        rowHeight = std::max(rowHeight, item.image.height);
    }
    return true;
}

}  // namespace

std::vector<PackedAsset> MakeAtlas(const std::string& place, const std::vector<Picture>& pictures,
                                   const std::string& details) {
    const std::string name = std::filesystem::path(place).stem().string();
    std::vector<Item> items;
    for (const Picture& picture : pictures)
        items.push_back({std::filesystem::path(picture.file).stem().string(),
                         DecodeImage(picture.bytes, place + "/" + picture.file)});
    std::stable_sort(items.begin(), items.end(),
                     [](const Item& a, const Item& b) { return a.image.height > b.image.height; });
    int side = 64;
    while (!Arrange(items, side))
        if ((side *= 2) > largest)
            throw OutOfRange(fmt::format("{}: the pictures don't fit into {} x {} pixels", place, largest, largest));

    const std::string detailsFile = place + "/sprites.json";
    auto known = details.empty() ? std::map<std::string, SpriteData>()
                                 : ReadJsonStrictly<std::map<std::string, SpriteData>>(details, detailsFile);
    for (const auto& [sprite, detail] : known)
        if (std::ranges::find(items, sprite, &Item::name) == items.end())
            throw KeyNotFound(fmt::format("{}: there is no picture \"{}\"", detailsFile, sprite));
    Image whole(side, side);
    AtlasData atlas{.texture = name};
    for (const Item& item : items) {
        size_t row = size_t(item.image.width) * 4;
        for (int y = 0; y < item.image.height; ++y)
            std::copy_n(&item.image.pixels[size_t(y) * row], row,
                        &whole.pixels[(size_t(item.y + y) * size_t(side) + size_t(item.x)) * 4]);
        SpriteData sprite = known[item.name];
        sprite.name = item.name;
        sprite.rect = {float(item.x), float(item.y), float(item.image.width), float(item.image.height)};
        atlas.sprites.push_back(std::move(sprite));
    }
    std::sort(atlas.sprites.begin(), atlas.sprites.end(), [](auto& a, auto& b) { return a.name < b.name; });
    std::vector<PackedAsset> assets{
        {name, "atlas", name + ".atlas.json", ToBytes(WriteJson(atlas, JsonStyle::Indented)), {}},
        {name, "texture", name + ".atlas.png", EncodePng(whole), {}}};
    // Each sprite also becomes an asset, so that it can be loaded by its own name.
    for (const SpriteData& sprite : atlas.sprites)
        assets.push_back(
            {sprite.name,
             "sprite",
             fmt::format("{}.atlas/{}.sprite.json", name, sprite.name),
             ToBytes(fmt::format("{{\"name\": {}, \"atlas\": {}}}", QuoteJson(sprite.name), QuoteJson(name))),
             {}});
    return assets;
}

}  // namespace packing
