/*
 * Plugs the chat into text components that know it only through hooks. Install creates one handler
 * object, which LinkImageText and TextPreprocessor share, and sets the function hooks of
 * ChatTexts. Clicks then travel from the text to ChatEvents, while colour names, notice rules and
 * server names are looked up in the opposite direction. Until Install has run, none of these
 * connections is made here.
 */
#include "client/chat/ui/ChatGlobalHandlers.h"

#include "client/chat/service/ChatInterface.h"
#include "client/chat/service/ChatPlayer.h"
#include "client/script/ColorSettings.h"
#include "client/ui/text/ChatTexts.h"
#include "client/ui/text/TextMeshProOspreyChatBox.h"
#include "engine/text/Text.h"

namespace client {

// A picture's option "lvl=60" makes the options after it apply only from level 60 on.
ChatGlobalHandlers::ChatGlobalHandlers() {
    m_ImageOptions["lvl"] = [](LinkImageText&, LinkImageText::ImageInfo&, const std::string& value) {
        const std::optional<int> level = ParseNumber<int>(value);
        const actor_attr* player = ChatPlayer::Attributes();
        // True means that the player's level is too low: for "lvl=60" that is the case at 59 but
        // not at 60. A player whose data is not available counts as level 0, and a value that is
        // not a number never blocks anything.
        return level && (player ? player->level() : 0) < *level;
    };
}

void ChatGlobalHandlers::OnFieldClickEvent(const std::string& which, float x, float y, int prefabType, int channelID,
                                           SceneObject* object) {
    ChatEvents::OnFieldClickEvent(which, x, y, prefabType, channelID, object);
}
void ChatGlobalHandlers::OnHRefClickEvent(const std::string& which, float x, float y, const std::string& name,
                                          const std::string& val, SceneObject* object) {
    ChatEvents::OnHRefClickEvent(which, x, y, name, val, object);
}
std::string ChatGlobalHandlers::GetColorAlias(const std::string& input) {
    // An input without a known colour code is returned unchanged.
    return ColorSettings::Instance().GetColorCode(input, true).value_or(input);
}

// Copies the two settings that ChatTexts needs into its own type. An unknown notice type gives
// nullopt, which leaves the decision to the caller.
static std::optional<ChatTexts::NoticeRule> FindNotice(int type) {
    const auto* known = ChatInterface::NoticeTypeDic.Find(type);
    if (!known) return std::nullopt;
    return ChatTexts::NoticeRule{(*known)->isShowInSimpleChat, (*known)->simpleChatCD};
}

void ChatGlobalHandlers::Install() {
    LinkImageText::globalHandlers = TextPreprocessor::globalHandlers = std::make_shared<ChatGlobalHandlers>();
    ChatTexts::OnHRefClickEvent = &ChatEvents::OnHRefClickEvent;
    ChatTexts::OnFieldClickEvent = &ChatEvents::OnFieldClickEvent;
    ChatTexts::OpenChatWin = &ChatEvents::_OpenChatWin;
    ChatTexts::FindNotice = &FindNotice;
    ChatTexts::GetLianFuName = &ChatInterface::GetLianFuName;
    ChatTexts::OnChatQuickMessageData = [](const std::string& name, bool isBottom, const std::string& msg,
                                           const std::string& jsonstr) {
        // The service is looked up at each call and not at installation, since it may not exist at
        // either time. Without it the notification is dropped.
        if (ChatInterface* chat = ChatInterface::Instance())
            chat->_OnChatQuickMessageData(name, isBottom, msg, jsonstr);
    };
    // The text is passed as an argument and not as the format, so that braces in it are not
    // interpreted.
    ChatTexts::DebugLog = [](const std::string& text) { ChatSystemUtls::DebugLog("{}", text); };
}

}  // namespace client
