#include "client/ui/text/UILocale.h"

#include "client/tables/Language.h"

namespace client {

TextMeshSettings& TextMeshSettings::instance() {
    if (!installed) installed = MakeAsset<TextMeshSettings>();
    return *installed;
}

void UILocaleRuntime::Localize(SceneObject& object) {
    std::vector<Ref<Text>> texts;
    Localize(object, texts);
}

void UILocaleRuntime::Localize(SceneObject& object, std::vector<Ref<Text>>& texts) {
    if (!TextMeshSettings::instance().isLocalisationOn) return;
    if (texts.empty()) {
        const std::vector<Text*> found = object.GetComponentsInChildren<Text>(true);
        texts = {found.begin(), found.end()};
    }
    PreprocessTextList(texts);
}

void UILocaleRuntime::PreprocessTextList(const std::vector<Ref<Text>>& texts) {
    for (const Ref<Text>& text : texts)
        if (text && text->font().isDynamic()) text->SetText(Language::Get(text->text()).value_or(text->text()));
}

}  // namespace client
