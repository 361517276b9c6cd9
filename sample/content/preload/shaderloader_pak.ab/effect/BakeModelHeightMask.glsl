// A picture of a model from its front that contains the height of each part: the opacity falls from the ground up to
// _HeightFactor metres. Particles leave the model where the opacity is above their threshold.
#pragma shader Editor/BakeModelHeightMask
#pragma property texture _MainTex
#pragma property float _HeightFactor 5
#pragma cull off
#pragma ztest off
#pragma zwrite off

#pragma pass Mask
#pragma vertex
out float vHeight;
void main() {
    vHeight = clamp(aPosition.y / _HeightFactor, 0.0, 1.0);
    gl_Position = vec4(aPosition.x * 2.0 / _HeightFactor, vHeight * 2.0 - 1.0, 0, 1);
}
#pragma fragment
in float vHeight;
void main() { fragColor = vec4(1, 1, 1, 1.0 - vHeight * 0.99); }

// Widens the picture by one pixel, so that there are no gaps at the edges of the model.
#pragma pass Widen
#pragma vertex screen
#pragma fragment
void main() {
    vec2 pixel = 1.0 / vec2(textureSize(_MainTex, 0));
    vec4 most = vec4(0);
    for (int x = -1; x <= 1; ++x)
        for (int y = -1; y <= 1; ++y) most = max(most, texture(_MainTex, vUv + vec2(x, y) * pixel));
    fragColor = most;
}
