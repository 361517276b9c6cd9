// Draws depth of field, bloom and vignette.
#include "engine/render/Render.h"
#include "engine/render/image/PostProcess.h"

namespace engine {
namespace {

enum Pass { Blurred, Focused, Bright, Smaller, Larger, Finished };

const ImageShader shader(R"glsl(
#pragma shader Image/PostProcess
#pragma property texture _MainTex
#pragma property texture _Other black
#pragma global texture _CameraDepthTexture white
#pragma global vector _CameraDepthPart 1 1 0 0  // scale and offset of the visible part of the texture
#pragma property vector _Lens 10 0 0.03 0    // focus distance, blur radius at infinity as a share of the picture's height, maximum radius
#pragma property vector _Bright 1 0.5 65000 1  // threshold, softness, maximum, intensity
#pragma property vector _Reach 1 1 0 0       // distance of the bloom samples in pixels
#pragma property vector _Edge 0.5 0.5 0 0    // centre and darkness of the vignette
#pragma property color _EdgeColor 0 0 0 1

#ifdef FRAGMENT
// Returns the circle of confusion: the blur radius as a share of the picture's height. Negative in front of the focus.
float Circle(vec2 uv) {
    float far = EyeDepth(texture(_CameraDepthTexture, uv * _CameraDepthPart.xy + _CameraDepthPart.zw).r);
    return clamp((1.0 - _Lens.x / far) * _Lens.y, -_Lens.z, _Lens.z);
}
vec4 Four(vec2 reach) {
    vec4 step = vec4(reach, -reach) / vec4(textureSize(_MainTex, 0), textureSize(_MainTex, 0));
    return (texture(_MainTex, vUv + step.xy) + texture(_MainTex, vUv + step.zy) + texture(_MainTex, vUv + step.xw) + texture(_MainTex, vUv + step.zw)) * 0.25;
}
#endif

// Samples on a spiral with the radius of the blur. Sharp foreground pixels don't bleed into the blurred background.
#pragma pass Blurred
#pragma vertex screen
#pragma fragment
void main() {
    float own = abs(Circle(vUv));
    vec2 size = vec2(textureSize(_MainTex, 0));
    vec4 sum = texture(_MainTex, vUv);
    float weight = 1.0;
    for (int i = 1; i <= 28; ++i) {
        float away = sqrt(float(i) / 28.0) * own, turn = float(i) * 2.399963;
        vec2 at = vUv + vec2(cos(turn) * size.y / size.x, sin(turn)) * away;
        float there = Circle(at), counts = there < 0.0 || abs(there) >= away * 0.7 ? 1.0 : 0.05;
        sum += texture(_MainTex, at) * counts;
        weight += counts;
    }
    fragColor = sum / weight;
}

#pragma pass Focused
#pragma vertex screen
#pragma fragment
void main() {
    float pixels = abs(Circle(vUv)) * float(textureSize(_MainTex, 0).y);
    fragColor = mix(texture(_MainTex, vUv), texture(_Other, vUv), smoothstep(0.5, 2.0, pixels));
}

#pragma pass Bright
#pragma vertex screen
#pragma fragment
void main() {
    vec3 color = min(Four(vec2(1)).rgb, vec3(_Bright.z));
    float light = max(color.r, max(color.g, color.b)), knee = _Bright.x * _Bright.y + 1e-4;
    float soft = clamp(light - _Bright.x + knee, 0.0, 2.0 * knee);
    fragColor = vec4(color * max(soft * soft / (4.0 * knee), light - _Bright.x) / max(light, 1e-4), 1);
}

#pragma pass Smaller
#pragma vertex screen
#pragma fragment
void main() { fragColor = Four(_Reach.xy); }

// Bloom: enlarges the sum of the smaller images and adds the image of this size. The pass `Finished` divides the total
// by the number of images.
#pragma pass Larger
#pragma vertex screen
#pragma fragment
void main() { fragColor = Four(_Reach.xy * 0.5) + texture(_Other, vUv); }

#pragma pass Finished
#pragma vertex screen
#pragma fragment
void main() {
    vec4 color = texture(_MainTex, vUv);
    color.rgb += texture(_Other, vUv).rgb * _Bright.w;
    vec2 size = vec2(textureSize(_MainTex, 0)), way = abs(vUv - _Edge.xy) * _Edge.z * vec2(1.0, size.y / size.x);
    float light = pow(clamp(1.0 - dot(way, way), 0.0, 1.0), 5.0);
    fragColor = vec4(mix(_EdgeColor.rgb, color.rgb, mix(1.0, light, _EdgeColor.a)), color.a);
}
)glsl");

// Halving a narrow image again and again ends at 0, which is no size for a texture, so each side
// stays at least 1.
Strong<RenderTexture> Sized(int width, int height, PixelFormat format) {
    return RenderTexture::Temporary(std::max(1, width), std::max(1, height), 0, format);
}

}  // namespace

Material& PostProcessLayer::Prepared() {
    return material_.From(shader);
}

// Depth of field comes first, so that bloom and vignette work on the blurred image. Without any
// effect nothing is drawn, which `ImagePasses` takes as an unchanged image.
void PostProcessLayer::OnRenderImage(RenderTexture& source, RenderTexture& target) {
    const PostProcessSettings settings = Settings();
    if (!settings.draws()) return;
    const bool more = settings.glows() || settings.darkens();
    Strong<RenderTexture> picture = &source;
    if (settings.focuses()) {
        // A texture in between is needed only if `Finish` still has to read the result. Otherwise
        // `Focus` draws straight into the target.
        picture = more ? Sized(source.width(), source.height(), source.format()) : Strong(&target);
        Focus(source, *picture, settings.depthOfField);
    }
    if (more) Finish(*picture, target, settings);
}

void PostProcessLayer::Focus(RenderTexture& source, RenderTexture& target, const DepthOfFieldSettings& settings) {
    constexpr float sensorHeight = 0.024f, most = 0.03f;
    // The lower limits keep the divisions valid: the focus stays beyond the focal length, and the
    // aperture above 0. With 50 mm, f/5.6 and 10 m, the opening is 0.0089 m and the blur radius at
    // infinity about 0.00094 of the picture's height, which is one pixel of 1080.
    const float focal = std::max(settings.focalLength.value, 1.0f) / 1000,
                focus = std::max(settings.focusDistance.value, focal * 1.1f),
                opening = focal / std::max(settings.aperture.value, 0.05f);
    Material& material = Prepared();
    material.SetVector("_Lens", {focus, opening * focal / (focus - focal) / sensorHeight / 2, most, 0});
    // The blur is computed at half the width and height to save time. `Focused` takes the sharp
    // source where the radius is below half a pixel and only the blurred image from two pixels on,
    // so the lower resolution doesn't show in sharp areas.
    Strong<RenderTexture> blurred = Sized(source.width() / 2, source.height() / 2, source.format());
    Render::Blit(source, *blurred, &material, Blurred);
    material.SetTexture("_Other", blurred.get());
    Render::Blit(source, target, &material, Focused);
}

// Bloom: halves the image of the bright areas again and again, then adds up all sizes on the way back.
Strong<RenderTexture> PostProcessLayer::Glow(RenderTexture& source, const BloomSettings& settings) {
    int width = source.width() / 2, height = source.height() / 2;
    if (bloomSize) bloomSize(width, height);
    // Half floats keep values above 1, so bright areas can glow more strongly than white ones.
    const PixelFormat format = RenderTexture::Supports(PixelFormat::RgbaHalf) ? PixelFormat::RgbaHalf : source.format();
    const float stretch = std::clamp(settings.anamorphicRatio.value, -1.0f, 1.0f);
    const int sizes = std::clamp(int(settings.diffusion.value), 1, 10);
    Material& material = Prepared();
    Vec4 bright{settings.threshold.value, Clamp01(settings.softKnee.value), settings.clamp.value, 0};
    material.SetVector("_Bright", bright);
    // Only one direction is stretched: a ratio of 0.5 gives a reach of 1.5 by 1 pixels, and -0.5
    // gives 1 by 1.5.
    material.SetVector("_Reach", {1 + std::max(0.0f, stretch), 1 + std::max(0.0f, -stretch), 0, 0});
    std::vector<Strong<RenderTexture>> chain{Sized(width, height, format)};
    Render::Blit(source, *chain[0], &material, Bright);
    // Stops early once the shorter side is 4 pixels or less. From 960 x 540, a diffusion of 7
    // gives seven images down to 15 x 8, whereas 10 gives only eight, since the last one is 4
    // pixels high.
    while (int(chain.size()) < sizes && std::min(width, height) > 4) {
        width /= 2;
        height /= 2;
        chain.push_back(Sized(width, height, format));
        Render::Blit(*chain[chain.size() - 2], *chain.back(), &material, Smaller);
    }
    // The way back adds up one image per size, so the intensity is divided by their number. This
    // has to wait until the chain is complete, because it can be shorter than `sizes`.
    bright.w = settings.intensity.value / float(chain.size());
    material.SetVector("_Bright", bright);
    Strong<RenderTexture> sum = chain.back();
    // Runs from the second smallest image to the largest. With a single image the loop is skipped
    // and that image is the result. Each sum needs a new texture, since the image of the same size
    // is being read as `_Other`.
    for (size_t i = chain.size() - 1; i-- > 0;) {
        Strong<RenderTexture> larger = Sized(chain[i]->width(), chain[i]->height(), format);
        material.SetTexture("_Other", chain[i].get());
        Render::Blit(*sum, *larger, &material, Larger);
        sum = larger;
    }
    return sum;
}

void PostProcessLayer::Finish(RenderTexture& source, RenderTexture& target, const PostProcessSettings& settings) {
    Material& material = Prepared();
    // `Glow` has to run before `_Other` is set, because it uses the same property for its own
    // steps. It also leaves the intensity for `Finished` in `_Bright`.
    const Strong<RenderTexture> glow = settings.glows() ? Glow(source, settings.bloom) : nullptr;
    // Black adds nothing, so without bloom it doesn't matter which intensity `_Bright` still
    // holds.
    material.SetTexture("_Other", glow ? static_cast<Texture*>(glow.get()) : &Texture::black());
    const VignetteSettings& edge = settings.vignette;
    // At 0 the light is 1 everywhere. An intensity of 0.5 gives 1.5: with the centre in the
    // middle, a quarter of the width to its side leaves about 47% of the light, and the side edge
    // under 2%.
    const float dark = settings.darkens() ? Clamp01(edge.intensity.value) * 3 : 0;
    material.SetVector("_Edge", {edge.center.value.x, edge.center.value.y, dark, 0});
    material.SetColor("_EdgeColor", edge.color.value);
    Render::Blit(source, target, &material, Finished);
    material.SetTexture("_Other", nullptr);  // returns the temporary textures to the pool
}

}  // namespace engine
