#include "client/chat/ui/ChatYuLan.h"

#include "client/chat/service/ChatText.h"
#include "engine/platform/Platform.h"
#include "engine/text/Text.h"

namespace client {

void ChatYuLan::Start() {
    if (!Platform::isMobile()) return sceneObject().SetActive(false);
    if (InputField) InputField->onValueChanged = OnChangeEvent;
    if (InputFieldText) InputFieldText->SetActive(false);
}

void ChatYuLan::ChangeFunction() {
    if (!InputField || !ChatField) return;
    std::string text = InputField->text();
    for (const auto& [code, markup] : ChatText::ChatBiaoQingReplace)
        if (!code.empty()) text = ReplaceAll(text, code, markup);
    ChatField->SetText(text);
    ChatField->sceneObject().SetActive(!text.empty());
}

void CSGUIChatBiaoQing::EmotClick(SceneObject& obj) {
    if (!InputField) return;
    InputField->SetText(InputField->text() + obj.name());
    InputField->SetCaretPosition(3);
}

}  // namespace client
