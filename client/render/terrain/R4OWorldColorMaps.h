// The colours of a map's terrain, or of its lightmap, seen from above. Plants on the ground take over these colours.
#pragma once

#include "client/render/shader/GlobalShaderValues.h"
#include "engine/core/Component.h"
#include "engine/render/Shader.h"

namespace client {

class R4OWorldColorMap : public Component {
public:
    Strong<Texture> TerrainColorTex;
    Vec2 _RuntimeOffset;
    // Only used by the tool that creates the texture.
    int mapSize = 512;
    float downScale = 1, texelPerUnit = 1;
    Strong<Texture> outut1_texture2D, outut2_texture2D;
    Strong<Shader> m_LightmapShader;

    void OnDisable() override { values_.Release(); }
    BOOST_DESCRIBE_CLASS(R4OWorldColorMap, (Component),
                         (TerrainColorTex, _RuntimeOffset, mapSize, downScale, texelPerUnit, outut1_texture2D,
                          outut2_texture2D, m_LightmapShader),
                         (), ())

protected:
    // Sets two global shader properties: the one named `texture` to TerrainColorTex, and the one named `place` to
    // `map`, which converts x and z in world space to texture coordinates (offset in xy, scale in zw).
    void Publish(const char* texture, const char* place, const Vec4& map);

private:
    GlobalShaderValues values_;
};

class R4OTerrainColorSampler : public R4OWorldColorMap {
public:
    Vec4 _WorldSpaceTerrainMapST{0, 0, 1, 1};
    void OnEnable() override {
        Publish("_WorldSpaceTerrainMapTex", "_WorldSpaceTerrainMapST", _WorldSpaceTerrainMapST);
    }
    BOOST_DESCRIBE_CLASS(R4OTerrainColorSampler, (R4OWorldColorMap), (_WorldSpaceTerrainMapST), (), ())
};
class R4OLightMapColorSampler : public R4OWorldColorMap {
public:
    Vec4 _WorldSpaceLightMapST{0, 0, 1, 1};
    void OnEnable() override { Publish("_WorldSpaceLightMapTex", "_WorldSpaceLightMapST", _WorldSpaceLightMapST); }
    BOOST_DESCRIBE_CLASS(R4OLightMapColorSampler, (R4OWorldColorMap), (_WorldSpaceLightMapST), (), ())
};
// Publishes the same light map as R4OLightMapColorSampler. Its field has another name in existing content.
class R4OLightMapColorCapture : public R4OWorldColorMap {
public:
    Vec4 _WorldSpaceTerrainMapST{0, 0, 1, 1};
    void OnEnable() override { Publish("_WorldSpaceLightMapTex", "_WorldSpaceLightMapST", _WorldSpaceTerrainMapST); }
    BOOST_DESCRIBE_CLASS(R4OLightMapColorCapture, (R4OWorldColorMap), (_WorldSpaceTerrainMapST), (), ())
};

}  // namespace client
