#include "client/render/image/VintageEffect.h"

#include "client/render/shader/ColorfulFXResources.h"
#include "engine/render/Render.h"

namespace client {

// _Parameter.x: strength of the effect; _Parameter.y: number of squares in the look-up texture, 0 if there is none.
static const ImageShader vintage(R"glsl(
#pragma shader Image/Vintage
#pragma property texture _MainTex
#pragma property texture _Colors
#pragma property vector _Parameter 1 0 0 0
#pragma vertex screen
#pragma fragment
vec3 OldPhotograph(vec3 color) {
    return mix(vec3(0.13, 0.08, 0.05), vec3(1.0, 0.93, 0.77), dot(color, vec3(0.299, 0.587, 0.114)));
}
vec3 LookUp(vec3 color, float squares) {
    vec3 at = color * (squares - 1.0);
    float blue = min(floor(at.b), squares - 2.0);
    vec2 place = vec2((at.r + 0.5 + blue * squares) / (squares * squares), (at.g + 0.5) / squares);
    vec3 less = textureLod(_Colors, place, 0.0).rgb, more = textureLod(_Colors, place + vec2(1.0 / squares, 0.0), 0.0).rgb;
    return mix(less, more, at.b - blue);
}
void main() {
    vec4 color = texture(_MainTex, vUv);
    vec3 seen = clamp(color.rgb, 0.0, 1.0);
    vec3 look = _Parameter.y >= 2.0 ? LookUp(seen, _Parameter.y) : OldPhotograph(seen);
    fragColor = vec4(mix(color.rgb, look, _Parameter.x), color.a);
}
)glsl");

void VintageEffect::OnRenderImage(RenderTexture& source, RenderTexture& target) {
    if (amount <= 0) return;
    const ColorfulFXResources* resources = ColorfulFXResources::Singleton();
    Texture* colors = resources ? resources->LoadInstagramFast(filter) : nullptr;
    Material& material = material_.From(vintage);
    material.SetTexture("_Colors", colors);
    material.SetVector("_Parameter", {amount, colors ? float(colors->height()) : 0, 0, 0});
    Render::Blit(source, target, &material);
}

}  // namespace client
