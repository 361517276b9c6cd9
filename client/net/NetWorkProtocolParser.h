// Turns received messages into attributes and script calls by the protocol description. Main thread.
//
//     NetWorkProtocolParser::Instance().Load("config/protocol/protocols.bytes");
#pragma once

#include "client/common/Singleton.h"
#include "client/net/AttributeLayout.h"
#include "client/net/EntityAttribute.h"

namespace client {

class NetWorkProtocolParser : public Singleton<NetWorkProtocolParser> {
public:
    static constexpr const char* cDataPath = "config/protocol/protocols.bytes";

    // A missing file is logged; all messages then count as undescribed. Throws when the file is damaged.
    void Load(const std::string& fileName);
    void Use(std::unique_ptr<NetWorkProtocolInfo> info);
    const NetWorkProtocolInfo* netWorkProtocolInfo() const { return _info.get(); }

    // Takes the five messages that announce entities; false for others.
    bool ParseAttr(uint8_t sid, uint8_t pid, NetPacket& packet);

    // Receives announced entities whose kind the scripts make.
    std::function<void(uint8_t sid, uint8_t pid, const CountedPtr<entity_attr>&)> sendEntityToLua;

    // Moves what follows a backslash in the name to attributes of its own: "Guard\Elite" -> "Guard" and "Elite".
    static void ParesEntityName(entity_attr& record);

private:
    struct Announcement {
        uint8_t sid, pid;
        const char* operation;  // for the log
        CountedPtr<entity_attr> (NetWorkProtocolParser::*parse)(const Announcement&, NetPacket&);
        bool notbuff;
        int32_t input_type = -1;
        const char* name = nullptr;
    };
    static const Announcement announcements[5];

    // Made once for each announcement.
    struct Described {
        const PFunction* record = nullptr;
        const AttributeTypes* types = nullptr;
        AttributeLayout head, fields;
    };

    const Described* Find(const Announcement& message) const;
    CountedPtr<entity_attr> NonPlayerRecvAttr(const Announcement& message, NetPacket& packet);
    CountedPtr<entity_attr> PlayerRecvAttr(const Announcement& message, NetPacket& packet);
    CountedPtr<entity_attr> OtherPlayerRecvAttr(const Announcement& message, NetPacket& packet);
    void ParseNonPlayerRecvAttr(const Described& described, NetPacket& packet, EntityAttribute& record, bool notbuff);

    std::unique_ptr<NetWorkProtocolInfo> _info;
    std::array<Described, 5> described_;
};

}  // namespace client
