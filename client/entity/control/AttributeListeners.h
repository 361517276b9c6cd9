// Lets scripts hear of an entity's attributes, even of one that isn't here yet:
//
//     Lua.GameInterface.AddEntityEventListener(handle, 1, function(id, new, old) ... end, nil, nil, nil)
//
// Each handle has a record of its own for that, which the server's changes reach, too.
#pragma once

#include "client/net/EntityAttribute.h"
#include "engine/core/Delegate.h"

namespace client {

class AttributeListeners {
public:
    template <class T>
    using Listener = Delegate<void(int32_t id, T now, T before)>;

    // Type 0: players, others: monsters. One that has a listener keeps it.
    static void AddEntityEventListener(int64_t handle, int type, const Listener<int32_t>& cbInt,
                                       const Listener<uint32_t>& cbUInt, const Listener<int64_t>& cbLong,
                                       const Listener<uint64_t>& cbUlong);
    static void RemoveEntityEventListener(int64_t handle) { EntityEventListeners.erase(handle); }

    // From the server.
    static void OnAttributeChanged(int64_t handle, std::span<const attributeStruct> entries);
    // By the protocol's description of "monster" or "actor".
    static const AttributeTypes& TypesOf(const std::string& name);
    static void Clear() { EntityEventListeners.clear(); }

    BOOST_DESCRIBE_CLASS(AttributeListeners, (), (AddEntityEventListener, RemoveEntityEventListener), (), ())

private:
    static inline std::unordered_map<int64_t, CountedPtr<entity_attr>> EntityEventListeners;
};

}  // namespace client
