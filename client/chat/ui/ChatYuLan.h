// Shows a preview of the typed text with its emoticons as pictures. For phones, where the input field can't show them.
#pragma once

#include "client/ui/text/TextMeshProOspreyChatBox.h"
#include "engine/ui/controls/InputField.h"

namespace client {

class ChatYuLan : public Component {
public:
    Ref<engine::InputField> InputField;
    Ref<TextMeshProOspreyChatBox> ChatField;
    // Becomes the `onValueChanged` event of the input field in `Start`. The template connects it to `ChangeFunction`.
    ControlEvent<const std::string&> OnChangeEvent;
    Ref<SceneObject> InputFieldText;  // the field's own text, which the preview replaces

    void ChangeFunction();

    void Start() override;
    BOOST_DESCRIBE_CLASS(ChatYuLan, (Component), (InputField, ChatField, OnChangeEvent, InputFieldText, ChangeFunction),
                         (), ())
};

// The panel of emoticons. The name of each button is the emoticon's code.
class CSGUIChatBiaoQing : public Component {
public:
    Ref<engine::InputField> InputField;

    void EmotClick(SceneObject& obj);
    BOOST_DESCRIBE_CLASS(CSGUIChatBiaoQing, (Component), (InputField, EmotClick), (), ())
};

}  // namespace client
