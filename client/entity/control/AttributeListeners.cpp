#include "client/entity/control/AttributeListeners.h"

#include "client/net/NetWorkProtocolParser.h"

namespace client {

const AttributeTypes& AttributeListeners::TypesOf(const std::string& name) {
    if (const NetWorkProtocolInfo* protocol = NetWorkProtocolParser::Instance().netWorkProtocolInfo())
        if (auto found = protocol->attrstruct_typelookup.find(name); found != protocol->attrstruct_typelookup.end())
            return found->second;
    throw BadArgument(fmt::format("the protocol description has no attributes of \"{}\"", name));
}

void AttributeListeners::AddEntityEventListener(int64_t handle, int type, const Listener<int32_t>& cbInt,
                                                const Listener<uint32_t>& cbUInt, const Listener<int64_t>& cbLong,
                                                const Listener<uint64_t>& cbUlong) {
    if (EntityEventListeners.contains(handle))
        return LogWarning("AddEntityEventListener already listenered call remove first");
    CountedPtr<entity_attr> record;
    if (type != 0)
        record = EntityAttribute::Get<monster_attr>();
    else
        record = EntityAttribute::Get<actor_attr>();
    record->SetTypelookup(&TypesOf(type != 0 ? "monster" : "actor"));
    if (cbInt) record->OnIntChangeEvent.Add(cbInt);
    if (cbUInt) record->OnUIntChangeEvent.Add(cbUInt);
    if (cbLong) record->OnLongChangeEvent.Add(cbLong);
    if (cbUlong) record->OnUlongChangeEvent.Add(cbUlong);
    EntityEventListeners[handle] = record;
}

// Keeps the record alive during the call, because a listener may unregister itself, which releases the record.
void AttributeListeners::OnAttributeChanged(int64_t handle, std::span<const attributeStruct> entries) {
    auto found = EntityEventListeners.find(handle);
    if (found == EntityEventListeners.end()) return;
    const CountedPtr<entity_attr> record = found->second;
    record->OnAttributeChanged(entries);
}

}  // namespace client
