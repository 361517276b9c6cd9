// Rich text that stays sharp at any size, on a canvas (TextMeshGraphic) or in the world (TextMeshRenderer).
//
//     TextMeshGraphic& line = object.AddComponent<TextMeshGraphic>();
//     line.SetText("<link=42><color=#66ccff>[Moon Blade]</color></link> for sale <sprite name=\"coin\">");
//     int link = line.FindIntersectingLink(event.position, event.pressCamera.get());
//
// Other code can change how characters are drawn: it overrides FillCharacterVertexBuffers or sets a callback, and finds
// all characters in `textInfo`. Their vertices have the order lower left, upper left, upper right, lower right.
#pragma once

#include "engine/core/Signal.h"
#include "engine/render/Material.h"
#include "engine/ui/SpriteAtlas.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/text/AnyText.h"
#include "engine/ui/text/FontUser.h"
#include "engine/ui/text/MeshTextTags.h"

namespace engine {

class Camera;

struct TextMeshCorner {
    Vec3 position;
    Vec2 uv, uv2;
    Color32 color{};
};

struct TextMeshCharacter {
    char32_t character = 0;
    bool isVisible = false, isVolumetric = false;
    int lineNumber = 0, materialReferenceIndex = 0, vertexIndex = 0;
    TextMeshCorner bottomLeft, topLeft, topRight, bottomRight;
    float ascender = 0, descender = 0;  // heights of the upper and lower edge of its line
    int gradient = -1;                  // index in textInfo.gradients
};

// The vertex data for one material. The arrays never shrink; only the first `vertexCount` entries are valid.
struct TextMeshInfo {
    static constexpr int maxCharacters = 16383;
    std::vector<Vec3> vertices, normals;
    std::vector<Vec4> tangents;
    std::vector<Color32> colors32;
    std::vector<Vec2> uvs0, uvs2;
    std::vector<int> triangles;
    int vertexCount = 0;
    Strong<Material> material;
    Strong<Texture> texture;
    bool hasNormals = false;  // whether the normals are in use
    void Resize(int characters);
};

struct TextMeshGradientSection : TextGradient {
    std::vector<std::pair<int, int>> characters;  // for each character: index of its material, and of its first vertex
};

struct TextMeshResult {
    std::vector<TextMeshCharacter> characterInfo;
    std::vector<TextLink> linkInfo;
    std::vector<TextMeshInfo> meshInfo;
    std::vector<TextMeshGradientSection> gradients;
    int characterCount = 0, materialCount = 0, pageCount = 1;
};

class TextPreprocessorBase {
public:
    virtual std::string PreprocessText(const std::string& text) = 0;

protected:
    ~TextPreprocessorBase() = default;
};

enum class TextOverflow { Overflow = 0, Truncate = 1, Page = 2 };
BOOST_DESCRIBE_ENUM(TextOverflow, Overflow, Truncate, Page)

class TextMesh : public AnyText, protected FontUser {
public:
    std::string text() const override { return text_; }
    void SetText(const std::string& text) override;
    Font& font() const { return font_ ? *font_ : Font::standard(); }
    float fontSize() const { return fontSize_; }
    void SetFontSize(float size) { SetMeasured(fontSize_, Clamp(size, 0.0f, 1000.0f)); }
    void SetRichText(bool rich) override { SetMeasured(richText_, rich); }
    TextAnchor alignment() const override { return alignment_; }
    void SetAlignment(TextAnchor alignment) { SetPlaced(alignment_, alignment); }
    void SetWordWrapping(bool wrap) { SetPlaced(wordWrapping_, wrap); }
    float lineSpacing() const { return lineSpacing_; }  // 1: as the font defines it
    void SetLineSpacing(float spacing) { SetPlaced(lineSpacing_, spacing); }
    void SetOverflowMode(TextOverflow mode) { SetPlaced(overflowMode_, mode); }
    void SetPageToDisplay(int page) { SetPlaced(pageToDisplay_, page); }
    void SetSpriteAtlas(SpriteAtlas* atlas);  // for sprite tags that name no atlas
    static Strong<SpriteAtlas>& defaultSpriteAtlas();

    // Multiplies the colour at each corner of every character by one of these colours. They have the order upper left,
    // upper right, lower left, lower right.
    void SetCornerColors(const std::optional<std::array<Color, 4>>& colors);

