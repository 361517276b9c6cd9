// An image that can turn grey, and that can use its own copy of its material, so that changed values affect no other
// image.
#pragma once

#include "client/Common.h"
#include "engine/ui/UIImage.h"

namespace client {

enum class RenderMode { SpriteMode = 0, MaterialMode = 1 };
BOOST_DESCRIBE_ENUM(RenderMode, SpriteMode, MaterialMode)

class ImageEx : public UIImage {
public:
    RenderMode renderMode = RenderMode::SpriteMode;
    bool isSpriteFrames = false;  // the material contains the frames of an animation

    // Returns the interface's grey material. Set by the material's owner.
    static inline std::function<Material*()> grayMaterial = [] { return nullptr; };

    // Turns the image grey, or back to its colours: by the grey material, or in MaterialMode by the value "_Gray" of
    // the image's own material.
    void SetGray(bool gray);
    void SetGrayWithMaterialMode(bool isGray);
    void SetMaterialArg(const std::string& key, float value);
    void SetJueXingFire(float yOffset) { SetTextureOffset("_MaskTex", {0, yOffset}); }
    void SetTextureOffset(const std::string& name, const Vec2& offset);
    bool isGray() const { return _gray; }

    using UIImage::SetMaterial;
    void SetMaterial(Material* material) override;

    BOOST_DESCRIBE_CLASS(ImageEx, (UIImage), (renderMode, isSpriteFrames, SetGray, SetJueXingFire, SetMaterialArg), (),
                         ())

private:
    // Returns the image's private copy of its material, or null if the image has no material.
    Material* OwnMaterial();

    bool _gray = false;
    Claim<Strong<Material>> grayLook_;
    Strong<Material> m_GaryMatInstantiateAsset;  // the private copy of the material, once it was needed
};

}  // namespace client
