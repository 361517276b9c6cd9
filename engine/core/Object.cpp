#include "engine/core/Object.h"

#include <boost/core/demangle.hpp>

#include "engine/core/Errors.h"

namespace engine {
namespace {

constexpr uint32_t maxSlots = 1u << (32 - ObjectSlots::placeBits);

// Slot 0 belongs to no object: an empty Ref refers to it. The table moves in memory when it grows, so Refs always read
// through `ObjectSlots::slots`.
struct Table {
    std::vector<ObjectSlots::Slot> slots = std::vector<ObjectSlots::Slot>(1);
    std::vector<uint32_t> free;
};

Table& table() {
    static Table* table = new Table;
    return *table;
}

int lastInstanceId = 0;

}  // namespace

static constinit ObjectSlots::Slot nobody;
constinit ObjectSlots::Slot* ObjectSlots::slots = &nobody;  // lets static Refs be tested before any object exists

int NextInstanceId() {
    return ++lastInstanceId;
}

uint32_t ObjectSlots::Take(Object* object) {
    Table& all = table();
    uint32_t slot;
    if (!all.free.empty()) {
        slot = all.free.back();
        all.free.pop_back();
    } else {
        if (all.slots.size() == maxSlots) throw OverflowError("too many objects alive");
        slot = uint32_t(all.slots.size());
        all.slots.push_back({nullptr, 1});
        slots = all.slots.data();
    }
    slots[slot].object = object;
    return slot;
}

void ObjectSlots::Free(uint32_t slot) {
    slots[slot].object = nullptr;
    ++slots[slot].generation;
    table().free.push_back(slot);
}

size_t ObjectSlots::Count() {
    return table().slots.size();
}

void ObjectSlots::ThrowMissing(bool everSet, const std::type_info& type) {
    throw MissingObject(fmt::format("{} to {} was used",
                                    everSet ? "a reference to a destroyed object" : "an empty reference",
                                    boost::core::demangle(type.name())));
}

Object::Object() : instanceId_(NextInstanceId()), slot_(ObjectSlots::Take(this)) {}

Object::~Object() {
    EndLife();
}

void Object::EndLife() {
    if (slot_) ObjectSlots::Free(std::exchange(slot_, 0));
}

}  // namespace engine
