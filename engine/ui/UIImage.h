// Shows a sprite on a canvas: unchanged, stretched between its borders, tiled, or only a part of it.
#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/layout/Layout.h"

namespace engine {

enum class ImageType { Simple = 0, Sliced = 1, Tiled = 2, Filled = 3 };
BOOST_DESCRIBE_ENUM(ImageType, Simple, Sliced, Tiled, Filled)
enum class FillMethod { Horizontal = 0, Vertical = 1, Radial90 = 2, Radial180 = 3, Radial360 = 4 };
BOOST_DESCRIBE_ENUM(FillMethod, Horizontal, Vertical, Radial90, Radial180, Radial360)

class UIImage : public Graphic, public LayoutItem {
public:
    Sprite* sprite() const { return sprite_.get(); }
    void SetSprite(Sprite* sprite);
    // Shown in place of `sprite` while it is set; never saved.
    Sprite* overrideSprite() const { return override_.get(); }
    void SetOverrideSprite(Sprite* sprite);
    Sprite* activeSprite() const { return override_ ? override_.get() : sprite_.get(); }
    // An image without a sprite is a plain rectangle. This makes the rectangle transparent until one of the two setters
    // above is called. The image still takes taps.
    void HideIfPlain();
    // Begins a request for an image that has to be loaded first, and returns its number. The caller shows the loaded
    // image only if `wish()` still returns that number: a newer request, or a call of one of the two setters above,
    // replaces the request.
    uint32_t Wish() { return ++wish_; }
    uint32_t wish() const { return wish_; }

    ImageType imageType() const { return type_; }
    void SetImageType(ImageType type) { Set(type_, type); }
    // sets whether the middle part of a sliced or tiled image is drawn
    void SetFillCenter(bool fill) { Set(fillCenter_, fill); }
    FillMethod fillMethod() const { return fillMethod_; }
    void SetFillMethod(FillMethod method) { Set(fillMethod_, method); }
    // Where the filling starts: 0 is left or bottom, 1 is right or top. For radial fillings, see UIImage.cpp.
    void SetFillOrigin(int origin) { Set(fillOrigin_, origin); }
    void SetFillClockwise(bool clockwise) { Set(fillClockwise_, clockwise); }
    float fillAmount() const { return fillAmount_; }
    void SetFillAmount(float amount) { Set(fillAmount_, Clamp01(amount)); }

    void SetNativeSize() override;
    float pixelsPerUnit() const;  // sprite pixels per canvas unit

    Texture* mainTexture() override;
    LayoutSize layoutSize(int axis) override;

    BOOST_DESCRIBE_CLASS(UIImage, (Graphic), (sprite, SetSprite, SetOverrideSprite, fillAmount, SetFillAmount), (),
                         (sprite_, type_, preserveAspect_, fillCenter_, fillMethod_, fillOrigin_, fillClockwise_,
                          fillAmount_))

protected:
    void OnPopulateMesh(VertexHelper& mesh) override;

private:
    template <class T>
    void Set(T& field, const T& value) {
        if (field == value) return;
        field = value;
        SetVerticesDirty();
    }
    void Show(Strong<Sprite>& place, Sprite* sprite);
    Rect DrawnRect() const;
    void Slice(VertexHelper& mesh, bool tiled) const;
    void FillPart(VertexHelper& mesh) const;

    Strong<Sprite> sprite_, override_;
    ImageType type_ = ImageType::Simple;
    FillMethod fillMethod_ = FillMethod::Radial360;
    bool preserveAspect_ = false, fillCenter_ = true, fillClockwise_ = true;
    int fillOrigin_ = 0;
    float fillAmount_ = 1;
    uint32_t wish_ = 0;
    bool isHidden_ = false;
};

// Shows a texture without a sprite, such as a photo, a map or the image of a camera.
class RawImage : public Graphic {
public:
    Texture* texture() const { return texture_.get(); }
    void SetTexture(Texture* texture);
    const Rect& uvRect() const { return uvRect_; }
    void SetUvRect(const Rect& rect);
    void SetNativeSize() override;
    Texture* mainTexture() override { return texture_ ? texture_.get() : Graphic::mainTexture(); }

    BOOST_DESCRIBE_CLASS(RawImage, (Graphic), (texture, SetTexture), (), (texture_, uvRect_))

protected:
    void OnPopulateMesh(VertexHelper& mesh) override;

private:
    Strong<Texture> texture_;
    Rect uvRect_{0, 0, 1, 1};
};

}  // namespace engine
