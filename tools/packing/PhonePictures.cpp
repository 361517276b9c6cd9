#include "tools/packing/PhonePictures.h"

#include "engine/core/Errors.h"
#include "engine/files/Checksum.h"
#include "engine/files/ZipReader.h"
#include "engine/json/Records.h"
#include "engine/render/Astc.h"
#include "engine/render/PictureSize.h"
#include "tools/packing/AllCores.h"
#include "tools/packing/fields/ContentIndex.h"

namespace packing {

using namespace engine;

namespace {

struct Painted {  // the part of a material that matters here
    std::map<std::string, std::string> textures;
    BOOST_DESCRIBE_CLASS(Painted, (), (textures), (), ())
};

bool IsLarge(const PackedAsset& picture) {
    constexpr int smallest = 256;
    const PictureSize size = ReadPictureSize(picture.bytes);
    return std::min(size.width, size.height) >= smallest;
}

// Returns the file from a packed bundle, or nothing.
std::optional<Bytes> Earlier(const fs::path& bundle, const std::string& file) {
    if (!fs::exists(bundle)) return {};
    try {
        const ZipReader zip = ZipReader::FromFile(bundle);
        if (const auto entry = zip.Find(file)) return zip.Read(*entry);
    } catch (const FormatError&) {  // a damaged bundle is packed anew
    }
    return {};
}

}  // namespace

void CompressForPhones(std::vector<BundleSource>& bundles, const std::vector<fs::path>& packed) {
    const ContentIndex index(bundles);
    std::set<const PackedAsset*> drawn;
    ForEachAsset(bundles, [&](const BundleSource& bundle, const PackedAsset& asset) {
        if (asset.kind != "material") return;
        const std::string texture = ReadJson<Painted>(AsText(asset.bytes)).textures["_MainTex"];
        drawn.insert(index.Find(bundle, texture, "texture").asset);
    });
    std::vector<std::pair<const std::string*, PackedAsset*>> chosen;  // with the name of its bundle
    ForEachAsset(bundles, [&](const BundleSource& bundle, PackedAsset& asset) {
        if (drawn.contains(&asset) && !asset.file.ends_with(".atlas.png") && IsLarge(asset))
            chosen.emplace_back(&bundle.name, &asset);
    });
    OnAllCores(chosen.size(), [&](size_t i) {
        auto& [bundle, picture] = chosen[i];
        // The checksum in the name tells whether the packed file was made from the same picture.
        picture->file += fmt::format(".{:08x}.astc", Crc32(picture->bytes));
        std::optional<Bytes> earlier;
        for (const fs::path& folder : packed)
            if (!earlier) earlier = Earlier(folder / *bundle, picture->file);
        picture->bytes = earlier ? std::move(*earlier) : AstcPicture::Encode(DecodeImage(picture->bytes));
    });
}

}  // namespace packing
