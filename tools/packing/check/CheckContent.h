// Refuses what the client would pass over without a word, and what players would see as a white beam or a door that
// stays shut: members that their class hasn't got, values that it can't read, names of assets, bundles and objects that
// aren't there, numbers without a row, cut files. What content may lawfully lack, because a script or another bundle
// can bring it, is a warning in the log. Where a member leads that is a plain number or text, its class's registration
// says (engine/core/Leads.h).
#pragma once

#include "engine/core/Errors.h"
#include "engine/json/Json.h"
#include "tools/packing/BundleFolder.h"
#include "tools/packing/check/FieldCheck.h"

namespace engine {
struct Lead;
}

namespace packing {

// `ownComponents`: those that the game's program adds to the client's, by their names. Throws FormatError with the file
// and the place in it.
void CheckContent(const std::vector<BundleSource>& bundles, const std::set<std::string>& ownComponents = {});

// For when all that the packer makes by itself is there: no field names an asset that isn't.
void CheckNamedAssets(const std::vector<BundleSource>& bundles, const std::set<std::string>& ownComponents = {});

// The parts of the first.
class KnownThings;
void CheckFields(const std::vector<BundleSource>& bundles, const std::set<std::string>& ownComponents,
                 const FieldCheck::Visitor& visitor = nullptr);
// From object to object.
void CheckReferences(const std::vector<BundleSource>& bundles, const std::set<std::string>& ownComponents,
                     const KnownThings& known);
void CheckMaterials(const std::vector<BundleSource>& bundles);
void CheckFiles(const std::vector<BundleSource>& bundles);  // meshes, sounds, scripts
void CheckMotion(const std::vector<BundleSource>& bundles, const std::set<std::string>& ownComponents);  // animators
void CheckTables(const std::vector<BundleSource>& bundles, const KnownThings& known);
void CheckShown(const std::vector<BundleSource>& bundles);  // rows that would show nothing
void CheckLinks(const std::vector<BundleSource>& bundles, const std::set<std::string>& ownComponents,
                const KnownThings& known);  // other names and numbers that lead somewhere
void CheckGlobals(const std::vector<BundleSource>& bundles, const std::set<std::string>& ownComponents);  // of scripts
void CheckSceneData(const std::vector<BundleSource>& bundles);
void CheckSettings(const std::vector<BundleSource>& bundles);                         // quality, emoticons
void CheckTexts(const std::vector<BundleSource>& bundles, const KnownThings& known);  // JSON that components read
void CheckCutScenes(const std::vector<BundleSource>& bundles);

// What a member's value leads to, also each of a list's, and any bundle's name. Without a lead: only that.
void FollowLink(const KnownThings& known, const engine::Lead* lead, engine::JsonReader& value);

inline bool IsScript(const PackedAsset& asset) {
    return asset.file.ends_with(".lua");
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
