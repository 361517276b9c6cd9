// The glowing rim of a model that vanishes from the ground up, drawn over the model; see ENABLE_HIGHTCLIP in
// Character/Body.
#pragma shader Effect/Rising
#pragma queue transparent
#pragma property texture _ClipHeightTex white exact
#pragma property color _TintColor 1 0.6 0.2 1
#pragma property float _ClipHeight 0
#pragma property float _RimWidth 0.12
#pragma cull off
#pragma zwrite off
#pragma blend add

#pragma vertex standard
#pragma fragment
void main() {
    float left = HeightLeft(vWorld, texture(_ClipHeightTex, vUv * 3.0).r, _ClipHeight);
    if (left < 0.0 || _ClipHeight <= 0.0) discard;
    fragColor = vec4(_TintColor.rgb, _TintColor.a * (1.0 - clamp(left / _RimWidth, 0.0, 1.0)));
}
