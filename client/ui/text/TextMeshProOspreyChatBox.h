// The text of chat lines: the markup of LinkMarkup.h in letters that are sharp in any size.
//
//     box.SetText("<a;Moon Blade;#ff8800;item,42;/> <quad size=26 ani=12 />");
//     // shows [Moon Blade] in orange and emoticon 12; the chat hears of clicks (ChatTexts.h)
//
// A link with the value "b#1" gets picture 1 of the extension beside the text behind it.
#pragma once

#include "client/Common.h"
#include "client/ui/text/LinkImageText.h"
#include "engine/ui/text/TextMeshGraphic.h"

namespace client {

class TextMeshProOspreyChatBoxLinkExtension;
struct LinkMarkup;

// Turns links and pictures into the component's own tags. Notices use it on their own.
class TextPreprocessor : public TextPreprocessorBase {
public:
    static inline std::shared_ptr<LinkImageText::GlobalHandlers> globalHandlers;  // for the links' colours

    std::string PreprocessText(const std::string& text) override {
        return CommonPreprocessTextWithEmot(ReplaceEmot(text));
    }
    static std::string ReplaceEmot(const std::string& str);
    static std::string CommonPreprocessTextWithEmot(const std::string& text);

private:
    static std::string MatchEvaluator(const LinkMarkup& link);
};

class TextMeshProOspreyChatBox : public TextMeshGraphic, public PointerClickHandler {
public:
    bool supportRichTextGradientTexture() const override { return true; }
    void OnPreModifyMesh() override { CreateLinkBackground(); }

    // Emoticons with a sheet of their own stand alone: a line that is one has no bubble.
    bool CheckIsCustomBiaoQing() const;
    // Shows what their table says instead. False when the text holds no picture.
    bool ReplaceCustomBiaoQing();

    // The number of the link that was met, -1 for none.
    int LinkClick(const Vec2& pos, const Camera* camera);
    void OnPointerClick(PointerEventData& event) override;
    // For a button over the line; a click beside the links goes to the chat, too.
    void OnButtonClick();

    TextMeshProOspreyChatBoxLinkExtension* textMeshProOspreyChatBoxLinkExtension() const;
    void SetTextMeshProOspreyChatBoxLinkExtension(TextMeshProOspreyChatBoxLinkExtension* extension);

    BOOST_DESCRIBE_CLASS(TextMeshProOspreyChatBox, (TextMeshGraphic),
                         (CheckIsCustomBiaoQing, ReplaceCustomBiaoQing, OnButtonClick), (), ())

protected:
    void ParseInputText() override;

private:
    void CreateLinkBackground();
    Ref<Component> m_TextMeshProOspreyChatBoxLinkExtension;
};

// Puts pictures behind the links of a text. It lies on an object of its own, below the text in drawing order.
class TextMeshProOspreyChatBoxLinkExtension : public Component {
public:
    Ref<TextMeshProOspreyChatBox> m_Target;
    std::vector<Ref<SceneObject>> m_LinkBackgroundPrefab;

    TextMeshProOspreyChatBoxLinkExtension* link() const {
        return m_Target ? m_Target->textMeshProOspreyChatBoxLinkExtension() : nullptr;
    }
    // What is asked for until the next late update replaces what shows.
    void SetDirty();
    void Spawn(int index, const Vec2& pos, const Vec2& size);
    void DespawnAll();
    size_t shownCount() const { return m_RuntimeLinkBackgrounds.size(); }

    void Awake() override;
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(TextMeshProOspreyChatBoxLinkExtension, (Component), (m_Target, m_LinkBackgroundPrefab), (), ())

private:
    struct RuntimeLinkBackground {
        Ref<RectTransform> transform;
        int prefabIndex = 0;
    };
    struct RuntimeLinkBackgroundReq {
        int index = 0;
        Vec2 pos, size;
    };
    void Spawn_Impl(const RuntimeLinkBackgroundReq& request);

    std::vector<RuntimeLinkBackgroundReq> m_RuntimeLinkBackgroundReq;
    std::vector<RuntimeLinkBackground> m_RuntimeLinkBackgrounds, m_LinkBackgroundPool;
    bool m_Dirty = false;
};

// Emoticons that texts name by number: <sprite anim=12>.
class TextMeshProCustomEventHandler {
public:
    static void RegisterTextMeshProRequest();
    static bool OnSpriteAnimationRequest(std::span<float, 3> values);
};

}  // namespace client
