#include "tools/packing/fields/ContentIndex.h"

#include "engine/content/AssetKinds.h"
#include "engine/content/MeshData.h"
#include "engine/core/Type.h"
#include "engine/json/Json.h"
#include "engine/text/Text.h"

namespace packing {

using namespace engine;

namespace {

std::string KeyOf(std::string_view bundle, std::string_view kind, std::string_view name) {
    return fmt::format("{}:{}:{}", bundle, kind, ToLower(name));
}

}  // namespace

ContentIndex::ContentIndex(const std::vector<BundleSource>& bundles) {
    for (const BundleSource& bundle : bundles) {
        for (const PackedAsset& asset : bundle.assets) {
            assets_.emplace(KeyOf(bundle.name, asset.kind, asset.name), Found{&bundle, &asset});
            kinds_.insert(asset.kind);
        }
    }
}

ContentIndex::Found ContentIndex::Find(const BundleSource& from, std::string_view reference,
                                       std::string_view kind) const {
    if (reference.starts_with('@')) reference.remove_prefix(1);
    std::string_view bundle = from.name;
    if (size_t end = reference.find(".ab:"); end != reference.npos) {
        bundle = reference.substr(0, end + 3);
        reference.remove_prefix(end + 4);
    }
    auto found = assets_.find(KeyOf(bundle, kind, reference));
    return found == assets_.end() ? Found() : found->second;
}

ContentIndex::Found ContentIndex::FindFor(const std::type_info& wanted, const BundleSource& from,
                                          std::string_view reference) const {
    for (const std::string& kind : kinds_) {
        const Found found = Find(from, reference, kind);
        const AssetKind* known = found ? AssetKinds::Find(kind) : nullptr;
        if (!known) continue;
        const Type *own = Type::Find(found.asset->type), *base = Type::Find(wanted);
        if (wanted == typeid(Asset) || (own ? base && own->Is(*base) : known->Serves(wanted))) return found;
    }
    return {};
}

const boost::json::value& ContentIndex::Document(const PackedAsset& asset) {
    auto [place, isNew] = documents_.try_emplace(&asset);
    if (isNew) place->second = ParseJson(AsText(asset.bytes), asset.place);
    return place->second;
}

const Bounds& ContentIndex::BoundsOf(const PackedAsset& mesh) {
    auto [place, isNew] = bounds_.try_emplace(&mesh);
    if (isNew) place->second = MeshData::Read(mesh.bytes, mesh.place).bounds;
    return place->second;
}

}  // namespace packing
