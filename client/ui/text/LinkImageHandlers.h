// The options of pictures inside texts, and the handlers for clicks on texts that have no callbacks of their own. The
// chat sets its own handlers:
//
//     class ChatHandlers : public LinkImageText::GlobalHandlers {
//         ChatHandlers() { m_ImageOptions["lvl"] = [](LinkImageText&, auto& image, const std::string& value) {...}; }
//         void OnHRefClickEvent(...) override {...}
//     };
//     LinkImageText::globalHandlers = std::make_shared<ChatHandlers>();
#pragma once

#include "client/common/BitFlag.h"
#include "client/ui/sprites/SpriteAnimationPlayer.h"
#include "client/ui/text/LinkImageText.h"
#include "engine/ui/controls/Button.h"

namespace client {

// A picture inside a text: a copy of the text's `ImagePrefab`, reused when the text changes.
class LinkImageText::ImageInfo {
public:
    explicit ImageInfo(SceneObject& object);

    Vec2 offset;  // offset from the picture's usual position
    void PlayAnimation(const std::string& name);
    void SetButton(std::function<void()> action);
    void SetText(const std::string& text);
    void OnRecycle();

    RectTransform* rectTransform() const { return m_RectTransform.get(); }
    SpriteAnimationPlayerBase* spriteAnimation() const { return m_SpriteAnimation.get(); }
    Button* button() const { return m_Button.get(); }

private:
    enum InVisibleFlag { SpriteAnimation = 1, Button = 2, Text = 4, CacheButton = 65536, CacheText = 131072 };
    BitFlag m_Flag;
    Ref<SpriteAnimationPlayerBase> m_SpriteAnimation;
    Ref<UIImage> m_Image;  // shows the animation, which may change its size and colour
    Vec2 ownSize_;         // size and colour in the template
    Color ownColor_;
    Ref<engine::Button> m_Button;
    Ref<Graphic> m_Text;  // shows the text of the option "txt"; a Text or a text mesh
    Ref<RectTransform> m_RectTransform;
};

class LinkImageText::GlobalHandlers {
public:
    // Applies one option to a picture. Returns true if the picture's remaining options are to be ignored.
    using ImageOption = std::function<bool(LinkImageText& text, ImageInfo& image, const std::string& value)>;
    std::map<std::string, ImageOption, std::less<>> m_ImageOptions;  // by option name: "ani", "btn", "txt", "pos"

    GlobalHandlers();
    virtual ~GlobalHandlers() = default;

    virtual void OnFieldClickEvent(const std::string& which, float x, float y, int prefabType, int channelID,
                                   SceneObject* object) {}
    virtual void OnHRefClickEvent(const std::string& which, float x, float y, const std::string& name,
                                  const std::string& val, SceneObject* object) {}
    virtual std::string GetColorAlias(const std::string& input) { return input; }
    // Applies a picture's options, such as "ani=12 btn=wave".
    virtual bool LinkImageTextOptionParser(LinkImageText& text, ImageInfo& image, std::string_view optionname);
};

}  // namespace client