    // Changing the shared material affects all texts that use it. `fontMaterial` returns this text's own copy, which is
    // made at the first call.
    Material& fontSharedMaterial();
    Material* givenMaterial() const { return ownMaterial_ ? ownMaterial_.get() : sharedMaterial_.get(); }
    void SetFontSharedMaterial(Material* material);
    Material& fontMaterial();
    // Changes the text's own material. The width is between 0 and 1; 0 removes the outline.
    void SetOutline(const Color& color, float width);

    float preferredWidth();   // width of the text without wrapping; always up to date
    float preferredHeight();  // height of the text for its present width
    const TextLayout& layout() override;
    void Measure(const std::string& text, TextLayout& layout) override;

    const TextMeshResult& textInfo() const { return info_; }
    TextMeshResult& textInfo() { return info_; }
    void ForceMeshUpdate();  // updates textInfo immediately
    // Returns the index of the link at that point of the screen, or -1.
    int FindIntersectingLink(const Vec2& screen, const Camera* camera) const;

    // ---- hooks for code that changes the text or its vertices, or finds what tags refer to
    TextPreprocessorBase* textPreprocessor = nullptr;
    using FillCharacter = std::function<void(TextMeshResult& info, int character, int index_X4)>;
    FillCharacter fillCharacter, fillVolumetricCharacter;  // called in place of FillCharacterVertexBuffers
    Signal<void()> dirtyVertices, dirtyLayout;
    // Converts the number in a sprite tag to first frame, last frame and frames per second. Returns false if the number
    // is unknown.
    static std::function<bool(std::span<float, 3> values)> spriteAnimationRequest;
    // These find what tags refer to by name. They return null for an unknown name.
    static std::function<SpriteAtlas*(const std::string& name)> spriteAtlasRequest;
    static std::function<Font*(const std::string& name)> fontRequest;
    static std::function<Material*(const std::string& name)> materialRequest;
    static FindGradient gradientRequest;
    virtual bool supportRichTextGradientTexture() const { return false; }
    // Appends the vertices of a character to the arrays of its material.
    virtual void FillCharacterVertexBuffers(int character, int index_X4);
    virtual void OnPreModifyMesh() {}

    BOOST_DESCRIBE_CLASS(TextMesh, (), (text, SetText, SetFontSize), (),
                         (text_, font_, fontSize_, lineSpacing_, alignment_, wordWrapping_, richText_, overflowMode_,
                          pageToDisplay_, spriteAtlas_, sharedMaterial_))

protected:
    virtual const RectTransform& area() const = 0;
    virtual Color baseColor() const = 0;
    virtual void VerticesChanged() = 0;
    virtual void LayoutChanged() = 0;
    virtual Material& usualMaterial() = 0;
    virtual void ParseInputText();
    void Build();           // updates textInfo for the present rectangle
    bool AdvanceSprites();  // returns true if any sprite has changed to another frame
    bool hasAnimations() const { return hasAnimations_; }
    void FontTextureRebuilt(Font& font) override;
    void NoteVertices() {
        VerticesChanged();
        dirtyVertices.Fire();
    }
    void TextChanged() override;
    void PlacesChanged() override {
        NoteVertices();
        LayoutChanged();
        dirtyLayout.Fire();
    }

private:
    std::string text_;
    Strong<Font> font_;
    float fontSize_ = 36, lineSpacing_ = 1;
    TextAnchor alignment_ = TextAnchor::UpperLeft;
    bool wordWrapping_ = true, richText_ = true;
    TextOverflow overflowMode_ = TextOverflow::Overflow;
    int pageToDisplay_ = 1;
    Strong<SpriteAtlas> spriteAtlas_;
    Strong<Material> sharedMaterial_;

    void Measured();
    TextLayout::Room Room() const;
    void BreakLines() { layout_.Break(Room()); }
    int MaterialFor(Material& material, Texture* texture);
    Font& FontOf(const TextStyle& style) const;
    Material& LookOf(const TextStyle& style);
    void FillCorners(TextMeshCharacter& to, const TextCharacter& from, const ShapedLetter& letter);
    void Write(int character);
    Sprite* ShownSprite(const TextSprite& sprite) const;
    void FillGradients();

    TextLayout layout_;
    MeshTextParts parts_;
    std::vector<Strong<Font>> fonts_;      // named by the text's tags
    std::vector<Strong<Material>> looks_;  // materials named by the text's tags
    TextMeshResult info_;
    std::optional<std::array<Color32, 4>> cornerColors_;
    Strong<Material> ownMaterial_;
    Ref<Font> measuredIn_;  // font with which the text was last measured; null: it must be measured again
    bool hasAnimations_ = false;
    std::vector<Sprite*> shownSprites_;
};

}  // namespace engine
