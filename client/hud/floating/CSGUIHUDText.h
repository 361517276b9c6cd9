// Numbers built from one picture per character, as in older templates. The classes only keep those templates loadable;
// CSGUIHUDController draws the numbers.
#pragma once

#include "client/Common.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/UIImage.h"

namespace client {

class CSGUIHUDText : public Component {
public:
    using Kerning = std::map<char32_t, std::map<char32_t, float>>;

    Ref<RectTransform> this_rectTransform, parent_rectTranform;
    float TextWidth = 0;
    Color BaseColor = Color::white;
    Kerning mKerning;

    virtual void Initialize(const Kerning& kerning) {
        if (!this_rectTransform) this_rectTransform = &RectTransform::Of(sceneObject());
        mKerning = kerning;
    }
    virtual void SetText(const std::string& text) {}
    virtual void SetColor(const Color& color) {}

    BOOST_DESCRIBE_CLASS(CSGUIHUDText, (Component), (this_rectTransform, parent_rectTranform, TextWidth, BaseColor), (),
                         ())
};

class CSGUIHUDSpriteText : public CSGUIHUDText {
public:
    enum class eAlignhorizontal { eLeft = 0, eCenter = 1 };
    BOOST_DESCRIBE_NESTED_ENUM(eAlignhorizontal, eLeft, eCenter)

    std::vector<Ref<UIImage>> ChildImages;  // one per character
    Ref<SceneObject> SpritePrefab;
    int CharWidth = 36;
    float BaseLine = 25;
    eAlignhorizontal mAlignhorizontal = eAlignhorizontal::eLeft;

    // Colours the images up to the first inactive one; the images after it are unused.
    void SetColor(const Color& color) override {
        for (const Ref<UIImage>& each : ChildImages) {
            if (!each || !each->sceneObject().activeSelf()) return;
            each->SetColor(color);
        }
    }
    static bool GetSprite(char32_t character, Sprite*& sprite) { return (sprite = nullptr); }

    void Awake() override { this_rectTransform = &RectTransform::Of(sceneObject()); }
    void OnDisable() override {
        for (const Ref<UIImage>& each : ChildImages)
            if (each) each->sceneObject().SetActive(false);
    }

    BOOST_DESCRIBE_CLASS(CSGUIHUDSpriteText, (CSGUIHUDText),
                         (ChildImages, SpritePrefab, CharWidth, BaseLine, mAlignhorizontal), (), ())
};

}  // namespace client
