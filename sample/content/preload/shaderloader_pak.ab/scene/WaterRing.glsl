// Rings in the water around a character's feet, higher on some sides. They are fully visible with a _Distortion of 300.
#pragma shader Scene/WaterRing
#pragma tag RenderType Transparent
#pragma queue 3001
#pragma property color _Color 0.85 0.95 1 0.7
#pragma property float _Distortion 300
#pragma global vector _MobileTime
#pragma zwrite off
#pragma blend alpha

#pragma vertex standard
#pragma fragment
void main() {
    vec2 way = vUv * 2.0 - 1.0;
    float far = length(way), side = 0.75 + 0.25 * sin(atan(way.y, way.x) * 4.0);
    float height = max(sin(far * 24.0 - _MobileTime.y * 4.0), 0.0) * smoothstep(0.1, 0.3, far) * smoothstep(1.0, 0.3, far);
    fragColor = vec4(Fogged(_Color.rgb, vWorld), _Color.a * height * side * clamp(_Distortion / 300.0, 0.0, 1.0));
}
