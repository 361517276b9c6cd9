// A message as a speech bubble: the sender's portrait, name and level, and the text in a bubble that fits it. A voice
// message also has a bar that plays it. The player's own bubbles are aligned to the right.
#pragma once

#include "client/chat/records/ChatSettingRecords.h"
#include "client/chat/records/VoiceTag.h"
#include "client/chat/ui/ChatMessageBox.h"
#include "engine/content/SpriteData.h"

namespace client {

class CSGUIChatBoxTMP : public ChatMessageBox {
public:
    std::vector<Strong<Sprite>> PublicSprite;  // used by scripts, like FlagIcons and ZongShiImage
    std::vector<Ref<CSGUIImage>> FlagIcons;
    Ref<UIImage> ZongShiImage, ChatBG;
    Ref<CSGUIImage> HeadIcon;
    bool LeftToRight = true;  // false for the player's own messages
    Ref<RectTransform> Voice, Bottom;
    Ref<SceneObject> VoiceLength;
    Ref<Graphic> ActorIdText;                                      // shows the sender's name
    std::string m_ServerNameFormat = "<color=yellow>{0}</color>";  // format of the server's name
    int ExtraHeight = 0, TopExtraHeight = 0;
    float MinWidth = -1;
    bool IsOpenExpirationTime = false;  // the line is removed at the message's expiration time
    std::string m_ChatFieldText;        // text that OnChatFieldTextChange shows, to test a template
    bool m_Emot = false;                // whether emoticons in m_ChatFieldText are decoded

    bool isFullBox() const override { return true; }
    void SetText(const std::string& text) override;
    void SetMessageData(ChatStruct* message) override;
    void DOLayout() override;
    void Cleanup() override;

    void OnChatFieldTextChange();
    void PlayVoice();
    void OnHeadIconClicked();
    void OnOpenClick();
    void SetChatFieldColor(const std::string& color);  // in the form "#ff8800"; other texts have no effect
    // Returns the badge for a level, or null if the level is too low for one.
    static std::shared_ptr<ZongShiImageModel> GetZongShiImg(int level);
    static CSGUIChatBoxTMP* GetChatBoxTMPCompoment(SceneObject* object);

    void Awake() override;

    BOOST_DESCRIBE_CLASS(CSGUIChatBoxTMP, (ChatMessageBox),
                         (PublicSprite, FlagIcons, ZongShiImage, ChatBG, HeadIcon, LeftToRight, Voice, Bottom,
                          VoiceLength, ActorIdText, m_ServerNameFormat, ExtraHeight, TopExtraHeight, MinWidth,
                          IsOpenExpirationTime, m_ChatFieldText, m_Emot, OnChatFieldTextChange, PlayVoice,
                          OnHeadIconClicked, OnOpenClick, SetChatFieldColor, GetZongShiImg, GetChatBoxTMPCompoment),
                         (), ())

private:
    void ShowSender(const ChatStruct& message);
    void ShowServer(int serverID);
    static std::string Announced(const std::string& said);  // formats a paid broadcast

    std::optional<VoiceTag> voice_;
    Ref<Graphic> serverName;  // "top/serverName", if the template has it
    Vec2 _chatFieldCtp, _sourceBottomPos;
    float ChatFieldRectTransformOriginX = 0;  // x coordinate of the bubble's right edge in the template
    // The text colour and extra heights that the template defines. Scripts may change them for a single message. Empty
    // before Awake.
    struct Look {
        Color color;
        int extraHeight, topExtraHeight;
    };
    std::optional<Look> own_;
};

}  // namespace client
