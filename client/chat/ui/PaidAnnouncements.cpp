// Announcements to everybody, which one pays for: how they are written, how long they may be, and their colour.
#include "client/chat/service/ChatInterface.h"
#include "client/chat/ui/CSGUIChatBoxTMP.h"
#include "client/chat/ui/ChatWindow.h"
#include "client/chat/ui/Labels.h"
#include "client/tables/Language.h"
#include "engine/text/Format.h"
#include "engine/text/Unicode.h"

namespace client {

constexpr int GUANGBOMAXLENGTH = 20;

engine::InputField* ChatWindow::BroadcastInput() const {
    return ChatGuangBoInfo ? ChatGuangBoInfo->GetComponentInChildren<engine::InputField>(true) : nullptr;
}

void ChatWindow::ChatGuangBoOpen() {
    _isGuangBo = true;
    ShowObject(ChatGuangBo.get(), true);
    if (engine::InputField* input = BroadcastInput()) input->SetText("");
}
void ChatWindow::ChatGuangBoClose() {
    _isGuangBo = false;
    ShowObject(ChatGuangBo.get(), false);
}

void ChatWindow::CountBroadcast() {
    engine::InputField* input = BroadcastInput();
    if (!input) return;
    const int left = GUANGBOMAXLENGTH - int(Utf16Length(input->text()));
    if (left < 0) input->SetText(Utf16Substring(input->text(), 0, GUANGBOMAXLENGTH));
    WriteLabel(stillNum.get(), left > 0 ? FormatText(Language::Translate("您还能够输入{0}个字"), left)
                                        : Language::Translate("<color=#ff0000>您的输入到达了上限</color>"));
}

void ChatWindow::ChatGuangBoBtnOk() {
    const engine::InputField* input = BroadcastInput();
    const std::string text = input ? input->text() : "";
    if (text.empty() || Utf16Length(text) > size_t(GUANGBOMAXLENGTH)) return;
    DOReq_SendPublicMessage(eWorld, ChatText::ReplaceBiaoqing(text), true);
    ChatGuangBoClose();
}

std::string CSGUIChatBoxTMP::Announced(const std::string& said) {
    return "<color=#f00f19>" + said + "</color>";
}

}  // namespace client
