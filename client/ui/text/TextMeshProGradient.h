// Colour gradients over a text mesh: by its corners' colours, or by places in a gradient texture.
//
//     title.AddComponent<TextMeshProGradient>().SetGradient(1, "gold");
//
// A text has one at a time, the latest; it fills the text's characters until it goes.
#pragma once

#include "client/Common.h"
#include "engine/math/Gradient.h"
#include "engine/ui/text/TextMeshGraphic.h"

namespace client {

class TextMeshFill : public Component {
public:
    Ref<TextMeshGraphic> textMeshPro;  // that on the same object, if none is set

    virtual void RegisterVertexBuffersAction();
    virtual void UnRegisterVertexBuffersAction();
    bool isRegistered() const;

    void Awake() override;
    void OnDestroy() override { UnRegisterVertexBuffersAction(); }

    BOOST_DESCRIBE_CLASS(TextMeshFill, (Component),
                         (textMeshPro, RegisterVertexBuffersAction, UnRegisterVertexBuffersAction), (), ())

protected:
    // Of a character that has just been filled: its four corners, from the lower left clockwise.
    virtual void Modify(TextMeshResult& info, TextMeshInfo& mesh, size_t first) = 0;
    // Where a corner lies between the text's edges, 0 to 1.
    Vec2 ShareOf(const TextMeshResult& info, const Vec3& corner);
    std::optional<Rect> extent_;  // of the visible characters; none: measured when it is needed

private:
    struct Fill;
    bool isWanted_ = true;  // by whoever spoke last, maybe before it wakes
};

class TextMeshProGradient : public TextMeshFill {
public:
    bool perQuad = true;                            // over each character, instead of all of the text
    Gradient horizontalGradient, verticalGradient;  // from the left, from below; their product counts

    // One of the game configuration's. Type 0 gives the text back to itself, 1 colours it from left to right, 2 from
    // below.
    void SetGradient(int colorType, const std::string& colorKey);

    void OnEnable() override { extent_.reset(); }

    BOOST_DESCRIBE_CLASS(TextMeshProGradient, (TextMeshFill), (perQuad, horizontalGradient, verticalGradient), (), ())

protected:
    void Modify(TextMeshResult& info, TextMeshInfo& mesh, size_t first) override;

private:
    std::optional<std::pair<Gradient, Gradient>> own_;  // as its template has them, once others were set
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
    std::string gradientKey;  // of the game configuration's text gradients: row and style
    float simplePixelY = 0;   // the row

    void SetGradientTexutre();
    void AnalyseGradientKey(const std::string& key);
    // Type 0 gives the text back to itself.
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
