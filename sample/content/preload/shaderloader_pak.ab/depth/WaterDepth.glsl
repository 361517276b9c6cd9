// Draws the ground below a water surface, the brighter the deeper it lies. With _WaterDeepReverse -1, the brighter the
// closer it is to the height at which foam appears.
#pragma shader Hidden/Internal-WaterDepthTexture
#pragma tag RenderType Opaque
#pragma global float _WaterDeepReverse 1
#pragma global float _WaterDeepHeight 1
#pragma global float _WaterPlaneHeight

vec4 Band(float height) {
    float below = (_WaterPlaneHeight - height) / max(_WaterDeepHeight, 0.01);
    return vec4(vec3(_WaterDeepReverse > 0.0 ? clamp(below, 0.0, 1.0) : clamp(1.0 - abs(below), 0.0, 1.0)), 1);
}

#pragma vertex standard
#pragma fragment
void main() { fragColor = Band(vWorld.y); }

#pragma subshader
#pragma tag RenderType TransparentCutout
#pragma vertex standard
#pragma fragment
void main() { fragColor = Band(vWorld.y); }
