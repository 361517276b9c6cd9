// The bar of an overhead display: a background and two layers from one texture. The vertex colour's red and green say
// which share of each layer's width is empty.
#pragma shader HUD/WorldBar
#pragma tag RenderType Transparent
#pragma queue transparent
#pragma property texture _MainTex
#pragma cull off
#pragma zwrite off
#pragma blend alpha

#pragma vertex
out vec2 vBack, vLayer0, vLayer1;
out vec3 vLeft;  // x: distance to the right end, as a share of the bar; y and z are unused
out vec4 vTint;
void main() {
    vBack = aUv;
    vLayer0 = aUv2;
    vLayer1 = aUv3;
    vLeft.x = 0.5 - aPosition.x;
    vTint = aColor;
    gl_Position = _ViewProjection * WorldPosition();
}
#pragma fragment
in vec2 vBack, vLayer0, vLayer1;
in vec3 vLeft;
in vec4 vTint;
float Shown(vec2 uv, float empty) {
    float width = (abs(dFdx(uv.x)) + abs(dFdy(uv.x))) / max(abs(dFdx(vLeft.x)) + abs(dFdy(vLeft.x)), 1e-6);
    return step(empty + 1e-5, vLeft.x * width);
}
void main() {
    vec4 color = texture(_MainTex, vBack);
    vec4 trail = texture(_MainTex, vLayer0), value = texture(_MainTex, vLayer1);
    color = mix(color, trail, trail.a * Shown(vLayer0, vTint.r));
    color = mix(color, value, value.a * Shown(vLayer1, vTint.g));
    fragColor = vec4(color.rgb, color.a * vTint.a);
}
