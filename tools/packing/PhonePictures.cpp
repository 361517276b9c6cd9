#include "tools/packing/PhonePictures.h"

#include "engine/core/Errors.h"
#include "engine/files/Checksum.h"
#include "engine/files/ZipReader.h"
#include "engine/json/Records.h"
#include "engine/render/Astc.h"
#include "engine/render/PictureSize.h"
#include "engine/render/ShaderSource.h"
#include "tools/packing/AllCores.h"
#include "tools/packing/fields/ContentIndex.h"

namespace packing {

using namespace engine;

namespace {

struct Painted {  // the part of a material that matters here
    std::string shader;
    std::map<std::string, std::string> textures;
    BOOST_DESCRIBE_CLASS(Painted, (), (shader, textures), (), ())
};

// Where assets list their lightmaps: scenes, and data assets with those of another time of day.
constexpr const char* lightmapLists[] = {"/lightmaps/maps",
                                         "/R4OSupport.R4OLightmapDataScriptableObject/m_R4OLightmapData"};

struct Use {  // what a picture is used for, in all places together
    bool isDrawn = false, isExact = false, isLight = false;
};

// Finds the pictures of materials and lightmaps.
class PictureUses {
public:
    explicit PictureUses(const std::vector<BundleSource>& bundles) : index_(bundles) {
        ForEachAsset(bundles, [&](const BundleSource&, const PackedAsset& asset) {
            if (asset.kind != "shader") return;
            const ShaderSource shader = ShaderSource::Parse(AsText(asset.bytes), asset.place);
            for (const ShaderProperty& property : shader.properties)
                properties_[{shader.name, property.name}] = {.isExact = property.isExact,
                                                             .isLight = property.plainTexture == "normal"};
        });
        ForEachAsset(bundles, [&](const BundleSource& bundle, const PackedAsset& asset) {
            if (asset.kind == "material") AddMaterial(bundle, ReadJson<Painted>(AsText(asset.bytes)));
            if (asset.kind == "scene" || asset.kind == "data") AddLightmaps(bundle, index_.Document(asset));
        });
    }

    Use Of(const PackedAsset& picture) const {
        const auto found = uses_.find(&picture);
        return found == uses_.end() ? Use() : found->second;
    }

private:
    void Add(const BundleSource& bundle, std::string_view texture, const Use& use) {
        Use& all = uses_[index_.Find(bundle, texture, "texture").asset];
        all = {true, all.isExact || use.isExact, all.isLight || use.isLight};
    }
    void AddMaterial(const BundleSource& bundle, const Painted& material) {
        for (const auto& [property, texture] : material.textures)
            Add(bundle, texture, properties_[{material.shader, property}]);
    }
    void AddLightmaps(const BundleSource& bundle, const boost::json::value& document) {
        for (const char* list : lightmapLists) {
            boost::system::error_code missing;
            const boost::json::value* lightmaps = document.find_pointer(list, missing);
            if (!lightmaps || lightmaps->is_null()) continue;
            for (const boost::json::value& lightmap : lightmaps->as_array())
                for (const auto& [member, texture] : lightmap.as_object())
                    if (texture.is_string()) Add(bundle, texture.get_string(), {.isLight = true});
        }
    }

    ContentIndex index_;
    std::map<std::pair<std::string, std::string>, Use> properties_;  // by the names of the shader and the property
    std::map<const PackedAsset*, Use> uses_;
};

bool IsLarge(const PackedAsset& picture) {
    constexpr int smallest = 256;
    const PictureSize size = ReadPictureSize(picture.bytes);
    return std::min(size.width, size.height) >= smallest;
}

// Returns the file from a packed bundle, or nothing.
std::optional<Bytes> FileIn(const fs::path& bundle, const std::string& file) {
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
    struct Chosen {
        PackedAsset& picture;
        const std::string& bundle;
        PixelFormat format;
        bool isLight;
    };
    std::vector<Chosen> chosen;
    const PictureUses uses(bundles);
    ForEachAsset(bundles, [&](const BundleSource& bundle, PackedAsset& asset) {
        const bool isAtlas = asset.file.ends_with(".atlas.png");
        const Use use = uses.Of(asset);
        if ((isAtlas || use.isDrawn) && !use.isExact && IsLarge(asset))
            chosen.push_back({asset, bundle.name, isAtlas ? AstcPicture::fine : AstcPicture::format, use.isLight});
    });
    OnAllCores(chosen.size(), [&](size_t i) {
        const auto& [picture, bundle, format, isLight] = chosen[i];
        // The checksum in the name tells whether a packed file was made from the same picture. ".quick" marks those that aren't
        // good enough for lightmaps and normal maps; earlier packers named all without it, and nobody downloads these again.
        const std::string name = fmt::format("{}.{:08x}", picture.file, Crc32(picture.bytes));
        std::vector<std::string> usable{name + ".astc"};
        if (!isLight) usable.insert(usable.begin(), name + ".quick.astc");
        picture.file = usable[0];
        std::optional<Bytes> made;
        for (const fs::path& folder : packed)
            for (const std::string& file : usable)
                if (!made && (made = FileIn(folder / bundle, file))) picture.file = file;
        picture.bytes = made ? std::move(*made) : AstcPicture::Encode(DecodeImage(picture.bytes), format, isLight);
    });
}

}  // namespace packing
