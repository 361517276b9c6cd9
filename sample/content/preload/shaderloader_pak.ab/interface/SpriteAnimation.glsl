// Plays an animation whose frames are parts of the texture, each given by offset and scale; a scale of 0 marks the end
// of the list. A second layer may run above the first at its own speed, where the mask allows it.
#pragma shader Interface/SpriteAnimation
#pragma queue transparent
#pragma property texture _MainTex white
#pragma property texture _MaskTex white
#pragma property vectors _Frames 32
#pragma property vectors _FramesLayer2 32
#pragma property float _FramesPerSecond 12
#pragma property float _FramesPerSecondLayer2 12
#pragma property vector _ClipRect -1000000000 -1000000000 1000000000 1000000000
#pragma cull off
#pragma zwrite off
#pragma blend alpha

varying vec2 vUv, vPlace;
varying vec4 vColor, vFrame, vFrame2;
#pragma vertex
void main() {
    int count = 0, count2 = 0;
    while (count < 32 && _Frames(count).z > 0.0) ++count;
    while (count2 < 32 && _FramesLayer2(count2).z > 0.0) ++count2;
    vFrame = count > 0 ? _Frames(int(_Time.x * _FramesPerSecond) % count) : vec4(0.0, 0.0, 1.0, 1.0);
    vFrame2 = count2 > 0 ? _FramesLayer2(int(_Time.x * _FramesPerSecondLayer2) % count2) : vec4(0.0);
    vUv = aUv;
    vPlace = aPosition.xy;
    vColor = aColor;
    gl_Position = _ViewProjection * WorldPosition();
}
#pragma fragment
void main() {
    fragColor = texture(_MainTex, vFrame.xy + vUv * vFrame.zw) * vColor;
    if (vFrame2.z > 0.0) {
        vec4 above = texture(_MainTex, vFrame2.xy + vUv * vFrame2.zw) * vColor;
        above.a *= texture(_MaskTex, vUv).r;
        fragColor = vec4(mix(fragColor.rgb, above.rgb, above.a), max(fragColor.a, above.a));
    }
    bool shown = vPlace.x >= _ClipRect.x && vPlace.y >= _ClipRect.y && vPlace.x <= _ClipRect.z && vPlace.y <= _ClipRect.w;
    if (!shown) fragColor.a = 0.0;
}
