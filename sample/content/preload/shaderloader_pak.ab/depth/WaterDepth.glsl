// Which ground below water lies in a band: below it for the deep, within it for the foam.
#pragma shader Hidden/Internal-WaterDepthTexture
#pragma tag RenderType Opaque
#pragma global float _WaterDeepReverse 1
#pragma global float _WaterDeepHeight 1
#pragma global float _WaterPlaneHeight
#pragma vertex standard
#pragma fragment
void main() {
    float below = (_WaterPlaneHeight - vWorld.y) / max(_WaterDeepHeight, 0.01);
    float band = _WaterDeepReverse > 0.0 ? clamp(below, 0.0, 1.0) : clamp(1.0 - abs(below), 0.0, 1.0);
    fragColor = vec4(vec3(band), 1);
}

#pragma subshader
#pragma tag RenderType TransparentCutout
#pragma vertex standard
#pragma fragment
void main() {
    float below = (_WaterPlaneHeight - vWorld.y) / max(_WaterDeepHeight, 0.01);
    float band = _WaterDeepReverse > 0.0 ? clamp(below, 0.0, 1.0) : clamp(1.0 - abs(below), 0.0, 1.0);
    fragColor = vec4(vec3(band), 1);
}
