// Brightens a pixel a little each time that it is drawn, also by hidden surfaces.
#pragma shader Debug/Overdraw
#pragma tag RenderType Opaque
#pragma cull off
#pragma ztest off
#pragma zwrite off
#pragma blend add

#pragma vertex standard
#pragma fragment
void main() { fragColor = vec4(vec3(0.08), 1); }

#pragma subshader
#pragma tag RenderType Transparent
#pragma cull off
#pragma ztest off
#pragma zwrite off
#pragma blend add
#pragma vertex standard
#pragma fragment
void main() { fragColor = vec4(vec3(0.08), 1); }
