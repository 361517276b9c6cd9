// Writes and reads message bodies by their field types. Inside a message, one byte with the length precedes each list.
#pragma once

#include "client/net/AttributeStructs.h"
#include "client/net/NetworkManager.h"
#include "engine/core/Errors.h"

namespace client::Protocols {

template <class T>
struct List {};  // a list; receiving it replaces the content of the caller's list
template <class T>
struct Added {};  // a list whose received elements are appended to the caller's list
// Received like a List, but the number of elements is an int32 instead of a byte.
template <class T>
struct Many {};
// Field type for a list of changed attributes. They are received into one list that all such messages share; its
// content is valid until the next such message is read.
struct AttributeChanges {};

// Defines how a field type is passed, written and read.
template <class T>
struct Field {
    using Sent = const T&;
    using Received = T&;
};
template <class T>
struct Field<List<T>> {
    using Sent = std::span<const T>;
    using Received = std::vector<T>&;
};
template <class T>
struct Field<Added<T>> : Field<List<T>> {};
template <class T>
struct Field<Many<T>> : Field<List<T>> {};
template <>
struct Field<AttributeChanges> {
    using Received = std::span<const attributeStruct>&;
};

template <std::integral T>
void Write(NetPacket& packet, T value) {
    packet.Write(value);
}
inline void Write(NetPacket& packet, const std::string& value) {
    packet.WriteString(value);
}
inline void Write(NetPacket& packet, const locationStruct& value) {
    value.Write(packet);
}
template <class T>
void Write(NetPacket& packet, std::span<const T> list) {
    if (list.size() > 255) throw BadArgument(fmt::format("{} elements are too many for a message", list.size()));
    packet.WriteByte(uint8_t(list.size()));
    for (const T& element : list) Write(packet, element);
}

template <std::integral T>
void Read(NetPacket& packet, T& value) {
    value = packet.Read<T>();
}
inline void Read(NetPacket& packet, std::string& value) {
    value = packet.ReadString();
}
inline void Read(NetPacket& packet, awardStruct& value) {
    value.Parse(packet);
}
inline void Read(NetPacket& packet, attributeStruct& value) {
    value.Parse(packet);
}
inline void Read(NetPacket& packet, CountedPtr<otherPlayerbufferStruct>& value) {
    value = otherPlayerbufferStruct::Create(packet);
}
template <class T>
void ReadList(NetPacket& packet, std::vector<T>& list) {
    for (int left = packet.ReadByte(); left > 0; --left) Read(packet, list.emplace_back());
}

template <uint8_t system, uint8_t message, class... T>
struct SendCodec {
    void operator()(typename Field<T>::Sent... values) const {
        PacketHolder packet = NetworkManager::Instance().CreatePacket(system, message);
        (Write(*packet, values), ...);
        NetworkManager::Instance().SendPacket(std::move(packet));
    }
};

template <class... T>
struct RecvCodec {
    void operator()(NetPacket& packet, typename Field<T>::Received... values) const {
        (ReadOne(packet, static_cast<T*>(nullptr), values), ...);
        NetworkManager::ExpectEnd(packet);
    }

private:
    template <class E>
    static void ReadOne(NetPacket& packet, E*, E& value) {
        Read(packet, value);
    }
    template <class E>
    static void ReadOne(NetPacket& packet, List<E>*, std::vector<E>& list) {
        list.clear();
        ReadList(packet, list);
    }
    template <class E>
    static void ReadOne(NetPacket& packet, Added<E>*, std::vector<E>& list) {
        ReadList(packet, list);
    }
    template <class E>
    static void ReadOne(NetPacket& packet, Many<E>*, std::vector<E>& list) {
        list.clear();
        const int count = packet.ReadInt();
        if (count < 0 || size_t(count) > packet.rest().size() / sizeof(E))
            throw FormatError(
                fmt::format("message {}.{} has no room for {} elements", packet.SysId, packet.MsgId, count));
        for (int i = 0; i < count; ++i) Read(packet, list.emplace_back());
    }
    static void ReadOne(NetPacket& packet, AttributeChanges*, std::span<const attributeStruct>& changes) {
        static auto& shared = *new std::vector<attributeStruct>;
        shared.clear();
        ReadList(packet, shared);
        changes = shared;
    }
};

}  // namespace client::Protocols
