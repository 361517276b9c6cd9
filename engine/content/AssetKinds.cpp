#include "engine/content/AssetKinds.h"

#include "engine/content/Bundle.h"
#include "engine/core/Log.h"
#include "engine/core/Type.h"

namespace engine {

static std::map<std::string, AssetKind, std::less<>>& kinds() {
    static auto* kinds = new std::map<std::string, AssetKind, std::less<>>;
    return *kinds;
}

void AssetKinds::Add(AssetKind kind) {
    kinds().insert_or_assign(kind.name, kind);
}

const AssetKind* AssetKinds::Find(std::string_view name) {
    auto found = kinds().find(name);
    return found == kinds().end() ? nullptr : &found->second;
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
                   source ? "is missing" : "lies in no open bundle");
    return found;
}

}  // namespace engine
