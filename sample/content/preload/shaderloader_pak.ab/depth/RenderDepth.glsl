// The depth as seen by the camera of a shadow map, from 0 to 1.
#pragma shader Render Depth
#pragma tag RenderType Opaque
#pragma vertex standard
#pragma fragment
void main() { fragColor = vec4(vec3(gl_FragCoord.z), 1); }

#pragma subshader
#pragma tag RenderType TransparentCutout
#pragma vertex standard
#pragma fragment
void main() { fragColor = vec4(vec3(gl_FragCoord.z), 1); }
