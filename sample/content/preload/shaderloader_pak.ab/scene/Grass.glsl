// Blades in the wind, drawn by the hundred. Each instance's colour tints it, from its foot to its tip.
#pragma shader Scene/Grass
#pragma tag RenderType TransparentCutout
#pragma queue cutout
#pragma property texture _MainTex
#pragma property color _Color 0.45 0.72 0.25 1
#pragma property color _FootColor 0.16 0.32 0.12 1
#pragma property float _Sway 0.12
#pragma instanced _Color
#pragma cull off

varying vec3 vTint, vWorld;
varying vec2 vUv;

#pragma vertex
void main() {
    vec4 world = WorldPosition();
    float wind = sin(_Time.x * 1.7 + world.x * 0.9 + world.z * 0.6) + 0.4 * sin(_Time.x * 4.1 + world.x * 2.3);
    world.xz += vec2(wind, wind * 0.5) * _Sway * aPosition.y * aPosition.y;
    vUv = aUv;
    vTint = mix(_FootColor.rgb, _Color.rgb, aUv.y) * Lit(vec3(0, 1, 0), world.xyz);
    vWorld = world.xyz;
    gl_Position = _ViewProjection * world;
}
#pragma fragment
void main() {
    if (texture(_MainTex, vUv).a < 0.5) discard;
    fragColor = vec4(Fogged(vTint, vWorld), 1);
}
