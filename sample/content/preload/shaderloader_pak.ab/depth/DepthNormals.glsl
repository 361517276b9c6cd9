// The distance from the camera for Scene/FogCloud: 0 to 1 for 0 to 100 metres.
#pragma shader Hidden/Internal-DepthNormalsTexture
#pragma tag RenderType Opaque

vec4 Depth(vec3 place) { return vec4(vec3(clamp(dot(place - _CameraPosition.xyz, _CameraForward.xyz) / 100.0, 0.0, 1.0)), 1); }

#pragma vertex standard
#pragma fragment
void main() { fragColor = Depth(vWorld); }

#pragma subshader
#pragma tag RenderType TransparentCutout
#pragma vertex standard
#pragma fragment
void main() { fragColor = Depth(vWorld); }
