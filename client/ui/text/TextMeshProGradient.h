// Colour gradients over a text mesh, by vertex colours or by coordinates in a gradient texture.
//
//     title.AddComponent<TextMeshProGradient>().SetGradient(1, "gold");
//
// A text uses only the component that was registered last.
#pragma once

#include "client/Common.h"
#include "engine/math/Gradient.h"
#include "engine/ui/text/TextMeshGraphic.h"

namespace client {

class TextMeshFill : public Component {
public:
    Ref<TextMeshGraphic> textMeshPro;  // defaults to the text on the same object

    virtual void RegisterVertexBuffersAction();
    virtual void UnRegisterVertexBuffersAction();
    bool isRegistered() const;

    void Awake() override;
    void OnDestroy() override { UnRegisterVertexBuffersAction(); }

    BOOST_DESCRIBE_CLASS(TextMeshFill, (Component),
                         (textMeshPro, RegisterVertexBuffersAction, UnRegisterVertexBuffersAction), (), ())

protected:
    // Changes the four new vertices of a character, which start at the lower left and go clockwise.
    virtual void Modify(TextMeshResult& info, TextMeshInfo& mesh, size_t first) = 0;
    // Returns a vertex position relative to the visible text, 0 to 1.
    Vec2 ShareOf(const TextMeshResult& info, const Vec3& corner);
    std::optional<Rect> extent_;  // bounds of the visible characters; measured on demand

private:
    struct Fill;
    // whether this component should change the text's mesh; kept because the functions above may be called before Awake
    bool isWanted_ = true;
};

class TextMeshProGradient : public TextMeshFill {
public:
    // true: the gradient spans each single character; false: it spans the whole text
    bool perQuad = true;
    Gradient horizontalGradient, verticalGradient;  // left to right and bottom to top; they are multiplied

    // Sets a gradient of the game's configuration. `colorType` 0 removes the gradient, 1 applies it from left to right,
    // 2 from bottom to top.
    void SetGradient(int colorType, const std::string& colorKey);

    void OnEnable() override { extent_.reset(); }

    BOOST_DESCRIBE_CLASS(TextMeshProGradient, (TextMeshFill), (perQuad, horizontalGradient, verticalGradient), (), ())

protected:
    void Modify(TextMeshResult& info, TextMeshInfo& mesh, size_t first) override;

private:
    std::optional<std::pair<Gradient, Gradient>> own_;  // the template's gradients, once others have been set
};

enum class RichTextGradientMode {
    None = 0,
    HorizontalWord = 1,
    VerticalWord = 2,
    HorizontalCharacter = 3,
    VerticalCharacter = 4
};
BOOST_DESCRIBE_ENUM(RichTextGradientMode, None, HorizontalWord, VerticalWord, HorizontalCharacter, VerticalCharacter)

class TextMeshProGradientAdvance : public TextMeshFill {
public:
    RichTextGradientMode gradientStyle = RichTextGradientMode::HorizontalWord;
    Strong<Texture> gradientTexture;
    // name of a gradient in the game's configuration, which sets `simplePixelY` and `gradientStyle`
    std::string gradientKey;
    float simplePixelY = 0;  // row in the gradient texture

    void SetGradientTexutre();
    void AnalyseGradientKey(const std::string& key);
    // Sets a gradient by its key. With `colorType` 0, removes the gradient instead.
    void ResetGradient(int colorType, const std::string& key);

    void RegisterVertexBuffersAction() override;
    void UnRegisterVertexBuffersAction() override;
    void Awake() override;
    void OnEnable() override;

    BOOST_DESCRIBE_CLASS(TextMeshProGradientAdvance, (TextMeshFill),
                         (gradientStyle, gradientTexture, gradientKey, simplePixelY, ResetGradient), (), ())

protected:
    void Modify(TextMeshResult& info, TextMeshInfo& mesh, size_t first) override;

private:
    void OnDirty() { extent_.reset(); }
};

}  // namespace client
