// Converts messages to attributes and script calls, and script calls to messages, by the protocol description. Main
// thread.
//
//     NetWorkProtocolParser& parser = NetWorkProtocolParser::Instance();
//     parser.Init();                                             // from now on, packets are passed to `Parse`
//     parser.Load("config/protocol/protocols.bytes");
//
// The scripts receive each message that the protocol description contains as one call OnRecvPacket(sid, pid, ...): up
// to five fields as arguments, more as one list. When the server reports a new entity, they receive OnRecvPacket(sid,
// pid, handle, name, id, type, record, handleText).
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/net/AttributeLayout.h"
#include "client/net/EntityAttribute.h"
#include "engine/lua/ScriptHandle.h"

namespace client {

class NetWorkProtocolParser : public Singleton<NetWorkProtocolParser> {
public:
    static constexpr const char* cDataPath = "config/protocol/protocols.bytes";

    // Loads the protocol description. If the file is missing, an error is logged, and no message is passed to the
    // scripts. Throws if the file is damaged.
    void Load(const std::string& fileName);
    void Use(std::unique_ptr<NetWorkProtocolInfo> info);
    const NetWorkProtocolInfo* netWorkProtocolInfo() const { return _info.get(); }

    // Binds the parser to the scripts and registers it as the receive hook of the connection manager.
    void Init();
    bool isBound() const { return bool(_OnRecvPacket); }
    void OnLuaQuit();

    // Passes a message to the scripts. Returns true if it was handled. Throws ScriptError if the script fails.
    bool Parse(uint8_t sid, uint8_t pid, NetPacket& packet, bool& IsExpensivePacket);

    // The script function CS.SendNetPacket(sid, mid, index, values...). C++ exceptions become script errors.
    static int SendNetPacket(lua_State* state);

    // Handles the five messages by which the server reports a new entity; returns false for all others.
    bool ParseAttr(uint8_t sid, uint8_t pid, NetPacket& packet);

    // Moves the part after a backslash in the name to an attribute of its own: "Guard\Elite" becomes "Guard" and
    // "Elite".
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

    // What the protocol description says about one of the messages that report a new entity. It is looked up only once.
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

    void ParseOnePass(const PFunction& message, NetPacket& packet);
    void SendEntityToLua(uint8_t sid, uint8_t pid, const CountedPtr<entity_attr>& record);

    std::unique_ptr<NetWorkProtocolInfo> _info;
    ScriptFunction _OnRecvPacket;
    std::array<Described, 5> described_;
};

}  // namespace client
