// A line of a message list. The chat defines the actual kinds: full ones with a portrait and a bubble, and simple ones
// with a single line. Lines are copies of templates and are pooled.
#pragma once

#include "client/gui/display/CSGUIImage.h"
#include "client/ui/text/TextMeshProOspreyChatBox.h"
#include "engine/text/DateTime.h"

namespace client {

class ChatStruct;  // a player's message; defined by the chat

class CSGUIChatBoxBaseTMP : public Component {
public:
    int PrefabIndex = 0;  // index of its template, set by the list
    Ref<RectTransform> ChatBoxRectTransform, m_ChatFieldRectTransform;
    Ref<TextMeshProOspreyChatBox> ChatField;
    Ref<Transform> m_Icon;        // the message's icon, for scripts; defaults to the child "top"
    Ref<CSGUIImage> ChannelIcon;  // icon of the message's channel
    float LeftContentSpace = 0;   // indent of the text
    bool IsNobr = false;          // no line breaks

    // Marks players of other servers by an icon, by a text, or by both.
    Ref<CSGUIImage> LianFuIcon;
    int LianFuEmptySpace = 0;       // width reserved for `LianFuIcon`
    std::string LianfuChatIconStr;  // name of the icon for players of other servers; {0} is the server's number
    bool UseLianFuIcon = false, UseLianFuTxt = false;

    std::optional<DateTime> ExpirationTime;
    bool needCheckExpiration = false;

    virtual bool isFullBox() const { return false; }
    virtual std::string text() const { return ChatField ? ChatField->text() : ""; }
    virtual void SetText(const std::string& text) {
        if (ChatField) ChatField->SetText(text);
    }
    virtual ChatStruct* chatMessageData() const { return nullptr; }
    virtual void SetMessageData(ChatStruct* message) {}
    virtual void DOLayout() {}  // called after the text has changed; may change the height
    virtual void Cleanup() {}   // clears the line's data before it returns to the pool

    void Awake() override {
        ChatBoxRectTransform = &RectTransform::Of(sceneObject());
        if (ChatField) m_ChatFieldRectTransform = &ChatField->rectTransform();
        if (!m_Icon) m_Icon = transform().Find("top");
    }

    BOOST_DESCRIBE_CLASS(CSGUIChatBoxBaseTMP, (Component),
                         (PrefabIndex, ChatBoxRectTransform, m_ChatFieldRectTransform, ChatField, m_Icon, ChannelIcon,
                          LeftContentSpace, IsNobr, LianFuIcon, LianFuEmptySpace, LianfuChatIconStr, UseLianFuIcon,
                          UseLianFuTxt, needCheckExpiration, text, SetText, DOLayout, Cleanup),
                         (), ())
};

// A line with the time of the messages below it.
class ChatTimeScript : public CSGUIChatBoxBaseTMP {
public:
    void ChangeText(const std::string& text) { SetText(fmt::format("<color=#BA5F00>{}</color>", text)); }
    void DOLayout() override { ChatBoxRectTransform->SetSizeDelta({500, 28}); }
    void Awake() override {
        CSGUIChatBoxBaseTMP::Awake();
        if (m_ChatFieldRectTransform) m_ChatFieldRectTransform->SetAnchoredPosition({0, 25});
    }
    BOOST_DESCRIBE_CLASS(ChatTimeScript, (CSGUIChatBoxBaseTMP), (ChangeText), (), ())
};

}  // namespace client
