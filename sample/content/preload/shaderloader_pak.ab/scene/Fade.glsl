// Scenery that appears or disappears as a whole. Its depth is drawn first, so that its far side doesn't shine through.
#pragma shader Scene/Fade
#pragma tag RenderType Transparent
#pragma queue transparent
#pragma property texture _MainTex
#pragma property color _Color
#pragma property float _Alpha 1
#pragma property float _Cull 2
#pragma global color _R4O_EnvironmentAmbientColor 1 1 1 1

#pragma colormask 0
#pragma vertex standard
#pragma fragment
void main() { fragColor = vec4(0); }

#pragma pass Color
#pragma colormask 15
#pragma zwrite off
#pragma blend alpha
#pragma vertex standard
#pragma fragment
void main() {
    vec4 color = texture(_MainTex, vUv) * _Color * vColor;
    vec3 light = Lit(SeenNormal(vNormal, vWorld), vWorld) * _R4O_EnvironmentAmbientColor.rgb * _R4O_EnvironmentAmbientColor.a;
    fragColor = vec4(Fogged(color.rgb * light, vWorld), color.a * _Alpha);
}
