// The attribute records of entities: an attribute store, the entity's buffs, and named properties for the attributes.
//
//     CountedPtr<monster_attr> monster = EntityAttribute::Get<monster_attr>();
//     monster->set_level(12);          // raises no change event
//     monster->hp();
//
// When the last reference to a record is released, the record loses its values and listeners and returns to its pool.
#pragma once

#include "client/net/AttributeIds.h"
#include "client/net/AttributeStructs.h"
#include "client/net/NetAttributeBase.h"
#include "client/net/Utils.h"

namespace client {

enum class EntityAttributeTypeID { none = 0, entity_attr = 1, creature_attr = 2, monster_attr = 3, actor_attr = 4 };

class EntityAttribute : public NetAttributeBase, public RefObject {
public:
    std::vector<CountedPtr<otherPlayerbufferStruct>> buffs;

    template <class T>
    static CountedPtr<T> Get();  // takes a record of type T, one of the classes below, from its pool

    virtual EntityAttributeTypeID typeID() const { return EntityAttributeTypeID::none; }
    int typeNumber() const { return int(typeID()); }  // `typeID` as a number, for scripts
    void OnRecycle() override;

    // Applies a change message and notifies the listeners.
    void OnAttributeChanged(std::span<const attributeStruct> entries);

    BOOST_DESCRIBE_CLASS(EntityAttribute, (NetAttributeBase), (buffs), (), ())

protected:
    // Read and write an attribute in the table for its type: signed numbers, unsigned numbers or texts.
    template <class T>
    decltype(auto) Read(int32_t id) const {
        if constexpr (std::is_same_v<T, std::string>)
            return GetString(id);
        else if constexpr (std::is_signed_v<T>)
            return T(GetLong(id));
        else
            return T(GetULong(id));
    }
    template <class T>
    void Write(int32_t id, const T& value) {
        if constexpr (std::is_same_v<T, std::string>)
            SetString(id, value);
        else if constexpr (std::is_signed_v<T>)
            SetLong(id, value);
        else
            SetULong(id, value);
    }
};

#define ATTRIBUTE_PROPERTY(id, number, property, type) \
    decltype(auto) property() const {                  \
        return Read<type>(Ids::id);                    \
    }                                                  \
    void set_##property(const type& value) {           \
        Write<type>(Ids::id, value);                   \
    }

class entity_attr : public EntityAttribute {
    using Ids = entity_def;

public:
    ENTITY_ATTRIBUTES(ATTRIBUTE_PROPERTY)
    bool isRobot() const { return is_robot() == 1; }

    // unscaled time of the last call of UpdateMovePosition(), in seconds; -1: never called
    float LastMoveStartTime = -1;

    void UpdateMovePosition(int32_t sx, int32_t sy, int32_t tx, int32_t ty);
    bool IsMoving() const;

    BOOST_DESCRIBE_CLASS(entity_attr, (EntityAttribute), (LastMoveStartTime, UpdateMovePosition, IsMoving), (), ())

    EntityAttributeTypeID typeID() const override { return EntityAttributeTypeID::entity_attr; }
    void OnRecycle() override;

protected:
    void DeleteSelf() override;
};

class creature_attr : public entity_attr {
    using Ids = creature_def;

public:
    CREATURE_ATTRIBUTES(ATTRIBUTE_PROPERTY)
    EntityAttributeTypeID typeID() const override { return EntityAttributeTypeID::creature_attr; }

    BOOST_DESCRIBE_CLASS(creature_attr, (entity_attr), (), (), ())

protected:
    void DeleteSelf() override;
};

class monster_attr final : public creature_attr {
    using Ids = monster_def;

public:
    MONSTER_ATTRIBUTES(ATTRIBUTE_PROPERTY)
    EntityAttributeTypeID typeID() const override { return EntityAttributeTypeID::monster_attr; }

    BOOST_DESCRIBE_CLASS(monster_attr, (creature_attr), (), (), ())

protected:
    void DeleteSelf() override;
};

class actor_attr final : public creature_attr {
    using Ids = actor_def;

public:
    ACTOR_ATTRIBUTES(ATTRIBUTE_PROPERTY)
    EntityAttributeTypeID typeID() const override { return EntityAttributeTypeID::actor_attr; }

    BOOST_DESCRIBE_CLASS(actor_attr, (creature_attr), (), (), ())

protected:
    void DeleteSelf() override;
};

#undef ATTRIBUTE_PROPERTY

}  // namespace client
