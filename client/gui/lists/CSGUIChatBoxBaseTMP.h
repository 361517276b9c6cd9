// One line of a message list, as the list sees it. The chat makes the kinds that there are: full ones with a head and a
// bubble, simple ones of a single line. Each comes from a template and goes back to a pool.
#pragma once

#include "client/gui/display/CSGUIImage.h"
#include "client/ui/text/TextMeshProOspreyChatBox.h"
#include "engine/text/DateTime.h"

namespace client {

class ChatStruct;  // a player's message, the chat's own

class CSGUIChatBoxBaseTMP : public Component {
public:
    int PrefabIndex = 0;  // of its template; the list's note
    Ref<RectTransform> ChatBoxRectTransform, m_ChatFieldRectTransform;
    Ref<TextMeshProOspreyChatBox> ChatField;
    Ref<Transform> m_Icon;        // the child "top", if none is set
    Ref<CSGUIImage> ChannelIcon;  // of the channel that it came by
    float LeftContentSpace = 0;   // where the text begins
    bool IsNobr = false;          // all on one line

    // Says that somebody plays on another server: by an icon, by a text, or both.
    Ref<CSGUIImage> LianFuIcon;
    int LianFuEmptySpace = 0;       // that the icon takes
    std::string LianfuChatIconStr;  // its name; {0} is the server's number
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
    virtual void DOLayout() {}  // after its text has changed; its height may follow
    virtual void Cleanup() {}   // before it goes to the pool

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

// When the lines below it were written.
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
