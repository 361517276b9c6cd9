// Finds mistakes in the content that the client would ignore without a message, and that players would see as a missing
// effect or a door that stays shut: unknown members, values that can't be read, names of missing assets, bundles and
// objects, ids without a table row, and truncated files. If a script or another bundle may provide what is missing, the
// mistake is only logged as a warning. What a plain number or text refers to is declared at the registration of its
// class (engine/core/Leads.h).
#pragma once

#include "engine/core/Errors.h"
#include "engine/json/Json.h"
#include "tools/packing/BundleFolder.h"
#include "tools/packing/check/FieldCheck.h"

namespace engine {
struct Lead;
}

namespace packing {

// Checks all bundles. `ownComponents` are the names of component classes that only the game's own program registers.
// Throws FormatError with the file of the mistake and the place in it.
void CheckContent(const std::vector<BundleSource>& bundles, const std::set<std::string>& ownComponents = {});

// Checks that all assets exist that fields refer to. Called after the packer has added its own assets.
void CheckNamedAssets(const std::vector<BundleSource>& bundles, const std::set<std::string>& ownComponents = {});

// Warns about teleports that begin or end where nobody can walk. Called after the tile grids of the maps were created.
void CheckTeleports(const std::vector<BundleSource>& bundles);

// ---- the single checks, which CheckContent calls
class KnownThings;
void CheckFields(const std::vector<BundleSource>& bundles, const std::set<std::string>& ownComponents,
                 const FieldCheck::Visitor& visitor = nullptr);
// Checks references between objects.
void CheckReferences(const std::vector<BundleSource>& bundles, const std::set<std::string>& ownComponents,
                     const KnownThings& known);
void CheckMaterials(const std::vector<BundleSource>& bundles);
void CheckFiles(const std::vector<BundleSource>& bundles);  // meshes, textures, sounds, fonts, scripts
// Checks the names that animators and their clips refer to, such as parameters, states and bones.
void CheckMotion(const std::vector<BundleSource>& bundles, const std::set<std::string>& ownComponents);
void CheckTables(const std::vector<BundleSource>& bundles, const KnownThings& known);
void CheckShown(const std::vector<BundleSource>& bundles);  // finds table rows that would show nothing in the game
void CheckLinks(const std::vector<BundleSource>& bundles, const std::set<std::string>& ownComponents,
                const KnownThings& known);  // checks ids and names in fields, such as a sound's id
// Checks the global variables and the icons that scripts name.
void CheckGlobals(const std::vector<BundleSource>& bundles, const std::set<std::string>& ownComponents);
void CheckSceneData(const std::vector<BundleSource>& bundles);
void CheckSettings(const std::vector<BundleSource>& bundles);                         // quality tiers, emoticons
void CheckTexts(const std::vector<BundleSource>& bundles, const KnownThings& known);  // JSON that components read
void CheckCutScenes(const std::vector<BundleSource>& bundles);

// Checks that the thing exists to which a value, or each element of a list, refers. `lead` tells what kind of thing
// that is, such as a sound; if it is null, only names of bundles are checked.
void FollowLink(const KnownThings& known, const engine::Lead* lead, engine::JsonReader& value);

inline bool IsScript(const PackedAsset& asset) {
    return asset.file.ends_with(".lua");
}

// Returns whether an asset that `isOfKind` accepts contains these words.
bool Stands(const std::vector<BundleSource>& bundles, bool (*isOfKind)(const PackedAsset&), std::string_view words);

// Returns whether the text is a bundle's name. A bare ".ab", patterns and sentences aren't.
inline bool IsBundleName(std::string_view text) {
    return text.ends_with(".ab") && text.size() > 3 && text.find_first_of(" %{}*^$") == text.npos;
}

// Returns the number of the first line, counted from 1, on which the name occurs in quotes.
inline ptrdiff_t LineOf(std::string_view text, std::string_view name) {
    return std::ranges::count(text.substr(0, text.find(engine::QuoteJson(name))), '\n') + 1;
}

}  // namespace packing
