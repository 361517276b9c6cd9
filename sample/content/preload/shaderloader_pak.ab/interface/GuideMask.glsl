// Darkens the screen except for a hole over the part that the player should look at. The hole shrinks to its final size
// while _Scale falls from 1 to 0.
#pragma shader Interface/GuideMask
#pragma queue transparent
#pragma property vector _MaskRect 0 0 0 0
#pragma property float _ShowMask 0
#pragma property float _Scale 0
#pragma cull off
#pragma zwrite off
#pragma blend alpha

varying vec4 vColor;
#pragma vertex
void main() {
    vColor = aColor;
    gl_Position = _ViewProjection * WorldPosition();
}
#pragma fragment
void main() {
    vec2 middle = (_MaskRect.xy + _MaskRect.zw) * 0.5, half_ = (_MaskRect.zw - _MaskRect.xy) * 0.5;
    vec2 out_ = abs(gl_FragCoord.xy - middle) - half_ * (1.0 + _Scale * 6.0) + 12.0;
    float distance = length(max(out_, 0.0)) + min(max(out_.x, out_.y), 0.0) - 12.0;  // round corners
    fragColor = vec4(vColor.rgb, vColor.a * _ShowMask * smoothstep(-1.0, 3.0, distance));
}
