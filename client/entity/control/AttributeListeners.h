// Notifies scripts of changes to an entity's attributes, even if the entity isn't in the world yet:
//
//     Lua.GameInterface.AddEntityEventListener(handle, 1, function(id, new, old) ... end, nil, nil, nil)
//
// For each handle with a listener, a separate attribute record is kept here and updated with the server's changes.
#pragma once

#include "client/net/EntityAttribute.h"
#include "engine/core/Delegate.h"

namespace client {

class AttributeListeners {
public:
    template <class T>
    using Listener = Delegate<void(int32_t id, T now, T before)>;

    // Adds listeners for changes of an entity's attributes, one for each type of number. `type` 0 stands for players,
    // other values for monsters. Logs a warning and does nothing if the handle already has a listener.
    static void AddEntityEventListener(int64_t handle, int type, const Listener<int32_t>& cbInt,
                                       const Listener<uint32_t>& cbUInt, const Listener<int64_t>& cbLong,
                                       const Listener<uint64_t>& cbUlong);
    static void RemoveEntityEventListener(int64_t handle) { EntityEventListeners.erase(handle); }

    // Passes changes sent by the server to the entity's listeners.
    static void OnAttributeChanged(int64_t handle, std::span<const attributeStruct> entries);
    // Returns the attribute types of "monster" or "actor" from the protocol description.
    static const AttributeTypes& TypesOf(const std::string& name);
    static void Clear() { EntityEventListeners.clear(); }

    BOOST_DESCRIBE_CLASS(AttributeListeners, (), (AddEntityEventListener, RemoveEntityEventListener), (), ())

private:
    static inline std::unordered_map<int64_t, CountedPtr<entity_attr>> EntityEventListeners;
};

}  // namespace client
