#include "client/gui/widgets/CSGUITextOrTMP.h"

#include "engine/core/SceneObject.h"

namespace client {

std::shared_ptr<CSGUITextOrTMP> CSGUITextOrTMP::Of(const SceneObject* object) {
    auto made = std::make_shared<CSGUITextOrTMP>();
    if (!object) return made;
    if (Text* plain = object->GetComponent<Text>())
        made->SetText(plain);
    else
        made->SetTextMeshPro(object->GetComponent<TextMeshGraphic>());
    return made;
}

void CSGUITextOrTMP::WriteText(const std::string& text) const {
    if (AnyText* any = held_.any()) any->SetText(text);
}
void CSGUITextOrTMP::SetColor(const Color& color) const {
    if (Graphic* graphic = held_.graphic()) graphic->SetColor(color);
}

float CSGUITextOrTMP::fontSize() const {
    return Ask([](const auto& text) { return text.fontSize(); });
}
void CSGUITextOrTMP::SetFontSize(float size) const {
    if (Text* plain = held_.text()) plain->SetFontSize(int(size));
    if (TextMeshGraphic* rich = held_.textMeshProOsprey()) rich->SetFontSize(size);
}
float CSGUITextOrTMP::lineSpacing() const {
    return Ask([](const auto& text) { return text.lineSpacing(); });
}
void CSGUITextOrTMP::SetLineSpacing(float spacing) const {
    if (Text* plain = held_.text()) plain->SetLineSpacing(spacing);
    if (TextMeshGraphic* rich = held_.textMeshProOsprey()) rich->SetLineSpacing(spacing);
}
float CSGUITextOrTMP::preferredWidth() const {
    return Ask([](auto& text) { return text.preferredWidth(); });
}
float CSGUITextOrTMP::preferredHeight() const {
    return Ask([](auto& text) { return text.preferredHeight(); });
}

}  // namespace client
