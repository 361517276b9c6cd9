// The depth for shaders that read _CameraDepthTexture.
#pragma shader Hidden/Internal-SimpleDepthTexture
#pragma tag RenderType Opaque
#pragma vertex standard
#pragma fragment
void main() { fragColor = vec4(vec3(gl_FragCoord.z), 1); }

#pragma subshader
#pragma tag RenderType TransparentCutout
#pragma vertex standard
#pragma fragment
void main() { fragColor = vec4(vec3(gl_FragCoord.z), 1); }
