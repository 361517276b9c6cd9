// Runs the ImagePass components of a camera on its finished image. Internal to the engine.
#pragma once

#include "engine/render/Camera.h"

namespace engine::ImagePasses {

bool Exist(const Camera& camera);                          // whether any pass is enabled
bool ReadDepth(const Camera& camera);                      // whether any of the passes reads the depth texture
void Apply(const Camera& camera, RenderTexture& picture);  // runs the camera's passes on its part of the image

}  // namespace engine::ImagePasses
