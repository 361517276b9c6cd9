// A picture without its colours, for things that can't be used at the moment.
#pragma shader Interface/Grey
#pragma queue transparent
#pragma property texture _MainTex white
#pragma property vector _ClipRect -1000000000 -1000000000 1000000000 1000000000
#pragma cull off
#pragma zwrite off
#pragma blend alpha

varying vec2 vUv, vPlace;
varying vec4 vColor;
#pragma vertex
void main() {
    vUv = aUv;
    vPlace = aPosition.xy;
    vColor = aColor;
    gl_Position = _ViewProjection * WorldPosition();
}
#pragma fragment
void main() {
    vec4 own = texture(_MainTex, vUv) * vColor;
    bool shown = vPlace.x >= _ClipRect.x && vPlace.y >= _ClipRect.y && vPlace.x <= _ClipRect.z && vPlace.y <= _ClipRect.w;
    fragColor = vec4(vec3(dot(own.rgb, vec3(0.3, 0.59, 0.11)) * 0.8), shown ? own.a : 0.0);
}
