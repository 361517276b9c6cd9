#include "client/net/AttributeStructs.h"

#include "engine/core/Time.h"

namespace client {

template <class T>
static T Parsed(NetPacket& packet) {
    T record;
    record.Parse(packet);
    return record;
}

attributeStruct attributeStruct::Create(NetPacket& packet) {
    return Parsed<attributeStruct>(packet);
}
locationStruct locationStruct::Create(NetPacket& packet) {
    return Parsed<locationStruct>(packet);
}
awardStruct awardStruct::Create(NetPacket& packet) {
    return Parsed<awardStruct>(packet);
}
chatvipinfo chatvipinfo::Create(NetPacket& packet) {
    return Parsed<chatvipinfo>(packet);
}

void attributeStruct::Parse(NetPacket& packet) {
    attr_type = packet.ReadByte();
    attr_value = packet.ReadUInt();
}

void locationStruct::Parse(NetPacket& packet) {
    handle = packet.ReadInt64();
    x = packet.ReadInt();
    y = packet.ReadInt();
}

void locationStruct::Write(NetPacket& packet) const {
    packet.WriteInt64(handle);
    packet.WriteInt(x);
    packet.WriteInt(y);
}

void awardStruct::Parse(NetPacket& packet) {
    type = packet.ReadByte();
    id = packet.ReadInt();
    count = packet.ReadInt();
}

void chatvipinfo::Parse(NetPacket& packet) {
    type = packet.ReadByte();
    level = packet.ReadByte();
}

ObjectPool<otherPlayerbufferStruct>& otherPlayerbufferStruct::s_Pool() {
    static auto& pool = *new ObjectPool<otherPlayerbufferStruct>("otherPlayerbufferStruct");
    return pool;
}

void otherPlayerbufferStruct::DeleteSelf() {
    s_Pool().Recycle(std::unique_ptr<otherPlayerbufferStruct>(this));
}

CountedPtr<otherPlayerbufferStruct> otherPlayerbufferStruct::Create() {
    CountedPtr<otherPlayerbufferStruct> buff(s_Pool().Get().release());
    buff->src_handle = buff->buff_handle = buff->reset_time = buff->id = buff->attachmentCount = 0;
    buff->recv_time = 0;
    buff->interval = buff->layer = buff->level = buff->buffStatus = 0;
    buff->effects.clear();
    return buff;
}

CountedPtr<otherPlayerbufferStruct> otherPlayerbufferStruct::Create(NetPacket& packet) {
    CountedPtr<otherPlayerbufferStruct> buff(s_Pool().Get().release());
    buff->Parse(packet);
    return buff;
}

void otherPlayerbufferStruct::Parse(NetPacket& packet) {
    src_handle = packet.ReadInt64();
    buff_handle = packet.ReadInt64();
    id = packet.ReadInt();
    reset_time = packet.ReadInt64();
    interval = packet.ReadUShort();
    layer = packet.ReadByte();
    level = packet.ReadByte();
    uint8_t count = packet.ReadByte();
    attachmentCount = 0;
    effects.clear();
    for (int i = 0; i < count; ++i) {
        otherPlayerbufferStruct_Effect& effect = effects.emplace_back();
        effect.type = packet.ReadByte();
        effect.data_type = packet.ReadByte();
        effect.combi_data = packet.ReadUInt64();
        InitAttachment(effect);
    }
    buffStatus = packet.ReadByte();
    recv_time = Time::time();
}

void otherPlayerbufferStruct::InitAttachment(const otherPlayerbufferStruct_Effect& effect) {
    if (attachEffectWithLayer && attachEffectWithLayer(effect.type)) attachmentCount = int32_t(effect.combi_data);
}

float otherPlayerbufferStruct::GetRemainTime() const {
    float left = float(reset_time) * MSEC_TO_SEC;
    if (reset_time < 0) return left;
    return std::max(0.f, buffStatus == 1 ? left : left - (Time::time() - recv_time));
}

}  // namespace client
