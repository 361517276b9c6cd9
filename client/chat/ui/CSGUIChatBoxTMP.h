// A message as a bubble: the sender's head, name and level, and his words in a bubble that fits them, with a bar to
// press when they are a voice message. One's own bubbles keep their right edge.
#pragma once

#include "client/chat/records/ChatSettingRecords.h"
#include "client/chat/records/VoiceTag.h"
#include "client/chat/ui/ChatMessageBox.h"
#include "engine/content/SpriteData.h"

namespace client {

class CSGUIChatBoxTMP : public ChatMessageBox {
public:
    std::vector<Strong<Sprite>> PublicSprite;  // for the scripts, as are the flags and the badge
    std::vector<Ref<CSGUIImage>> FlagIcons;
    Ref<UIImage> ZongShiImage, ChatBG;
    Ref<CSGUIImage> HeadIcon;
    bool LeftToRight = true;  // of others; the own ones are on the right
    Ref<RectTransform> Voice, Bottom;
    Ref<SceneObject> VoiceLength;
    Ref<Graphic> ActorIdText;                                      // shows the name
    std::string m_ServerNameFormat = "<color=yellow>{0}</color>";  // of the server's sign
    int ExtraHeight = 0, TopExtraHeight = 0;
    float MinWidth = -1;
    bool IsOpenExpirationTime = false;  // goes when the message says so
    std::string m_ChatFieldText;        // for trying a template out
    bool m_Emot = false;                // with emoticons

    bool isFullBox() const override { return true; }
    void SetText(const std::string& text) override;
    void SetMessageData(ChatStruct* message) override;
    void DOLayout() override;
    void Cleanup() override;

    void OnChatFieldTextChange();
    void PlayVoice();
    void OnHeadIconClicked();
    void OnOpenClick();
    void SetChatFieldColor(const std::string& color);  // "#ff8800"; another text changes nothing
    // The badge for that level; none below the first.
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
    static std::string Announced(const std::string& said);  // somebody has paid for it

    std::optional<VoiceTag> voice_;
    Ref<Graphic> serverName;  // "top/serverName", if the template has it
    Vec2 _chatFieldCtp, _sourceBottomPos;
    float ChatFieldRectTransformOriginX = 0;  // the right edge
    // What scripts change for one message, as the template has it. None before it woke.
    struct Look {
        Color color;
        int extraHeight, topExtraHeight;
    };
    std::optional<Look> own_;
};

}  // namespace client
