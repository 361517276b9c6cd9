#include "client/chat/ui/CSGUIChatBoxSimpleTMP.h"

#include "client/chat/records/VoiceTag.h"
#include "client/chat/service/ChatInterface.h"
#include "client/ui/text/PlayerMarkup.h"
#include "engine/text/Format.h"
#include "engine/text/Regex.h"
#include "engine/text/Text.h"

namespace client {

// Adds marks that keep a part of a line from changing the direction of the others.
static std::string Isolated(const std::string& part) {
    return "\u2068" + part + "\u2069";
}

// Returns whether a message contains only words in Hebrew or Arabic, numbers, smileys and emoticons. Its line begins at the
// right, with the sender's name. With any other text, the left end could then look like another player's line:
// "[Anna]: I pay".
static bool IsHebrewOrArabic(const std::string& said) {
    static const Regex words(
        R"(^(?:<(?:sprite|quad)[^<>]*>|[\p{Hebrew}\p{Arabic}\x{1F300}-\x{1FAFF}0-9\s.…,:;!?'"()+/%-]++)*+$)");
    return words.IsMatch(said);
}

void CSGUIChatBoxSimpleTMP::SetMessageData(ChatStruct* message) {
    if (!message || !message->actorInfo()) return;
    const ChatActorInfo& sender = *message->actorInfo();
    ChannelID = message->channelID;
    const std::string said = PlayerMarkup::Tame(VoiceTag::WithoutTag(message->msg));

    float indent = LeftContentSpace;
    std::string server;
    bool hasIcon = false;
    if (const ChatJsonData& extension = sender.safeJsonData();
        extension.srvShow == 1 && LianFuIcon && !Trim(sender.json()).empty()) {
        hasIcon = UseLianFuIcon;
        if (hasIcon) {
            LianFuIcon->SetIcon(FormatText(LianfuChatIconStr, extension.srvIndex));
            indent += float(LianFuEmptySpace);
        }
        if (UseLianFuTxt) server = FormatText(ChatInterface::GetLianFuName(extension.srvIndex), extension.srvIndex);
    }
    if (LianFuIcon) LianFuIcon->sceneObject().SetActive(hasIcon);

    std::string line = said;
    if (!sender.actorName.empty()) {
        const std::string name =
            fmt::format("<color={}>{}[{}]</color>", NameColor, server, ChatText::MakeChatString(sender.actorName));
        line = fmt::format("{}:{}", Isolated(name), IsHebrewOrArabic(said) ? said : Isolated(said));
    }
    if (IsNobr) line = "<nobr>" + line + "</nobr>";
    SetText(Indent(indent, line));
    if (std::optional<std::string> icon = ChannelIconOf(*message)) SetIcon(ChannelIcon, *icon);
    CopyForScripts(*message);
}

void CSGUIChatBoxSimpleTMP::DOLayout() {
    if (!ChatField || !m_ChatFieldRectTransform) return;
    ChatField->ReplaceCustomBiaoQing();
    const float text = ChatField->preferredHeight();
    const float between = (ChatField->lineSpacing() - 1) * ChatField->fontSize();
    const float height = ChatField->activeAndEnabled() ? text + between + (ischatwin ? 15.0f : 8.0f) : 50;
    const float width = bestFit ? m_ChatFieldRectTransform->anchoredPosition().x + ChatField->preferredWidth()
                                : ChatBoxRectTransform->sizeDelta().x;
    ChatBoxRectTransform->SetSizeDelta({width, height + Margin});
    m_ChatFieldRectTransform->SetSizeDelta({m_ChatFieldRectTransform->sizeDelta().x, text});
}

}  // namespace client
