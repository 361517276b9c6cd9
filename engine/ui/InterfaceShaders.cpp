#include "engine/ui/InterfaceShaders.h"

namespace engine {
namespace {

#define INTERFACE_HEAD                                                                  \
    "#pragma queue transparent\n#pragma property texture _MainTex white\n"              \
    "#pragma property vector _ClipRect -1000000000 -1000000000 1000000000 1000000000\n" \
    "#pragma cull off\n#pragma zwrite off\n#pragma blend alpha\n"

// `Shown()` returns 1 inside the clip rectangle of the masks that contain the graphic, and 0 outside.
#define INTERFACE_VERTEX \
    R"glsl(
varying vec2 vUv, vPlace;
varying vec3 vNormal;
varying vec4 vColor;
varying float vKind;  // what the vertex belongs to: 0 an image, 1 a glyph, 2 a plain colour, 3 to 5 an image from another texture
#pragma vertex
void main() {
    vUv = aUv;
    vPlace = aPosition.xy;
    vNormal = aNormal;
    vColor = vec4(aColor.rgb, abs(aColor.a));
    vKind = aColor.a < 0.0 ? 1.0 : aUv.x < -1000.0 ? 2.0 : 0.0;
#ifdef _MoreTextures
    if (_MoreTextures > 0.0 && vKind == 0.0 && aUv2.x > 0.0) vKind = aUv2.x + 2.0;
#endif
    gl_Position = _ViewProjection * WorldPosition();
}
#pragma fragment
float Shown() { return vPlace.x >= _ClipRect.x && vPlace.y >= _ClipRect.y && vPlace.x <= _ClipRect.z && vPlace.y <= _ClipRect.w ? 1.0 : 0.0; }
)glsl"

// Canvases also use this shader for plain texts, plain colours and images from several textures, so that all of them
// can be drawn in one call.
const char* const image =
    "#pragma shader Interface/Image\n" INTERFACE_HEAD
    "#pragma property color _Color 1 1 1 1\n"
    "#pragma property texture _LetterTex white\n"
    "#pragma property texture _MainTex2 white\n#pragma property texture _MainTex3 white\n"
    "#pragma property texture _MainTex4 white\n#pragma property float _MoreTextures 0\n" INTERFACE_VERTEX R"glsl(
void main() {
    vec4 shown = vec4(1.0);
    if (vKind < 0.5) shown = texture(_MainTex, vUv);
    else if (vKind < 1.5) shown.a = texture(_LetterTex, vUv).r;
    else if (vKind > 4.5) shown = texture(_MainTex4, vUv);
    else if (vKind > 3.5) shown = texture(_MainTex3, vUv);
    else if (vKind > 2.5) shown = texture(_MainTex2, vUv);
    fragColor = shown * vColor * _Color;
    fragColor.a *= Shown();
}
)glsl";

const char* const text = "#pragma shader Interface/Text\n" INTERFACE_HEAD INTERFACE_VERTEX R"glsl(
void main() { fragColor = vec4(vColor.rgb, vColor.a * texture(_MainTex, vUv).r * Shown()); }
)glsl";

// The texture contains the distance to the glyph's edge: 0.5 is the edge, more is inside. Vertices with a normal of z =
// 1 take their colour from the gradient texture, at the coordinates given by x and y.
const char* const distanceText =
    "#pragma shader Interface/DistanceText\n" INTERFACE_HEAD
    "#pragma property color _FaceColor 1 1 1 1\n#pragma property color _OutlineColor 0 0 0 1\n"
    "#pragma property float _OutlineWidth 0\n#pragma property float _FaceDilate 0\n"
    "#pragma property texture _GradientTex white\n"
    "#pragma keywords OUTLINE_ON\n" INTERFACE_VERTEX R"glsl(
void main() {
    float distance = texture(_MainTex, vUv).r - 0.5 + _FaceDilate * 0.25;
    float soft = max(fwidth(distance) * 0.7, 0.0001);
    float inside = smoothstep(-soft, soft, distance);
    vec4 own = vColor * _FaceColor;
    if (vNormal.z > 0.5) own *= texture(_GradientTex, vNormal.xy);
    vec4 color = own;
    color.a *= inside;
#ifdef OUTLINE_ON
    float wide = smoothstep(-soft, soft, distance + _OutlineWidth * 0.25);
    color = vec4(mix(_OutlineColor.rgb, own.rgb, inside), mix(_OutlineColor.a, _FaceColor.a, inside) * vColor.a * wide);
#endif
    color.a *= Shown();
    fragColor = color;
}
)glsl";

template <const char* const& source>
Material& Lasting() {
    static Material& material = KeepForever(MakeAsset<Material>(&KeepForever(Shader::From(source, "built in"))));
    return material;
}

}  // namespace

void InterfaceShaders::Install() {
    imageMaterial();
    textMaterial();
    distanceTextMaterial();
}
Material& InterfaceShaders::imageMaterial() {
    return Lasting<image>();
}
Material& InterfaceShaders::textMaterial() {
    return Lasting<text>();
}
Material& InterfaceShaders::distanceTextMaterial() {
    return Lasting<distanceText>();
}

}  // namespace engine
