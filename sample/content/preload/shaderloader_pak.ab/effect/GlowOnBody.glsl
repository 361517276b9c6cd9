// Like Effect/Glow, but also seen in front of what is up to two metres nearer to the camera, such as the body in which a
// hit's flash begins.
#pragma shader Effect/GlowOnBody
#pragma tag RenderType Transparent
#pragma queue transparent
#pragma property texture _MainTex
#pragma property color _TintColor
#pragma cull off
#pragma zwrite off
#pragma blend add

varying vec2 vUv;
varying vec4 vColor;
varying vec3 vWorld;

#pragma vertex
void main() {
    vec4 world = WorldPosition();
    vUv = aUv;
    vColor = aColor;
    vWorld = world.xyz;
    vec3 way = _CameraPosition.xyz - world.xyz;
    vec4 nearer = _ViewProjection * vec4(world.xyz + way * min(0.5, 2.0 / length(way)), 1);
    gl_Position = _ViewProjection * world;
    gl_Position.z = nearer.z / nearer.w * gl_Position.w;
}
#pragma fragment
void main() {
    vec4 color = texture(_MainTex, vUv) * _TintColor * vColor;
    fragColor = vec4(color.rgb, color.a * (1.0 - FogAmount(vWorld)));
}
