#include "engine/core/NamedOperation.h"

namespace engine {

void detail::AddNamed(const Type& type, const Operation& operation) {
    auto isThere = [&](const Operation& each) {
        return each.name == operation.name && each.parameters.size() == operation.parameters.size();
    };
    for (const Type& each : Type::All()) {
        if (!each.Is(type) || std::any_of(each.operations.begin(), each.operations.end(), isThere)) continue;
        const_cast<Type&>(each).operations.emplace_back(operation).offset = each.OffsetOf(type);
    }
}

}  // namespace engine
