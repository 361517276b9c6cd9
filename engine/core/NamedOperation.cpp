#include "engine/core/NamedOperation.h"

namespace engine {

void detail::AddNamed(const Type& type, std::string_view name, size_t parameters,
                      const std::function<void(Type& type)>& add) {
    auto isThere = [&](const Type& where) {
        return std::any_of(where.operations.begin(), where.operations.end(), [&](const Operation& each) {
            return each.name == name && each.parameters.size() == parameters;
        });
    };
    if (isThere(type)) return;  // registered before
    add(const_cast<Type&>(type));
    const Operation added = type.operations.back();
    for (const Type& each : Type::All()) {
        if (&each == &type || !each.Is(type) || isThere(each)) continue;
        const_cast<Type&>(each).operations.emplace_back(added).offset += each.OffsetOf(type);
    }
}

}  // namespace engine
