#include "client/chat/ui/CSGUIChatBoxSimpleTMP.h"

#include "client/chat/records/VoiceTag.h"
#include "client/chat/service/ChatInterface.h"
#include "client/ui/text/PlayerMarkup.h"
#include "engine/text/Format.h"
#include "engine/text/Text.h"

namespace client {

// Removes invisible marks that would turn the whole line around, so that a message could look like somebody else's line.
static std::string WithoutDirectionMarks(std::string text) {
    for (const char* mark : {"\u061C", "\u200F", "\u2069"})
        if (text.find(mark) != text.npos) text = ReplaceAll(text, mark, "");
    return text;
}

void CSGUIChatBoxSimpleTMP::SetMessageData(ChatStruct* message) {
    if (!message || !message->actorInfo()) return;
    const ChatActorInfo& sender = *message->actorInfo();
    ChannelID = message->channelID;
    const std::string said = WithoutDirectionMarks(PlayerMarkup::Tame(VoiceTag::WithoutTag(message->msg)));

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
        // These marks keep a Hebrew name from turning around a line in English.
        constexpr const char *isolate = "\u2068", *end = "\u2069";
        line = fmt::format("{}<color={}>{}[{}]</color>{}:{}", isolate, NameColor, server,
                           WithoutDirectionMarks(ChatText::MakeChatString(sender.actorName)), end, said);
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
