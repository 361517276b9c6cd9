// Base class of everything that has an identity and can be destroyed: scene objects, components, assets.
//
// Only the owner keeps a pointer to such an object across calls. All others keep a `Ref`, 8 bytes that notice when the
// object was destroyed:
//
//     Ref<Transform> target;                      // empty
//     if (target) Follow(target->position());     // false once it is destroyed
//     target->position();                         // empty or dead: throws MissingObject
//
// Main thread only.
#pragma once

#include "engine/Common.h"

namespace engine {

// Returns a number that is never 0 or -1 and never reused. Plain singletons that need an identity number use it, too.
int NextInstanceId();

class Object {
public:
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object();

    int instanceId() const { return instanceId_; }
    virtual const std::string& name() const { return name_; }
    virtual void SetName(std::string name) { name_ = std::move(name); }
    // False from the moment the object is destroyed; its memory may last until the frame ends.
    bool alive() const { return slot_ != 0; }

protected:
    Object();
    // Makes every Ref to this object test as null.
    void EndLife();
    // Called by DestroyImmediate for objects that are neither scene objects nor components.
    virtual void Dispose() { EndLife(); }

private:
    friend void DestroyImmediate(Object& object);
    template <class T>
    friend class Ref;
    friend struct ObjectSlots;
    friend class TreeBuilder;

    std::string name_;
    int instanceId_;
    uint32_t slot_ = 0;
};

// The table in which a Ref looks up the object of its slot.
struct ObjectSlots {
    struct Slot {
        Object* object = nullptr;
        uint32_t generation = 0;
    };
    static constexpr uint32_t placeBits = 10;
    static Slot* slots;

    static uint32_t Take(Object* object);
    static void Free(uint32_t slot);
    static size_t Count();
    static uint32_t SlotOf(const Object& object) { return object.slot_; }
    [[noreturn]] static void ThrowMissing(bool everSet, const std::type_info& type);
};

// What Refs of all classes have in common.
class AnyRef {
public:
    // Returns false if the Ref is empty, but true if its object was destroyed.
    bool everSet() const { return slotAndPlace_ != 0; }
    uint32_t slot() const { return slotAndPlace_ >> ObjectSlots::placeBits; }
    bool isAlive() const {
        return ObjectSlots::slots[slot()].generation == generation_ && ObjectSlots::slots[slot()].object;
    }
    // Returns the object, whatever its class; null if the Ref is empty or the object destroyed.
    Object* object() const { return isAlive() ? ObjectSlots::slots[slot()].object : nullptr; }
    // Makes the Ref point at another object of exactly the same class.
    void MoveTo(const Object& twin) {
        slotAndPlace_ = ObjectSlots::SlotOf(twin) << ObjectSlots::placeBits | (slotAndPlace_ & placeMask);
        generation_ = ObjectSlots::slots[slot()].generation;
    }

protected:
    static constexpr uint32_t placeMask = (1u << ObjectSlots::placeBits) - 1;
    uint32_t slotAndPlace_ = 0;
    uint32_t generation_ = 0;
};

template <class T>
class Ref : public AnyRef {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) {
        if (!target) return;
        Object* object;
        if constexpr (std::is_base_of_v<Object, T>)
            object = const_cast<std::remove_const_t<T>*>(target);
        else
            object = dynamic_cast<Object*>(const_cast<std::remove_const_t<T>*>(target));
        Set(target, object);
    }
    template <class U>
        requires(!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>)
    Ref(const Ref<U>& other) {
        if (U* target = other.get())
            *this = Ref(static_cast<T*>(target));
        else {
            slotAndPlace_ = other.slotAndPlace_ & ~placeMask;
            generation_ = other.generation_;
        }
    }

    // Returns the object; null if the Ref is empty or the object destroyed.
    T* get() const noexcept {
        const ObjectSlots::Slot& slot = ObjectSlots::slots[slotAndPlace_ >> ObjectSlots::placeBits];
        if (slot.generation != generation_ || !slot.object) return nullptr;
        // The place is a signed number of 8-byte steps from the Object to its T part.
        intptr_t place =
            static_cast<int32_t>(slotAndPlace_ << (32 - ObjectSlots::placeBits)) >> (32 - ObjectSlots::placeBits);
        return reinterpret_cast<T*>(reinterpret_cast<char*>(slot.object) + place * 8);
    }
    T* operator->() const { return &**this; }
    T& operator*() const {
        T* target = get();
        if (!target) ObjectSlots::ThrowMissing(slotAndPlace_ != 0, typeid(T));
        return *target;
    }
    explicit operator bool() const noexcept { return get() != nullptr; }

    // Compares identities, so that a list can find and remove its dead entries. Every dead or empty Ref equals nullptr.
    template <class U>
    friend bool operator==(const Ref& a, const Ref<U>& b) {
        return a.identity() == b.identity();
    }
    friend bool operator==(const Ref& a, std::nullptr_t) { return !a; }
    uint64_t identity() const { return uint64_t(slotAndPlace_ >> ObjectSlots::placeBits) << 32 | generation_; }

private:
    template <class U>
    friend class Ref;

    void Set(const void* target, const Object* object) {
        if (!object || !object->slot_) return;
        intptr_t place = (static_cast<const char*>(target) - reinterpret_cast<const char*>(object)) / 8;
        assert(place >= -512 && place < 512 &&
               "an interface lies too far behind its object's members; name it earlier among the bases");
        slotAndPlace_ = object->slot_ << ObjectSlots::placeBits | (uint32_t(place) & placeMask);
        generation_ = ObjectSlots::slots[object->slot_].generation;
    }
};

template <class T>
Ref(T*) -> Ref<T>;

}  // namespace engine

template <class T>
struct std::hash<engine::Ref<T>> {
    size_t operator()(const engine::Ref<T>& ref) const { return std::hash<uint64_t>()(ref.identity()); }
};
