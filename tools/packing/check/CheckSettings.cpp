// The game's settings: tiers of quality, for all maps and for one, and emoticons by their numbers.
#include "client/render/quality/GameConfigAsset.h"
#include "client/render/quality/R4OQualitySettings.h"
#include "engine/core/Errors.h"
#include "engine/json/StrictRecords.h"
#include "tools/packing/check/CheckContent.h"
#include "tools/packing/fields/ContentIndex.h"

namespace packing {

using namespace engine;

namespace {

void CheckTiers(const PackedAsset& asset, const std::string& place) {
    JsonReader in(AsText(asset.bytes), place);
    in.BeginObject();
    in.NextMember();
    in.BeginObject();
    while (in.NextMember()) {
        if (in.key() != "settings") {
            in.Skip();
            continue;
        }
        in.BeginList();
        if (in.NextItem()) return;
    }
    throw FormatError(fmt::format("{}: there is no quality tier in it", place));
}

void CheckEmoticons(ContentIndex& index, const BundleSource& bundle, const PackedAsset& asset) {
    const boost::json::object& config = index.Document(asset).as_object().begin()->value().as_object();
    const boost::json::value* emoticons = config.if_contains("m_TextMeshProEmotNameLookupJson");
    if (!emoticons || !emoticons->is_string()) return;
    const std::string_view name = emoticons->get_string();
    const ContentIndex::Found found = index.Find(bundle, name, "text");
    if (!found) throw FormatError(fmt::format("{}: there is no \"{}\"", PlaceOf(bundle, asset), name));
    ReadJsonStrictly<std::map<int, client::Emot_Lookup>>(AsText(found.asset->bytes),
                                                         PlaceOf(*found.bundle, *found.asset));
}

}  // namespace

void CheckSettings(const std::vector<BundleSource>& bundles) {
    ContentIndex index(bundles);
    ForEachAsset(bundles, [&](const BundleSource& bundle, const PackedAsset& asset) {
        if (asset.type.ends_with("R4OQualitySettingsAsset")) CheckTiers(asset, PlaceOf(bundle, asset));
        if (asset.type.ends_with("GameConfigAsset")) CheckEmoticons(index, bundle, asset);
    });
}

}  // namespace packing
