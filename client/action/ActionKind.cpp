#include "client/action/ActionKind.h"

#include <typeindex>

namespace client {
namespace {

std::array<ActionKind, ActionTypeCount>& Kinds() {
    static std::array<ActionKind, ActionTypeCount> kinds;
    return kinds;
}

// Returns the type of the value if the field is an `ActionVariable`. Returns nothing for other fields.
std::optional<ActionDefine::TypeIndex> VariableType(const Type& field) {
    using TypeIndex = ActionDefine::TypeIndex;
    static const std::unordered_map<std::type_index, TypeIndex> types{
        {typeid(ActionVariable<int32_t>), TypeIndex::eTypeInt32},
        {typeid(ActionVariable<bool>), TypeIndex::eTypeBool},
        {typeid(ActionVariable<float>), TypeIndex::eTypeFloat},
        {typeid(ActionVariable<std::string>), TypeIndex::eTypeString},
        {typeid(ActionVariable<Vec3>), TypeIndex::eTypeVector3},
        {typeid(ActionVariable<int64_t>), TypeIndex::eTypeLong},
        {typeid(ActionVariable<std::vector<int32_t>>), TypeIndex::eTypeInt32List},
        {typeid(ActionVariable<Ref<engine::SceneObject>>), TypeIndex::eTypeGameObject},
        {typeid(ActionVariable<std::vector<Ref<engine::SceneObject>>>), TypeIndex::eTypeGameObject}};
    auto found = types.find(*field.info);
    return found == types.end() ? std::nullopt : std::optional(found->second);
}

}  // namespace

const ActionKind* ActionKind::Find(ActionType type) {
    if (size_t(type) >= ActionTypeCount) return nullptr;
    const ActionKind& kind = Kinds()[size_t(type)];
    return kind.make ? &kind : nullptr;
}

void ActionKind::Add(ActionType type, const Type& nodeType, std::unique_ptr<Action> (*make)()) {
    ActionKind& kind = Kinds()[size_t(type)] = {make, {}, {}};
    for (const FieldPlace& field : nodeType.savedFields()) {
        if (std::optional<ActionDefine::TypeIndex> variable = VariableType(*field.type))
            kind.variables.push_back({field.name, *variable, field.offset});
        else
            kind.settings.push_back({field.name, field.type, field.offset});
    }
}

void ActionKind::ThrowUnknownSetting(const Type& type) {
    throw WrongType(
        fmt::format("the setting of a node can't have the type {}: graph files don't support it", type.fullName));
}

}  // namespace client
