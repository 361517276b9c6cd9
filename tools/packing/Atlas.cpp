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
// Each image is surrounded by copies of its edge pixels, since a scaled image blends with the pixels around it: without
// them, tiles and mirrored halves would show a seam. Two copies are enough for images that are shown at half their size
// if the images begin at even pixels, as those of the first mipmap level do.
constexpr int edge = 2;

// Returns the width or height that an image takes up in the atlas.
int Space(int length) {
    return length + length % 2 + 2 * edge;
}

struct Item {
    std::string name;
    Image image;
    int x = 0, y = 0;
};

// Copies the image and its edge pixels to its place in the atlas.
void Draw(const Item& item, Image& atlas) {
    for (int y = -edge; y < item.image.height + edge; ++y)
        for (int x = -edge; x < item.image.width + edge; ++x)
            atlas.Set(item.x + x, item.y + y, item.image.At(x, y));  // `At` returns the nearest pixel of the image
}

// Places the images in rows, from the tallest to the lowest. Returns the height of all rows, or 0 if they don't fit.
int Arrange(std::vector<Item>& items, int side) {
    int x = 0, y = 0, rowHeight = 0;
    for (Item& item : items) {
        const int width = Space(item.image.width), height = Space(item.image.height);
        if (x + width > side) {
            x = 0;
            y += rowHeight;
            rowHeight = 0;
        }
        if (x + width > side || y + height > side) return 0;
        item.x = x + edge;
        item.y = y + edge;
        x += width;
        rowHeight = std::max(rowHeight, height);
    }
    return std::max(1, y + rowHeight);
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
    int side = 64, height;
    while (!(height = Arrange(items, side)))
        if ((side *= 2) > largest)
            throw OutOfRange(fmt::format("{}: the pictures don't fit into {} x {} pixels", place, largest, largest));

    const std::string detailsFile = place + "/sprites.json";
    auto known = details.empty() ? std::map<std::string, SpriteData>()
                                 : ReadJsonStrictly<std::map<std::string, SpriteData>>(details, detailsFile);
    for (const auto& [sprite, detail] : known)
        if (std::ranges::find(items, sprite, &Item::name) == items.end())
            throw KeyNotFound(fmt::format("{}: there is no picture \"{}\"", detailsFile, sprite));
    Image whole(side, height);
    AtlasData atlas{.texture = name};
    for (const Item& item : items) {
        Draw(item, whole);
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
