// The sky of a map with weather: clear, or during rain nearly as grey as the fog.
#pragma shader Scene/Sky
#pragma property color _Top 0.24 0.46 0.78 1
#pragma property color _Horizon 0.78 0.88 0.95 1
#pragma global float _RainIntensity
#pragma cull off
#pragma zwrite off
varying vec3 vWay;
#pragma vertex
void main() {
    vec4 corner = FullScreen();
    mat4 back = inverse(_ViewProjection);
    vec4 far = back * vec4(corner.xy, 1, 1), near = back * vec4(corner.xy, -1, 1);
    vWay = far.xyz / far.w - near.xyz / near.w;
    gl_Position = vec4(corner.xy, 1, 1);
}
#pragma fragment
void main() {
    vec3 clear = mix(_Horizon.rgb, _Top.rgb, pow(clamp(normalize(vWay).y, 0.0, 1.0), 0.6));
    fragColor = vec4(mix(clear, _FogColor.rgb * 0.9, 0.9 * _RainIntensity), 1);
}
