// While the player reads older lines, a number tells how many players' messages have come below.
#include "client/chat/service/ChatInterface.h"
#include "client/chat/ui/ChatWindow.h"
#include "client/chat/ui/Labels.h"
#include "client/tables/Language.h"
#include "client/ui/touch/UIScrollRect2.h"
#include "engine/text/Format.h"

namespace client {

void ChatMessageHandler::PreprocessMessage(ChatMessageBase& o, const std::string& handlerName) {
    IChatWindow* window = IChatWindow::Instance();
    if (!window)
        return ChatSystemUtls::DebugLog(
            "ChatWindow_PreprocessMessage {} ChatWindow.HasInstance == false || ChatWindow.Instance == null",
            handlerName);
    if (!window->isContentTallerThanView() || !UIScrollRect2::IsNotAppendChatBox) {
        UIScrollRect2::IsNotAppendChatBox = false;
        NewMessageNum = 0;
        return;
    }
    if (o._msgType == eChatMessageType::eSystem || o.id <= LastMsgId) return;
    LastMsgId = o.id;
    window->SetNewMessageNum(++NewMessageNum);
}

bool ChatWindow::isContentTallerThanView() const {
    return ScrollContent && ChatHandler && ChatHandler->ChatBoxList &&
           ScrollContent->size().y > ChatHandler->ChatBoxList->ChatWinScrollViewSize();
}

void ChatWindow::SetNewMessageNum(int num) {
    if (!NewMessage) return;
    NewMessage->sceneObject().SetActive(true);
    WriteLabel(NewMessageText.get(), FormatText(Language::Get("ChatSystem.NewMessage").value_or("{0}"), num));
}

}  // namespace client
