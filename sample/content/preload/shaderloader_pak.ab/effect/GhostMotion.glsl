// The after-images of a fast creature: outlines that fade, stretched along _TailVector, whose fourth value is the
// length.
#pragma shader Custom/Effects/GhostMotion
#pragma tag RenderType Transparent
#pragma queue transparent
#pragma property texture _MainTex
#pragma property color _TintColor 0.4 0.7 1 0.6
#pragma property vector _TailVector 0 0 0 0
#pragma instanced _TintColor _TailVector
#pragma zwrite off
#pragma blend add

varying vec4 vTint;
varying vec3 vNormal, vWorld;
varying vec2 vUv;

#pragma vertex
void main() {
    vNormal = WorldNormal();
    vec4 world = WorldPosition();
    world.xyz += _TailVector.xyz * _TailVector.w * 0.075 * max(0.0, dot(vNormal, _TailVector.xyz));
    vTint = _TintColor;
    vWorld = world.xyz;
    vUv = aUv;
    gl_Position = _ViewProjection * world;
}
#pragma fragment
void main() {
    float rim = 1.0 - abs(dot(normalize(vNormal), normalize(_CameraPosition.xyz - vWorld)));
    fragColor = vec4(vTint.rgb * texture(_MainTex, vUv).rgb, vTint.a * (0.25 + 0.75 * rim * rim));
}
