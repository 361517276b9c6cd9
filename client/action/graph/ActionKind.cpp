/*
 * Keeps a table of node kinds, indexed by ActionType. Add fills an entry and sorts the node's
 * saved fields into variables and plain settings, each with its name, type and offset; Find hands
 * the entry out.
 */
#include "client/action/graph/ActionKind.h"

namespace client {
namespace {

std::array<ActionKind, ActionTypeCount>& Kinds() {
    static std::array<ActionKind, ActionTypeCount> kinds;
    return kinds;
}

template <class... T>
bool IsVariable(const Type& type) {
    // Compares exact types, so a plain int field is a setting while an ActionVariable of int is a
    // variable.
    return ((*type.info == typeid(ActionVariable<T>)) || ...);
}

}  // namespace

const ActionKind* ActionKind::Find(ActionType type) {
    if (size_t(type) >= ActionTypeCount) return nullptr;
    const ActionKind& kind = Kinds()[size_t(type)];
    // An entry without a make function was not registered and counts as absent.
    return kind.make ? &kind : nullptr;
}

void ActionKind::Add(ActionType type, const Type& nodeType, std::unique_ptr<Action> (*make)()) {
    // Adding a type again replaces its entry and starts with empty field lists.
    ActionKind& kind = Kinds()[size_t(type)] = {&nodeType, make, {}, {}};
    for (const FieldPlace& field : nodeType.savedFields()) {
        const bool isVariable =
            IsVariable<int32_t, bool, float, std::string, Vec3, int64_t, std::vector<int32_t>, Ref<engine::SceneObject>,
                       std::vector<Ref<engine::SceneObject>>>(*field.type);
        (isVariable ? kind.variables : kind.settings).push_back({field.name, field.type, field.offset});
    }
}

void ActionKind::ThrowUnknownSetting(const Type& type) {
    throw WrongType(fmt::format("graph files hold no {}", type.fullName));
}

}  // namespace client
