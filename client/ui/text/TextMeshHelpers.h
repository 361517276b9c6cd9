// Small components for text meshes, and data for fonts made of pictures.
#pragma once

#include "client/render/quality/GameConfigAsset.h"
#include "engine/core/Asset.h"
#include "engine/ui/controls/ControlEvent.h"
#include "engine/ui/events/PointerEventData.h"
#include "engine/ui/text/TextMeshGraphic.h"

namespace client {

// Reports which link of a text was clicked.
class TextMeshProLinkListener : public Component, public PointerClickHandler {
public:
    Ref<TextMeshGraphic> textComponent;
    std::string arg1;  // first argument of onClick
    ControlEvent<std::string, std::string> onClick;

    void LinkClick(const Vec2& pos, const Camera* camera);
    void OnPointerClick(PointerEventData& event) override;
    void Awake() override { textComponent = GetComponent<TextMeshGraphic>(); }

    BOOST_DESCRIBE_CLASS(TextMeshProLinkListener, (Component), (arg1, onClick), (), ())
};

// Puts each word on a line of its own, if the application's settings ask for it.
class TextMeshProOspreySpaceWrap : public Component {
public:
    Ref<TextMeshGraphic> tmp;
    void Awake() override;
    void OnDestroy() override;
    BOOST_DESCRIBE_CLASS(TextMeshProOspreySpaceWrap, (Component), (tmp), (), ())
};

// Maps characters of texts to characters of a picture font, both as Unicode code points.
class PSDFontAssetSettings : public Asset {
public:
    struct CharMapping {
        uint32_t charInput = 0, charFontIndex = 0;
        BOOST_DESCRIBE_CLASS(CharMapping, (), (charInput, charFontIndex), (), ())
    };
    struct CharRemappingGroup {
        std::string m_GroupID;
        std::vector<CharMapping> m_CharMappingArray;
        uint32_t GetChar(uint32_t input) const;
        std::string keyString() const;  // all mapped characters
        // the picture font's characters that replace those of keyString(), in the same order
        std::string valueString() const;
        BOOST_DESCRIBE_CLASS(CharRemappingGroup, (), (m_GroupID, m_CharMappingArray), (), ())
    };
    std::vector<CharRemappingGroup> m_CharRemapping;

    // Returns the group with this key, or an empty one. The number 12 finds the group "12".
    const CharRemappingGroup& GetCharRemapping(const std::string& key) const;
    const CharRemappingGroup& GetCharRemapping(int key) const;
    void Write(const std::string& key, const std::map<uint32_t, uint32_t>& characters);

    BOOST_DESCRIBE_CLASS(PSDFontAssetSettings, (Asset), (m_CharRemapping), (), ())
};

// Authoring data of a font made from one picture.
class SpriteFontComponent : public Component {
public:
    struct SpriteFontVector {
        int x = 0, y = 0, width = 0, height = 0, xOffset = 0, yOffset = 0, xAdvance = 0;
        BOOST_DESCRIBE_CLASS(SpriteFontVector, (), (x, y, width, height, xOffset, yOffset, xAdvance), (), ())
    };
    Strong<Texture> sprite;
    int fontBase = 0;
    Strong<Font> font;
    std::string characters =
        " !\"#$%&'()*+,-./0123456789:;<=>?@ABCDEFGHIJKLMNOPQRTSUVWXYZ[\\]^_`abcdefghijklmnopqrstuvwxyz{|}~";
    std::vector<SpriteFontVector> vector;
    BOOST_DESCRIBE_CLASS(SpriteFontComponent, (Component), (sprite, fontBase, font, characters, vector), (), ())
};

// Makes `gameConfigAsset` the global configuration of the game at start-up.
class TMP_SettingsExtension : public Component {
public:
    Strong<GameConfigAsset> gameConfigAsset;
    std::string hashcodeVal;
    void InitTMP();
    void GetSimpleHashCode() const;  // logs the hash code of hashcodeVal
    void Start() override { InitTMP(); }
    BOOST_DESCRIBE_CLASS(TMP_SettingsExtension, (Component), (gameConfigAsset, hashcodeVal, InitTMP, GetSimpleHashCode),
                         (), ())
};

// Empty event handlers that the input fields of templates refer to.
class TMPInputFieldEventForWeChat : public Component {
public:
    void OnEndEdit() {}
    void OnSubmit() {}
    void OnFocus() {}
    void OnFocusLost() {}
    BOOST_DESCRIBE_CLASS(TMPInputFieldEventForWeChat, (Component), (OnEndEdit, OnSubmit, OnFocus, OnFocusLost), (), ())
};

class FontLayout : public Component {
public:
    std::string path;
    Ref<SceneObject> itemPrefab;
    int gap = 32;
    Vec2 size() const { return RectTransform::Of(sceneObject()).rect().size(); }
    BOOST_DESCRIBE_CLASS(FontLayout, (Component), (path, itemPrefab, gap), (), ())
};

}  // namespace client
