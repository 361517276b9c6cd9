// One colour without lighting, for markers.
#pragma shader Unlit/Color
#pragma tag RenderType Opaque
#pragma property color _Color

#pragma vertex standard
#pragma fragment
void main() { fragColor = vec4(_Color.rgb, 1); }
