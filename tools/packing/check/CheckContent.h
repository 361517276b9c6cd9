// Refuses what the client would pass over without a word, and what players would see as a white beam or a door that
// stays shut: members that their class hasn't got, values that it can't read, names of assets, bundles and objects that
// aren't there, numbers without a row, cut files. What content may lawfully lack, because a script or another bundle
// can bring it, is a warning in the log, and so is whatever scripts name. A new member that names something by a plain
// number or text gets a line in CheckLinks.cpp.
#pragma once

#include "engine/json/Json.h"
#include "tools/packing/BundleFolder.h"

namespace packing {

// `ownComponents`: those that the game's program adds to the client's, by their names. Throws FormatError with the file
// and the place in it.
void CheckContent(const std::vector<BundleSource>& bundles, const std::set<std::string>& ownComponents = {});

// For when all that the packer makes by itself is there: no field names an asset that isn't.
void CheckNamedAssets(const std::vector<BundleSource>& bundles, const std::set<std::string>& ownComponents = {});

// The parts of the first.
void CheckFields(const std::vector<BundleSource>& bundles, const std::set<std::string>& ownComponents);
void CheckReferences(const std::vector<BundleSource>& bundles);  // from object to object
void CheckNeeds(const std::vector<BundleSource>& bundles);       // members that can't be left out
void CheckMaterials(const std::vector<BundleSource>& bundles);
void CheckFiles(const std::vector<BundleSource>& bundles);  // meshes, sounds, scripts
void CheckMotion(const std::vector<BundleSource>& bundles, const std::set<std::string>& ownComponents);  // animators
void CheckTables(const std::vector<BundleSource>& bundles);
void CheckShown(const std::vector<BundleSource>& bundles);  // rows that would show nothing
void CheckLinks(const std::vector<BundleSource>& bundles);  // other names and numbers that lead somewhere
void CheckScripts(const std::vector<BundleSource>& bundles, const std::set<std::string>& ownComponents);  // their names
void CheckSceneData(const std::vector<BundleSource>& bundles);
void CheckSettings(const std::vector<BundleSource>& bundles);  // quality, emoticons
void CheckTexts(const std::vector<BundleSource>& bundles);     // JSON that components read
void CheckCutScenes(const std::vector<BundleSource>& bundles);

// The names by which maps can ask for quality tiers of their own.
std::set<std::string> MapsOwnTiers(const std::vector<BundleSource>& bundles);

// How messages name an asset.
inline std::string PlaceOf(const BundleSource& bundle, const PackedAsset& asset) {
    return bundle.name + "/" + asset.file;
}

// Whether some file of a kind has these very words.
bool Stands(const std::vector<BundleSource>& bundles, bool (*isOfKind)(const PackedAsset&), std::string_view words);

// Not only the end of one, ".ab", a pattern, or a sentence.
inline bool IsBundleName(std::string_view text) {
    return text.ends_with(".ab") && text.size() > 3 && text.find_first_of(" %{}*^$") == text.npos;
}

// The line on which a name first stands in quotes.
inline ptrdiff_t LineOf(std::string_view text, std::string_view name) {
    return std::ranges::count(text.substr(0, text.find(engine::QuoteJson(name))), '\n') + 1;
}

}  // namespace packing
