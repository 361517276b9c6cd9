// Registers the asset kinds of this module: sprite and atlas (see engine/content/SpriteData.h), and font.
#pragma once

namespace engine {

void AddInterfaceKinds();

}  // namespace engine
