// Base class of the chat's two kinds of lines. It has the message, copies of the message's data for scripts, markers,
// and the expiration time.
//
//     box.SetMessageData(&message);      // fills the line; the layout follows late in the frame
//     box.Cleanup();                     // before the line is reused for another message
#pragma once

#include "client/chat/records/ChatMessageBase.h"
#include "client/chat/records/VoiceTag.h"
#include "client/gui/lists/CSGUIChatBoxBaseTMP.h"

namespace client {

class ChatMessageBox : public CSGUIChatBoxBaseTMP {
public:
    Ref<Graphic> LvText, NameText;
    std::vector<Ref<Transform>> m_ChatMessageMarker;

    // Data of the last message, for scripts.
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
    // Shows or hides a marker. A hidden marker has a scale of 0, so that its animation continues. Throws if the index
    // is invalid, unless there are no markers at all.
    void SetChatMessageMarkerActive(int index, bool on);
    void SetGameObjectName();  // sets a new unique name, by which scripts find the object

    // ---- accessed by scripts under these names
    CountedPtr<ChatStruct> message() const { return CountedPtr<ChatStruct>(chatMessageData()); }
    // despite its name, the rectangle of the whole box
    RectTransform* chatFieldRectTransform() const { return ChatBoxRectTransform.get(); }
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
    // Returns the icon of the message's channel, or nullopt for an unknown channel.
    static std::optional<std::string> ChannelIconOf(const ChatStruct& message);
    void CopyForScripts(const ChatStruct& message);

    CountedPtr<ChatStruct> MessageData;
};

}  // namespace client
