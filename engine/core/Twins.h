// Maps originals to their copies while a tree is copied, so that references inside it can be made to lead to the copy's
// own parts. Indexed by the original's slot, which makes each look-up a single array access. Only one may exist at a
// time.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Type.h"

namespace engine {

class Twins {
public:
    Twins() { bySlot_.resize(std::max(bySlot_.size(), ObjectSlots::Count())); }
    ~Twins() {
        for (uint32_t slot : used_) bySlot_[slot] = nullptr;
        used_.clear();
    }
    Twins(const Twins&) = delete;

    void Add(const Object& original, Object& copy) {
        const uint32_t slot = ObjectSlots::SlotOf(original);
        bySlot_[slot] = &copy;
        used_.push_back(slot);
    }
    Object* Find(const AnyRef& ref) const {
        return ref.slot() < bySlot_.size() && ref.isAlive() ? bySlot_[ref.slot()] : nullptr;
    }
    size_t count() const { return used_.size(); }
    void ForEach(auto&& visit) const {
        for (uint32_t slot : used_) visit(*ObjectSlots::slots[slot].object, *bySlot_[slot]);
    }

    void TurnReferences(Component& copy) const {
        copy.type().ForEachReference(
            dynamic_cast<void*>(&copy),
            [](void* twins, const Type& type, void* reference) {
                static_cast<const Twins*>(twins)->Turn(type, reference);
            },
            const_cast<Twins*>(this), false);
    }

private:
    void Turn(const Type& type, void* reference) const {
        if (type.kind == Type::Kind::Reference) {
            auto& ref = *static_cast<AnyRef*>(reference);
            if (Object* twin = Find(ref)) ref.MoveTo(*twin);
        } else if (type.kind == Type::Kind::Any) {
            Turn(*static_cast<Variant*>(reference));
        }
    }
    void Turn(Variant& variant) const {
        if (auto* ref = std::get_if<Ref<Object>>(&variant.value())) {
            if (Object* twin = Find(*ref)) variant = twin;
        } else if (variant.isList()) {
            // a copy, since the copied variant still shares its list with the original
            Variant::List own = variant.list();
            for (Variant& each : own) Turn(each);
            variant = std::move(own);
        }
    }

    static inline std::vector<Object*> bySlot_;  // all null between copies
    static inline std::vector<uint32_t> used_;
};

}  // namespace engine
