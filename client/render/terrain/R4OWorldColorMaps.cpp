/*
 * Passes a colour texture and its placement, shifted by _RuntimeOffset, to the global shader
 * values.
 */
#include "client/render/terrain/R4OWorldColorMaps.h"

namespace client {

void R4OWorldColorMap::Publish(const char* texture, const char* place, const Vec4& map) {
    values_.SetTexture(texture, TerrainColorTex.get());
    values_.SetVector(place, {map.x + _RuntimeOffset.x, map.y + _RuntimeOffset.y, map.z, map.w});
}

}  // namespace client
