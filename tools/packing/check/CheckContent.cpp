#include "tools/packing/check/CheckContent.h"

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/json/Records.h"
#include "engine/math/Curve.h"
#include "engine/math/Gradient.h"
#include "tools/packing/check/KnownThings.h"

namespace packing {

using namespace engine;

template <class Key>
static void CheckOrder(JsonReader keys) {
    if (keys.Peek() != JsonReader::Kind::List) return;
    const JsonReader list = keys;
    std::vector<Key> all;
    ReadJson(keys, TypeOf<std::vector<Key>>(), &all);
    if (std::ranges::is_sorted(all, {}, &Key::time)) return;
    try {
        list.Fail("keys that aren't in the order of their times,");
    } catch (const FormatError& error) {
        LogWarning("{}", error.what());  // The game may still look right, so its author can go on.
    }
}

// Curves and gradients only find keys that are in the order of their times.
static void CheckKeys(const Type& owner, std::string_view field, JsonReader value) {
    if (&owner == &TypeOf<AnimationCurve>() && field == "keys") CheckOrder<Keyframe>(value);
    if (&owner == &TypeOf<Gradient>() && field == "colorKeys") CheckOrder<GradientColorKey>(value);
    if (&owner == &TypeOf<Gradient>() && field == "alphaKeys") CheckOrder<GradientAlphaKey>(value);
}

void CheckContent(const std::vector<BundleSource>& bundles, const std::set<std::string>& ownComponents) {
    CheckFields(bundles, ownComponents, CheckKeys);
    const KnownThings known(bundles);
    CheckReferences(bundles, ownComponents, known);
    CheckMaterials(bundles);
    CheckFiles(bundles);
    CheckMotion(bundles, ownComponents);
    CheckTables(bundles, known);
    CheckShown(bundles);
    CheckLinks(bundles, ownComponents, known);
    CheckGlobals(bundles, ownComponents);
    CheckSceneData(bundles);
    CheckSettings(bundles);
    CheckTexts(bundles, known);
    CheckCutScenes(bundles);
}

bool Stands(const std::vector<BundleSource>& bundles, bool (*isOfKind)(const PackedAsset&), std::string_view words) {
    return std::ranges::any_of(bundles, [&](const BundleSource& bundle) {
        return std::ranges::any_of(bundle.assets, [&](const PackedAsset& asset) {
            return isOfKind(asset) && engine::AsText(asset.bytes).find(words) != std::string_view::npos;
        });
    });
}

}  // namespace packing
