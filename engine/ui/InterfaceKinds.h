// What this room adds to bundles: the kinds sprite and atlas (engine/content/SpriteData.h) and font.
#pragma once

namespace engine {

void AddInterfaceKinds();

}  // namespace engine
