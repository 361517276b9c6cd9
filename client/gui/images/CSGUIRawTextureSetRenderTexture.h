// Shows on a raw image what a camera sees, through a texture that it makes and owns.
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
    Vec2 size{1, 1};  // in shares of its own rectangle
    bool UseScreenSize = false;
    std::string materialKey;  // the texture goes to the image's material under this name; none: to the image

    void Start() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(CSGUIRawTextureSetRenderTexture, (Component),
                         (targetCamera, rawImage, renderTextureFormat, size, materialKey, UseScreenSize), (), ())

private:
    Strong<RenderTexture> m_RenderTexture;
};

}  // namespace client
