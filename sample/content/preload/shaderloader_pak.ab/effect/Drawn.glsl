// Effect material whose surface can be pulled towards a point, and can swell along its normals.
#pragma shader Effect/Drawn
#pragma tag RenderType Transparent
#pragma queue transparent
#pragma property color _TintColor 1 1 1 1
#pragma global vector _Attract_Pos 0 0 0 0
#pragma global float _Attract_Range 0
#pragma global float _ScaleByNormal 0
#pragma blend alpha

varying vec3 vNormal, vWorld;

#pragma vertex
void main() {
    vNormal = WorldNormal();
    vWorld = WorldPosition().xyz + vNormal * _ScaleByNormal;
    vec3 way = _Attract_Pos.xyz - vWorld;
    vWorld += way * (1.0 - smoothstep(0.0, max(_Attract_Range, 1e-4), length(way)));
    gl_Position = _ViewProjection * vec4(vWorld, 1);
}
#pragma fragment
void main() {
    fragColor = vec4(Fogged(_TintColor.rgb * Lit(normalize(vNormal), vWorld), vWorld), _TintColor.a);
}
