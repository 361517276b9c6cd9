// How far the scenery near a cloud of fog is, in hundreds of metres.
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
