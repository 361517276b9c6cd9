// An image that can turn grey, and that may wear its material alone: values set on it then change no other image.
#pragma once

#include "client/Common.h"
#include "engine/ui/UIImage.h"

namespace client {

enum class RenderMode { SpriteMode = 0, MaterialMode = 1 };
BOOST_DESCRIBE_ENUM(RenderMode, SpriteMode, MaterialMode)

class ImageEx : public UIImage {
public:
    RenderMode renderMode = RenderMode::SpriteMode;
    bool isSpriteFrames = false;  // its material carries the frames of an animation

    // The interface's grey material, set by its owner.
    static inline std::function<Material*()> grayMaterial = [] { return nullptr; };

    // By another material, or by a value of the own one.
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
    // None when it wears none.
    Material* OwnMaterial();

    bool _gray = false;
    Claim<Strong<Material>> grayLook_;
    Strong<Material> m_GaryMatInstantiateAsset;  // its private copy
};

}  // namespace client
