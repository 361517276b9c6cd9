// Shows the picture of a camera on a raw image, through a texture that it creates and owns.
#pragma once

#include "client/Common.h"
#include "engine/render/Camera.h"
#include "engine/ui/UIImage.h"

namespace client {

class CSGUIRawTextureSetRenderTexture : public Component {
public:
    Ref<Camera> targetCamera;
    Ref<RawImage> rawImage;
    PixelFormat renderTextureFormat = PixelFormat::Rgba8;
    Vec2 size{1, 1};  // size of the texture, as factors for the size of this object's rectangle
    bool UseScreenSize = false;
    std::string materialKey;  // the material's property for the texture; empty: the image itself shows it

    void Start() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(CSGUIRawTextureSetRenderTexture, (Component),
                         (targetCamera, rawImage, renderTextureFormat, size, materialKey, UseScreenSize), (), ())

private:
    Strong<RenderTexture> m_RenderTexture;
};

}  // namespace client
