// What the chat's two kinds of lines share: the message they show, copies of it for the scripts, small marks, and when
// the line runs out.
//
//     box.SetMessageData(&message);      // filled; laid out late in the frame
//     box.Cleanup();                     // before it waits for its next message
#pragma once

#include "client/chat/records/ChatMessageBase.h"
#include "client/chat/records/VoiceTag.h"
#include "client/gui/lists/CSGUIChatBoxBaseTMP.h"

namespace client {

class ChatMessageBox : public CSGUIChatBoxBaseTMP {
public:
    Ref<Graphic> LvText, NameText;
    std::vector<Ref<Transform>> m_ChatMessageMarker;

    // Of the last message, for scripts.
    uint8_t luaChannelId = 0;
    std::string luaMsg, luaActorName, luaJson;
    double luaReceiveTime = 0;  // whole seconds since 1970
    int64_t luaActorID = 0;
    uint16_t luaActorLevel = 0;
    int luaIcon = 0, luaServerID = 0, luaJob = 0, luaVip = 0;
    std::vector<uint8_t> luaVipInfo;
    bool luaIsGuangBo = false, luaUseLianFuIcon = false, luaUseLianFuTxt = false;

    ChatStruct* chatMessageData() const override { return MessageData.get(); }
    void Cleanup() override;
    // By scale, so that what moves on them goes on. Throws for a mark that isn't there, when there are others.
    void SetChatMessageMarkerActive(int index, bool on);
    void SetGameObjectName();  // a new one, by which scripts find it

    // ---- for scripts, by these names
    CountedPtr<ChatStruct> message() const { return CountedPtr<ChatStruct>(chatMessageData()); }
    RectTransform* chatFieldRectTransform() const { return ChatBoxRectTransform.get(); }  // the whole box's
    Transform* icon() const { return m_Icon.get(); }
    static std::string VoiceRegex() { return VoiceTag::VoiceRegex; }
    void DOLayouEditorMode() {}

    void Awake() override;
    void Update() override;

    BOOST_DESCRIBE_CLASS(ChatMessageBox, (CSGUIChatBoxBaseTMP),
                         (LvText, NameText, m_ChatMessageMarker, luaChannelId, luaMsg, luaActorName, luaJson,
                          luaReceiveTime, luaActorID, luaActorLevel, luaIcon, luaServerID, luaJob, luaVip, luaVipInfo,
                          luaIsGuangBo, luaUseLianFuIcon, luaUseLianFuTxt, SetChatMessageMarkerActive,
                          SetGameObjectName, DOLayouEditorMode),
                         (), ())

protected:
    static void SetIcon(const Ref<CSGUIImage>& image, const std::string& name) {
        if (image) image->SetIcon(name);
    }
    static std::string Indent(float space, const std::string& text);
    // The picture of its channel; none for an unknown channel.
    static std::optional<std::string> ChannelIconOf(const ChatStruct& message);
    void CopyForScripts(const ChatStruct& message);

    CountedPtr<ChatStruct> MessageData;
};

}  // namespace client
