// Reads the messages by which the server reports new entities, directly into attribute records.
#include "client/common/PlayerText.h"
#include "client/net/EntityOwner.h"
#include "client/net/IEntityReceiver.h"
#include "client/net/NetWorkProtocolParser.h"
#include "client/net/NetworkManager.h"
#include "client/net/eEntityType.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"

namespace client {

using Parser = NetWorkProtocolParser;

const Parser::Announcement Parser::announcements[5] = {
    {0, 2, "NonPlayerRecvAttr", &Parser::NonPlayerRecvAttr, false},
    {0, 3, "PlayerRecvAttr", &Parser::PlayerRecvAttr, true},
    {0, 4, "OtherPlayerRecvAttr", &Parser::OtherPlayerRecvAttr, false},
    {0, 52, "NonPlayerRecvAttr", &Parser::NonPlayerRecvAttr, true, TYPE_HUMAN_MONSTER},
    {15, 2, "NonPlayerRecvAttr", &Parser::NonPlayerRecvAttr, true, TYPE_DROPBAG, "dropitem"},
};

void Parser::Use(std::unique_ptr<NetWorkProtocolInfo> info) {
    _info = std::move(info);
    described_ = {};
    for (const Announcement& message : announcements) {
        Described& described = described_[size_t(&message - announcements)];
        described.record = _info ? _info->FindRecv(message.sid, message.pid) : nullptr;
        if (!described.record) continue;
        std::span<const ProtocelParams> fields = described.record->args;
        auto types = _info->attrstruct_typelookup.find(described.record->name);
        if (types != _info->attrstruct_typelookup.end()) described.types = &types->second;

        if (message.parse == &Parser::PlayerRecvAttr) {
            // The message begins with the fields of the attribute struct that has the same name as the message,
            // followed by the entity's name.
            auto head = _info->attrLookup.find(described.record->name);
            if (head == _info->attrLookup.end()) {
                LogError("ParsePlayerRecvAttr unable to find {}", std::exchange(described.record, nullptr)->name);
                continue;
            }
            described.head = AttributeLayout(head->second->args, false);
            described.fields = AttributeLayout(fields.subspan(std::min<size_t>(4, fields.size())), false);
        } else {
            auto isEnd = [](const ProtocelParams& field) { return field.subtype == eDataType::EndOfAttr; };
            fields = fields.first(size_t(std::find_if(fields.begin(), fields.end(), isEnd) - fields.begin()));
            described.fields = AttributeLayout(fields);
        }
    }
}

bool Parser::ParseAttr(uint8_t sid, uint8_t pid, NetPacket& packet) {
    for (const Announcement& message : announcements) {
        if (message.sid != sid || message.pid != pid) continue;
        CountedPtr<entity_attr> record = (this->*message.parse)(message, packet);
        if (record) SendEntityToLua(sid, pid, record);
        return true;
    }
    return false;
}

const Parser::Described* Parser::Find(const Announcement& message) const {
    const Described& described = described_[size_t(&message - announcements)];
    if (!described.record) {
        LogError("{} not sid {} pid {}", message.operation, message.sid, message.pid);
        return nullptr;
    }
    if (!described.types)
        throw KeyNotFound(
            fmt::format("protocol description has no attribute types for \"{}\"", described.record->name));
    return &described;
}

void Parser::ParseNonPlayerRecvAttr(const Described& described, NetPacket& packet, EntityAttribute& record,
                                    bool notbuff) {
    record.SetTypelookup(described.types);
    if (!described.fields.Read(packet, record)) return;
    for (int left = notbuff ? 0 : packet.ReadByte(); left > 0; --left)
        record.buffs.push_back(otherPlayerbufferStruct::Create(packet));
    NetworkManager::ExpectEnd(packet);
}

// Reads an entity that isn't a player. Returns its record if the scripts are to create the entity; otherwise the C++
// client creates it, and null is returned.
CountedPtr<entity_attr> Parser::NonPlayerRecvAttr(const Announcement& message, NetPacket& packet) {
    const Described* described = Find(message);
    if (!described) return nullptr;
    auto record = EntityAttribute::Get<monster_attr>();
    ParseNonPlayerRecvAttr(*described, packet, *record, message.notbuff);
    if (message.input_type >= 0) record->set_type(message.input_type);
    if (message.name) record->set_name(message.name);
    if (EntityOwner::IsNamedByPlayers(record->type())) record->set_name(PlayerText::Plain(record->name()));

    IEntityReceiver& world = IEntityReceiver::Instance();
    const int32_t type = record->type();
    std::optional<bool> inLua = world.CreateEntityInLua(type);
    if (!inLua) {
        LogError("unknown entity type {}", type);
        return nullptr;
    }
    if (type == TYPE_PET && EntityOwner::IsPlayer(&*record)) record->set_type(TYPE_PLAYER_PET);
    if (!*inLua) {
        world.SpawnAndAddCreature(record, type);
        return nullptr;
    }
    return record;
}

// Reads the local player's entity. The first values of its message have fixed positions.
CountedPtr<entity_attr> Parser::PlayerRecvAttr(const Announcement& message, NetPacket& packet) {
    const Described* described = Find(message);
    if (!described) return nullptr;
    auto record = EntityAttribute::Get<actor_attr>();
    record->SetTypelookup(described->types);
    record->set_handle(packet.ReadInt64());
    packet.ReadUShort();
    described->head.Read(packet, *record);
    record->set_name(packet.ReadString());
    described->fields.Read(packet, *record);
    NetworkManager::ExpectEnd(packet);
    return record;
}

CountedPtr<entity_attr> Parser::OtherPlayerRecvAttr(const Announcement& message, NetPacket& packet) {
    const Described* described = Find(message);
    if (!described) return nullptr;
    auto record = EntityAttribute::Get<actor_attr>();
    ParseNonPlayerRecvAttr(*described, packet, *record, false);
    record->set_name(PlayerText::Plain(record->name()));
    ParesEntityName(*record);
    if (!IEntityReceiver::Instance().CanEntityCreate(record)) return nullptr;
    return record;
}

void Parser::ParesEntityName(entity_attr& record) {
    size_t end = record.name().find('\\');
    if (end == std::string::npos) return;
    std::string name = record.name();
    record.set_name(name.substr(0, end));
    for (int32_t id = entity_def::C_ENTITY_NAME_POSTFIX - 1; end != std::string::npos; --id) {
        size_t start = end + 1;
        end = name.find('\\', start);
        record.SetString(id, std::string_view(name).substr(start, end - start));
    }
}

}  // namespace client
