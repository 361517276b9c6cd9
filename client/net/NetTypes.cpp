#include "client/net/NetTypes.h"

#include "client/net/EntityAttribute.h"
#include "client/net/NetWorkProtocolParser.h"
#include "client/net/NetworkHelper.h"
#include "engine/lua/ScriptOffers.h"
#include "engine/lua/ScriptState.h"

namespace client {

// record.hp reads and writes the attribute, without a change event.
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
}

#undef ATTRIBUTE_PROPERTY

void BindNetTypes() {
    BindClass<monster_attr>();
    BindClass<actor_attr>();
    BindClass<NetPacket>();
    BindClass<NetworkHelper>();
    ScriptState::current().SetFunction("CS.SendNetPacket", &NetWorkProtocolParser::SendNetPacket);
}

}  // namespace client
