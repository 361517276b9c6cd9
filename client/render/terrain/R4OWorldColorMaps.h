// The colours of the whole ground, or of the light on it, seen from above: what grows on it takes them over.
#pragma once

#include "client/render/shader/GlobalShaderValues.h"
#include "engine/core/Component.h"

namespace client {

class R4OWorldColorMap : public Component {
public:
    Strong<Texture> TerrainColorTex;
    Vec4 _WorldSpaceTerrainMapST{0, 0, 1, 1};  // from x and z in the world to the picture: offset, then scale
    Vec2 _RuntimeOffset;
    int mapSize = 512;
    float downScale = 1, texelPerUnit = 1;  // of who makes the picture

    void OnDisable() override { values_.Release(); }
    BOOST_DESCRIBE_CLASS(R4OWorldColorMap, (Component),
                         (TerrainColorTex, _WorldSpaceTerrainMapST, _RuntimeOffset, mapSize, downScale, texelPerUnit),
                         (), ())

protected:
    void Publish(const char* texture, const char* place);

private:
    GlobalShaderValues values_;
};

class R4OTerrainColorSampler : public R4OWorldColorMap {
public:
    void OnEnable() override { Publish("_WorldSpaceTerrainMapTex", "_WorldSpaceTerrainMapST"); }
    BOOST_DESCRIBE_CLASS(R4OTerrainColorSampler, (R4OWorldColorMap), (), (), ())
};
class R4OLightMapColorSampler : public R4OWorldColorMap {
public:
    void OnEnable() override { Publish("_WorldSpaceLightMapTex", "_WorldSpaceLightMapST"); }
    BOOST_DESCRIBE_CLASS(R4OLightMapColorSampler, (R4OWorldColorMap), (), (), ())
};
class R4OLightMapColorCapture : public R4OLightMapColorSampler {
    BOOST_DESCRIBE_CLASS(R4OLightMapColorCapture, (R4OLightMapColorSampler), (), (), ())
};

}  // namespace client
