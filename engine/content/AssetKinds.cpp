#include "engine/content/AssetKinds.h"

#include "engine/content/Bundle.h"
#include "engine/core/Log.h"
#include "engine/core/Type.h"

namespace engine {

namespace {

// Workers use the kinds, too, so a kind stays at its address once it was added.
struct Kinds {
    std::mutex lock;
    std::deque<AssetKind> all;
    std::map<std::string, const AssetKind*, std::less<>> byName;
};
Kinds& kinds() {
    static auto* kinds = new Kinds;
    return *kinds;
}

}  // namespace

void AssetKinds::Add(AssetKind kind) {
    std::lock_guard guard(kinds().lock);
    const AssetKind& added = kinds().all.emplace_back(std::move(kind));
    kinds().byName[added.name] = &added;
}

const AssetKind* AssetKinds::Find(std::string_view name) {
    std::lock_guard guard(kinds().lock);
    auto found = kinds().byName.find(name);
    return found == kinds().byName.end() ? nullptr : found->second;
}

bool AssetKind::Serves(const std::type_info& wanted) const {
    if (*type == wanted) return true;
    const Type *own = Type::Find(*type), *base = Type::Find(wanted);
    return own && base && own->Is(*base);
}

Asset* AssetFile::Find(std::string_view reference, const std::type_info& wanted) {
    size_t colon = reference.rfind(':');
    Bundle* source = colon == reference.npos ? bundle.get() : Bundle::Find(reference.substr(0, colon));
    Asset* found = source ? source->Load(reference.substr(colon + 1), wanted) : nullptr;
    if (!found)
        LogWarning("{} refers to {} \"{}\", which {}", name, NameOf(wanted), reference,
                   source ? "is missing" : "belongs to a bundle that isn't open");
    return found;
}

}  // namespace engine
