// Shows what a player writes with its emoticons as pictures, where the field itself can't: on phones.
#pragma once

#include "client/ui/text/TextMeshProOspreyChatBox.h"
#include "engine/ui/controls/InputField.h"

namespace client {

class ChatYuLan : public Component {
public:
    Ref<engine::InputField> InputField;
    Ref<TextMeshProOspreyChatBox> ChatField;
    ControlEvent<const std::string&> OnChangeEvent;  // becomes the field's; its template calls `ChangeFunction`
    Ref<SceneObject> InputFieldText;                 // the field's own text, which it stands for

    void ChangeFunction();

    void Start() override;
    BOOST_DESCRIBE_CLASS(ChatYuLan, (Component), (InputField, ChatField, OnChangeEvent, InputFieldText, ChangeFunction),
                         (), ())
};

// The panel of emoticons: each carries its code as its name.
class CSGUIChatBiaoQing : public Component {
public:
    Ref<engine::InputField> InputField;

    void EmotClick(SceneObject& obj);
    BOOST_DESCRIBE_CLASS(CSGUIChatBiaoQing, (Component), (InputField, EmotClick), (), ())
};

}  // namespace client
