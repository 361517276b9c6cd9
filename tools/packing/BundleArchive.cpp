#include "tools/packing/BundleArchive.h"

#include "engine/content/Bundle.h"
#include "engine/files/Checksum.h"
#include "engine/files/ZipReader.h"
#include "engine/files/ZipWriter.h"
#include "engine/json/Records.h"

namespace packing {

using namespace engine;

namespace {

constexpr std::string_view indexName = "index.json";

struct Index {
    std::string bundle;
    std::vector<Bundle::Entry> assets;
    BOOST_DESCRIBE_CLASS(Index, (), (bundle, assets), (), ())
};

}  // namespace

BundleArchive::BundleArchive(const BundleSource& bundle) : bundle_(bundle) {
    Index index{bundle.name, {}};
    for (const PackedAsset& asset : bundle.assets)
        index.assets.push_back({asset.name, asset.kind, asset.file, asset.type});
    index_ = WriteJson(index, JsonStyle::Indented);
}

Bytes BundleArchive::Write(int level) const {
    ZipWriter zip(level);
    zip.Add(indexName, index_);
    for (const PackedAsset& asset : bundle_.assets) zip.Add(asset.file, asset.bytes);
    return zip.Finish();
}

bool BundleArchive::IsIn(const fs::path& packed) const {
    const ZipReader zip = ZipReader::FromFile(packed);
    const std::vector<ZipReader::Entry>& entries = zip.entries();
    const auto isSame = [](const ZipReader::Entry& entry, std::string_view name, ByteView content) {
        return entry.name == name && entry.size == content.size() && entry.crc == Crc32(content);
    };
    return entries.size() == bundle_.assets.size() + 1 && isSame(entries[0], indexName, AsBytes(index_)) &&
           std::equal(
               entries.begin() + 1, entries.end(), bundle_.assets.begin(),
               [&](const auto& entry, const PackedAsset& asset) { return isSame(entry, asset.file, asset.bytes); });
}

}  // namespace packing
