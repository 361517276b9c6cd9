#include "client/ui/text/LinkImageHandlers.h"

#include "engine/core/SceneObject.h"
#include "engine/text/Text.h"

namespace client {

// ---- pictures

LinkImageText::ImageInfo::ImageInfo(SceneObject& object)
    : m_SpriteAnimation(object.GetComponentInChildren<SpriteAnimationPlayerBase>(true)),
      m_Image(m_SpriteAnimation ? m_SpriteAnimation->GetComponent<UIImage>() : nullptr),
      m_RectTransform(&RectTransform::Of(object)) {
    if (!m_Image) return;
    ownSize_ = m_Image->rectTransform().sizeDelta();
    ownColor_ = m_Image->color();
}

void LinkImageText::ImageInfo::PlayAnimation(const std::string& name) {
    m_Flag.SetFlag(SpriteAnimation, true);
    if (m_SpriteAnimation) m_SpriteAnimation->Load(name);
}

void LinkImageText::ImageInfo::SetButton(std::function<void()> action) {
    if (!m_Flag.GetFlag(CacheButton) && m_RectTransform)
        m_Button = m_RectTransform->sceneObject().GetComponentInChildren<engine::Button>(true);
    m_Flag.SetFlag(CacheButton | Button, true);
    if (!m_Button) return;
    m_Button->SetEnabled(true);
    m_Button->onClick.Add(std::move(action));
}

void LinkImageText::ImageInfo::SetText(const std::string& text) {
    if (!m_Flag.GetFlag(CacheText) && m_RectTransform)
        for (Graphic* each : m_RectTransform->sceneObject().GetComponentsInChildren<Graphic>(true))
            if (!m_Text && dynamic_cast<AnyText*>(each)) m_Text = each;
    m_Flag.SetFlag(CacheText | Text, true);
    if (auto* caption = dynamic_cast<AnyText*>(m_Text.get())) caption->SetText(text);
}

void LinkImageText::ImageInfo::OnRecycle() {
    if (m_Flag.GetFlag(SpriteAnimation) && m_SpriteAnimation) m_SpriteAnimation->DisableVisible();
    if (m_Flag.GetFlag(SpriteAnimation) && m_Image) {
        m_Image->rectTransform().SetSizeDelta(ownSize_);
        m_Image->SetColor(ownColor_);
    }
    if (m_Flag.GetFlag(Button) && m_Button) {
        m_Button->onClick.RemoveAllListeners();
        m_Button->SetEnabled(false);
    }
    if (m_Flag.GetFlag(Text)) SetText("");
    m_Flag.SetFlag(SpriteAnimation | Button | Text, false);
    offset = {};
}

// ---- default options

LinkImageText::GlobalHandlers::GlobalHandlers() {
    m_ImageOptions["ani"] = [](LinkImageText&, ImageInfo& image, const std::string& value) {
        image.PlayAnimation(value);
        return false;
    };
    m_ImageOptions["btn"] = [](LinkImageText& text, ImageInfo& image, const std::string& value) {
        image.SetButton([text = Ref(&text), value] {
            if (text) text->OnButtonClick(value);
        });
        return false;
    };
    m_ImageOptions["txt"] = [](LinkImageText&, ImageInfo& image, const std::string& value) {
        image.SetText(value);
        return false;
    };
    m_ImageOptions["pos"] = [](LinkImageText&, ImageInfo& image, const std::string& value) {
        const std::vector<std::string> parts = Split(value, ',');
        if (parts.size() < 3) return false;
        const std::optional<float> y = ParseNumber<float>(parts[1]), x = ParseNumber<float>(parts[2]);
        if (x && y && std::isfinite(*x) && std::isfinite(*y)) image.offset = {*x, *y};
        return false;
    };
}

bool LinkImageText::GlobalHandlers::LinkImageTextOptionParser(LinkImageText& text, ImageInfo& image,
                                                              std::string_view optionname) {
    for (const std::string& item : Split(optionname, ' ')) {
        const std::vector<std::string> parts = Split(item, '=');
        if (parts.size() != 2) continue;
        const auto found = m_ImageOptions.find(parts[0]);
        if (found != m_ImageOptions.end() && found->second(text, image, parts[1])) break;
    }
    return true;
}

}  // namespace client
