#include "client/net/NetTypes.h"

#include "client/frame/config/AppDataModel_Option.h"
#include "client/net/EntityAttribute.h"
#include "client/net/NetTCP.h"
#include "client/net/NetWorkProtocolParser.h"
#include "client/net/NetWorkService.h"
#include "client/net/NetworkHelper.h"
#include "engine/lua/ScriptOffers.h"
#include "engine/lua/ScriptState.h"

namespace client {

// Adds a property such as `record.hp`, which reads and writes an attribute without raising a change event.
#define ATTRIBUTE_PROPERTY(id, number, property, type) .Property<&Record::property, &Record::set_##property>(#property)

void RegisterNetTypes() {
    Register<NetAttributeBase>("NetAttributeBase")
        .Defaults("SetInt", false)
        .Defaults("SetUInt", false)
        .Defaults("SetLong", false)
        .Defaults("SetULong", false)
        .Defaults("SetByte", false)
        .Defaults("SetString", false)
        .Defaults("SetFloat", false)
        .Defaults("BatchSetInt", false)
        .Defaults("BatchSetUInt", false)
        .Defaults("BatchSetLong", false)
        .Defaults("BatchSetULong", false)
        .Property<&NetAttributeBase::keys>("keys");
    Register<EntityAttribute>("EntityAttribute");
    Register<otherPlayerbufferStruct>("otherPlayerbufferStruct")
        .Property<&otherPlayerbufferStruct::effectCount>("count");
    {
        using Record = entity_attr;
        Register<Record>("entity_attr") ENTITY_ATTRIBUTES(ATTRIBUTE_PROPERTY).Property<&Record::isRobot>("isRobot");
    }
    {
        using Record = creature_attr;
        Register<Record>("creature_attr") CREATURE_ATTRIBUTES(ATTRIBUTE_PROPERTY);
    }
    {
        using Record = monster_attr;
        Register<Record>("monster_attr") MONSTER_ATTRIBUTES(ATTRIBUTE_PROPERTY);
    }
    {
        using Record = actor_attr;
        Register<Record>("actor_attr") ACTOR_ATTRIBUTES(ATTRIBUTE_PROPERTY);
    }
    Register<NetPacket>("NetWorkUnit.NetPacket");
    Register<NetworkHelper>("Lua.NetworkHelper");
    OfferToScripts(BindNetTypes);
    using Option = AppDataModel_Option;
    Option::Offer("option.NetTCP.sendMethodType", NetTCP::sendMethodType);
    Option::Offer("option.NetTCP.maxSendBytesPerTick", NetTCP::maxSendBytesPerTick);
    Option::Offer("option.NetWorkService.maxNetPacketHandlePreTick", NetWorkService::maxNetPacketHandlingPreTick);
}

#undef ATTRIBUTE_PROPERTY

namespace {

// Returns a table with all values of the record, by attribute id. 64-bit integers are passed without loss.
ScriptTable GetData(const NetAttributeBase& record) {
    ScriptTable table = ScriptTable::New();
    for (auto& [id, value] : record.GetData())
        std::visit([&, id = id](const auto& plain) { table.Set(id, plain); }, value);
    return table;
}

ScriptTable GetTypeLookup(const NetAttributeBase& record) {
    ScriptTable table = ScriptTable::New();
    if (record.typelookup())
        for (auto [id, type] : *record.typelookup()) table.Set(id, int(type));
    return table;
}

// record:AddOnIntChangeEvent(function(id, new, old) ... end)
template <auto event>
void AddEvent(script::ClassBinding& record, const std::string& name) {
    using Signal = std::remove_reference_t<decltype(std::declval<NetAttributeBase&>().*event)>;
    using Listener = typename Signal::Listener;
    script::AddMember<NetAttributeBase>(
        record, ("Add" + name).c_str(),
        +[](NetAttributeBase& self, const Listener& listener) { (self.*event).AddUnique(listener); });
    script::AddMember<NetAttributeBase>(
        record, ("Remove" + name).c_str(),
        +[](NetAttributeBase& self, const Listener& listener) { (self.*event).Remove(listener); });
}

void AddAttributeStore(script::ClassBinding& record) {
    script::AddMember<NetAttributeBase>(record, "GetData", GetData);
    script::AddMember<NetAttributeBase>(record, "GetTypeLookup", GetTypeLookup);
    AddEvent<&NetAttributeBase::OnIntChangeEvent>(record, "OnIntChangeEvent");
    AddEvent<&NetAttributeBase::OnUIntChangeEvent>(record, "OnUIntChangeEvent");
    AddEvent<&NetAttributeBase::OnLongChangeEvent>(record, "OnLongChangeEvent");
    AddEvent<&NetAttributeBase::OnUlongChangeEvent>(record, "OnUlongChangeEvent");
    AddEvent<&NetAttributeBase::OnStringChangeEvent>(record, "OnStringChangeEvent");
    AddEvent<&NetAttributeBase::OnFloatChangeEvent>(record, "OnFloatChangeEvent");
}

}  // namespace

void BindNetTypes() {
    BindClass<NetAttributeBase>({}, AddAttributeStore);
    BindClass<EntityAttribute>(
        {}, [](script::ClassBinding& record) { script::AddProperty<&EntityAttribute::typeNumber>(record, "typeID"); });
    BindClass<otherPlayerbufferStruct>();
    BindClass<monster_attr>();
    BindClass<actor_attr>();
    BindClass<NetPacket>();
    BindClass<NetworkHelper>();
    ScriptState::current().SetFunction("CS.SendNetPacket", &NetWorkProtocolParser::SendNetPacket);
}

}  // namespace client
