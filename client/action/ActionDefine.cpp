#include "client/action/ActionDefine.h"

#include "engine/core/Errors.h"

namespace client {
namespace {

using TypeIndex = ActionDefine::TypeIndex;

struct Slot {
    std::string key;
    TypeIndex type;
};

TypeIndex TypeOfLetter(char letter) {
    switch (letter) {
        case 'B':
            return TypeIndex::eTypeBool;
        case 'F':
            return TypeIndex::eTypeFloat;
        case 'G':
            return TypeIndex::eTypeGameObject;
        case 'L':
            return TypeIndex::eTypeLong;
        case 'M':
            return TypeIndex::eTypeInt32List;
        case 'S':
            return TypeIndex::eTypeString;
        case 'V':
            return TypeIndex::eTypeVector3;
        default:
            return TypeIndex::eTypeInt32;
    }
}

const std::vector<Slot>& Slots() {
    static const std::vector<Slot> slots = [] {
        std::vector<Slot> made;
        boost::mp11::mp_for_each<boost::describe::describe_enumerators<ActionSharedVariables>>(
            [&](auto each) { made.push_back({std::string("#") + (each.name + 2), TypeOfLetter(each.name[0])}); });
        return made;
    }();
    return slots;
}

const Slot& SlotAt(int slot) {
    if (slot < 0 || size_t(slot) >= Slots().size())
        throw OutOfRange(fmt::format("action graph runs have no slot number {}", slot));
    return Slots()[slot];
}

}  // namespace

int ActionDefine::GetSharedVariablesIndex(std::string_view key) {
    static const std::unordered_map<std::string_view, int> index = [] {
        std::unordered_map<std::string_view, int> made;
        for (const Slot& slot : Slots()) made.emplace(slot.key, int(made.size()));
        return made;
    }();
    auto found = index.find(key);
    if (found == index.end()) throw KeyNotFound(fmt::format("action graph runs have no slot \"{}\"", key));
    return found->second;
}

const std::string& ActionDefine::GetSharedVariablesName(int slot) {
    return SlotAt(slot).key;
}
TypeIndex ActionDefine::GetSharedVariablesType(int slot) {
    return SlotAt(slot).type;
}

}  // namespace client
