// The text of chat lines: the markup of LinkMarkup.h as a text mesh, which is sharp at any size.
//
//     box.SetText("<a;Moon Blade;#ff8800;item,42;/> <quad size=26 ani=12 />");
//     // shows [Moon Blade] in orange and emoticon 12; clicks are reported to the chat (ChatTexts.h)
//
// A link whose value contains "b#1" gets background picture 1 of the TextMeshProOspreyChatBoxLinkExtension.
#pragma once

#include "client/Common.h"
#include "client/ui/text/LinkImageText.h"
#include "engine/ui/text/TextMeshGraphic.h"

namespace client {

class TextMeshProOspreyChatBoxLinkExtension;
struct LinkMarkup;

// Converts the markup of links and pictures into text mesh tags. Notices use it directly.
class TextPreprocessor : public TextPreprocessorBase {
public:
    // converts names of colours in links to colour codes; if null, `ColorSettings` does
    static inline std::shared_ptr<LinkImageText::GlobalHandlers> globalHandlers;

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

    // Returns whether the text contains an emoticon with its own sprite sheet. Such a line is shown without a bubble.
    bool CheckIsCustomBiaoQing() const;
    // If one of the text's emoticons has its own sprite sheet, replaces the markup of all emoticons in the text by the
    // `replaceStr` of that emoticon. Returns whether the text contains any emoticons.
    bool ReplaceCustomBiaoQing();

    // If a link is at `pos`, tells the chat that it was clicked. Returns the link's index, or -1 if there is none.
    int LinkClick(const Vec2& pos, const Camera* camera);
    void OnPointerClick(PointerEventData& event) override;
    // Reports a click to the chat, whether it hits a link or not. Called by a button that covers the line.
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

// Draws pictures behind the links of a text. It lies on a separate object, which is drawn before the text.
class TextMeshProOspreyChatBoxLinkExtension : public Component {
public:
    Ref<TextMeshProOspreyChatBox> m_Target;
    std::vector<Ref<SceneObject>> m_LinkBackgroundPrefab;

    TextMeshProOspreyChatBoxLinkExtension* link() const {
        return m_Target ? m_Target->textMeshProOspreyChatBoxLinkExtension() : nullptr;
    }
    // Starts a new set of pictures: those spawned until the next LateUpdate replace the shown ones.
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

// Resolves emoticons that texts refer to by number: <sprite anim=12>.
class TextMeshProCustomEventHandler {
public:
    static void RegisterTextMeshProRequest();
    static bool OnSpriteAnimationRequest(std::span<float, 3> values);
};

}  // namespace client
