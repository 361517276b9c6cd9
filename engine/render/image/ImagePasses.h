// What the ImagePass components of a camera make of its finished picture. The engine's own.
#pragma once

#include "engine/render/Camera.h"

namespace engine::ImagePasses {

bool ReadDepth(const Camera& camera);  // whether one of them does
// `rect`: the camera's part of the picture.
void Apply(const Camera& camera, RenderTexture& picture, const PixelRect& rect);

}  // namespace engine::ImagePasses
