#include "engine/render/Render.h"

#include "engine/core/Time.h"
#include "engine/core/Transform.h"
#include "engine/core/World.h"
#include "engine/render/Astc.h"
#include "engine/render/BuiltInShaders.h"
#include "engine/render/CommandBuffer.h"
#include "engine/render/CullingGroup.h"
#include "engine/render/DrawTogether.h"
#include "engine/render/Lightmaps.h"
#include "engine/render/Painter.h"
#include "engine/render/Quality.h"
#include "engine/render/ReflectionProbe.h"
#include "engine/render/RenderKinds.h"
#include "engine/render/RenderScene.h"
#include "engine/render/RenderSettings.h"
#include "engine/render/RenderTypes.h"
#include "engine/render/ShadowMap.h"
#include "engine/render/effects/ParticleSystem.h"
#include "engine/render/effects/TrailRenderer.h"
#include "engine/render/image/ImagePasses.h"

namespace engine {
namespace {

struct ImmediateDraw {
    KeptDraw* draw;
    int layer;
    Ref<Camera> camera;
    bool forOne;
};

struct State {
    Strong<RenderTexture> screen, depth;
    DrawList list;
    DrawTogether together;
    std::vector<ImmediateDraw> immediate;
    KeptDraws immediateDraws;
    std::vector<Ref<Camera>> order;
    uint64_t moment = 1;
    double sceneStart = 0, unscaledSceneStart = 0;  // when a scene last replaced all others, by both clocks
    Vec2 size{1, 1};                                // size of the screen's image, relative to the device's size
    std::optional<Rect> safeArea;
    bool inFrame = false;
};
State& state() {
    static auto* state = new State;
    return *state;
}

Vec4 Extend(const Vec3& v, float w) {
    return {v.x, v.y, v.z, w};
}

void PutAmbient(FrameConstants& frame, const RenderSettings& settings) {
    const bool three = settings.ambientMode == AmbientMode::Trilight, flat = settings.ambientMode == AmbientMode::Flat;
    const float strength = flat || three ? 1 : settings.ambientIntensity;
    frame.ambientSky = (three ? settings.ambientSkyColor : settings.ambientLight).get().vec4() * strength;
    frame.ambientEquator = (three ? settings.ambientEquatorColor : settings.ambientLight).get().vec4() * strength;
    frame.ambientGround = (three ? settings.ambientGroundColor : settings.ambientLight).get().vec4() * strength;
}

void PutLights(FrameConstants& frame, const Light::Chosen& chosen) {
    for (size_t i = 0; i < chosen.size() && chosen[i]; ++i) {
        const Light& light = *chosen[i];
        const bool point = light.lightType == LightType::Point;
        frame.lightPlace[i] = point ? Extend(light.transform().position(), 1) : Extend(-light.transform().forward(), 0);
        frame.lightColor[i] = {light.color.r * light.intensity, light.color.g * light.intensity,
                               light.color.b * light.intensity, light.range};
        frame.lightLayers[i] = {light.cullingMask, 0, 0, 0};
    }
}

FrameConstants FrameOf(const Camera& camera, const PixelRect& rect, const ShadowMap& shadows) {
    FrameConstants frame;
    frame.view = camera.view();
    frame.projection = camera.projection();
    frame.viewProjection = frame.projection * frame.view;
    frame.cameraPosition = Extend(camera.transform().position(), camera.orthographic ? 0 : 1);
    frame.cameraForward = Extend(camera.transform().forward(), 0);
    const float time = Render::shaderTime();
    frame.time = {time, std::sin(time), std::cos(time), Time::delta()};
    frame.screenSize = {float(rect.width), float(rect.height), 1 / float(std::max(1, rect.width)),
                        1 / float(std::max(1, rect.height))};
    const RenderSettings& settings = RenderSettings::active();
    frame.fogColor = settings.fogColor.get().vec4();
    frame.fogRange = {settings.fogStartDistance, settings.fogEndDistance, settings.fogDensity,
                      settings.fog ? float(settings.fogMode.get()) : 0};
    PutAmbient(frame, settings);
    const Light::Chosen lights = Light::Choose(camera.transform().position(), camera.cullingMask);
    PutLights(frame, lights);
    shadows.Describe(frame, lights);
    return frame;
}

// Returns the camera constants for overlay canvases, whose coordinates are pixels from the lower left corner.
FrameConstants OverlayFrame(int width, int height) {
    FrameConstants frame;
    frame.projection = frame.viewProjection = Matrix4::Ortho(0, float(width), 0, float(height), -1000, 1000);
    frame.time = {float(Time::exactUnscaledTime() - state().unscaledSceneStart), 0, 0, Time::unscaledDelta()};
    frame.screenSize = {float(width), float(height), 1 / float(width), 1 / float(height)};
    return frame;
}

// Fills the list with all that the camera sees. Returns the edition of the render scene that it was made from.
uint64_t Collect(Camera& camera, DrawList& list) {
    list.Clear();
    RenderScene::current().Update();
    RenderScene::current().Collect(camera, list);
    const uint64_t edition = RenderScene::current().edition();
    for (ImmediateDraw& each : state().immediate) {
        if (each.forOne ? each.camera.get() != &camera : !(camera.cullingMask & 1 << each.layer)) continue;
        each.draw->batch.object.layer.x = float(each.layer);
        list.Add(each.draw->batch, SqrDistance(each.draw->bounds().center, camera.transform().position()));
    }
    CanvasSources::Collect(CanvasView(&camera, camera.pixelWidth(), camera.pixelHeight()), list);
    return edition;
}

void DrawSky(Painter& painter, const Camera& camera) {
    const Skybox* beside = camera.GetComponent<Skybox>();
    Material* own = beside && beside->enabled() && beside->material ? beside->material.get()
                                                                    : RenderSettings::active().skybox.get();
    DrawBatch batch;
    batch.mesh = &Mesh::quad();
    batch.material = own ? own : &BuiltInShaders::skyMaterial();
    painter.Draw(batch);
}

// Copies the depth buffer for shaders. The copy is valid until the next camera makes its own.
void KeepDepth(RenderTexture& picture) {
    if (picture.depthBits() == 0 || !Device::current()) return;
    Strong<RenderTexture>& kept = state().depth;
    if (!kept || kept->width() != picture.width() || kept->height() != picture.height())
        kept = MakeAsset<RenderTexture>(picture.width(), picture.height(), 24, PixelFormat::Depth);
    Device::current()->CopyDepth(picture.gpu(), kept->gpu());
    Shader::globals().SetTexture("_CameraDepthTexture", kept.get());
    Painter::current().NewRound();
}

// Returns whether the camera draws particles that fade near the surfaces behind them, for which it needs its depth.
bool HasSoftParticles(const Camera& camera, const DrawList& list, const RenderTexture& picture) {
    if (!Quality::current().softParticles || picture.depthBits() == 0) return false;
    // A mirror's near plane is tilted, so its depths don't tell how far away a surface is.
    const Matrix4 lens = camera.projection();
    if (lens(2, 0) != 0 || lens(2, 1) != 0) return false;
    return std::any_of(list.entries().begin(), list.entries().end(), [](const DrawList::Entry& entry) {
        const Material* material = entry.batch->material;
        return !DrawList::IsBeforeSky(entry) && material && material->drawnShader().Tag("SoftParticles") == "Yes";
    });
}

void DrawEntries(Painter& painter, Camera& camera, const DrawList& list, bool needsDepth) {
    const DrawTogether::Entries entries = list.entries();
    const auto sky = std::find_if(entries.begin(), entries.end(),
                                  [](const DrawList::Entry& entry) { return !DrawList::IsBeforeSky(entry); });
    DrawTogether& together = state().together;
    camera.PlayCommandBuffers(CameraEvent::BeforeOpaque);
    together.Draw(painter, {entries.begin(), sky});
    camera.PlayCommandBuffers(CameraEvent::AfterOpaque);
    if (camera.clearFlags == CameraClearFlags::Skybox && !camera.replacementShader()) DrawSky(painter, camera);
    // This comes after the sky, since some phones average the samples here: edges that are drawn later aren't smooth.
    if (painter.target() && (needsDepth || camera.depthTexture || ImagePasses::ReadDepth(camera)))
        KeepDepth(*painter.target());
    together.Draw(painter, {sky, entries.end()});
    camera.PlayCommandBuffers(CameraEvent::AfterTransparent);
}

// Returns the texture that the camera draws into, or null if its viewport lies outside of that texture.
Strong<RenderTexture> PictureOf(const Camera& camera) {
    RenderTexture& picture = camera.targetTexture() ? *camera.targetTexture() : Render::screen();
    const PixelRect rect = camera.pixelRect();
    const bool inside = rect.width > 0 && rect.height > 0 && rect.x < picture.width() && rect.y < picture.height() &&
                        rect.x + rect.width > 0 && rect.y + rect.height > 0;
    return inside ? &picture : nullptr;
}

// Returns whether a camera relies on what others have left in the depth buffer.
bool IsDepthShared(const RenderTexture& picture) {
    return std::ranges::any_of(Camera::all(), [&](const Camera* each) {
        return each->clearFlags == CameraClearFlags::Nothing && PictureOf(*each).get() == &picture;
    });
}

bool PaintsTheWholeScreen(const Ref<Camera>& camera) {
    if (!camera || camera->targetTexture() || camera->clearFlags > CameraClearFlags::SolidColor) return false;
    const PixelRect rect = camera->pixelRect();
    return rect.x <= 0 && rect.y <= 0 && rect.x + rect.width >= Render::screenWidth() &&
           rect.y + rect.height >= Render::screenHeight();
}

}  // namespace

static void BeginSceneTime() {
    state().sceneStart = Time::exactTime();
    state().unscaledSceneStart = Time::exactUnscaledTime();
}

void InstallRender(World& world, Device& device) {
    RegisterRenderTypes();
    AddRenderKinds(device.Supports(AstcPicture::format, false));
    BuiltInShaders::Install();
    RenderSettings::Reset();
    Shader::globals().Clear();
    Lightmaps::Clear();
    Render::keepsPicture = false;
    BeginSceneTime();
    static const Signal<void(const std::string&)>::Listener forget([](const std::string&) {
        RenderSettings::ForgetUnloaded();
        Lightmaps::ForgetUnloaded();
        if (Scenes::all().empty()) BeginSceneTime();  // before the objects of the next scene come to life
    });
    Scenes::unloaded.AddUnique(forget);
    world.OnPhase(Phase::Particles, "particles", [] {
        ParticleSystem::AdvanceAll();
        TrailRenderer::AdvanceAll();
    });
    world.OnPhase(Phase::Cameras, "drawing", [] { Render::DrawFrame(); });
}

static Vec2 DeviceSize() {
    const Device* device = Device::current();
    return device ? Vec2(float(std::max(1, device->width())), float(std::max(1, device->height()))) : Vec2(1280, 720);
}
int Render::screenWidth() {
    return std::max(1, int(std::lround(DeviceSize().x * state().size.x)));
}
int Render::screenHeight() {
    return std::max(1, int(std::lround(DeviceSize().y * state().size.y)));
}
void Render::SetResolution(int width, int height) {
    const Vec2 whole = DeviceSize();
    state().size = width > 0 && height > 0 ? Vec2(float(width) / whole.x, float(height) / whole.y) : Vec2::one;
}
Rect Render::safeArea() {
    if (!state().safeArea) return {0, 0, float(screenWidth()), float(screenHeight())};
    const Rect& area = *state().safeArea;
    const Vec2 size = state().size;
    return {area.x * size.x, area.y * size.y, area.width * size.x, area.height * size.y};
}
void Render::SetSafeArea(const std::optional<Rect>& area) {
    state().safeArea = area;
}
uint64_t Render::moment() {
    return state().moment;
}
float Render::shaderTime() {
    return float(Time::exactTime() - state().sceneStart);
}
std::string Render::interfaceName() {
    return Device::current() ? Device::current()->interfaceName() : "none";
}

// Returns the samples per pixel for the screen's image. Several are needed only if a camera shows more than UI windows,
// whose edges are smooth without them.
static int ScreenSamples() {
    const Camera* main = Camera::main();
    if (main && !main->allowMSAA) return 1;
    constexpr uint32_t windows = 1u << 5;
    const auto& all = Camera::all();
    const bool showsAWorld = std::any_of(all.begin(), all.end(), [](const Camera* each) {
        return !each->targetTexture() && (uint32_t(each->cullingMask) & ~windows) != 0;
    });
    return showsAWorld ? std::max(1, Quality::current().antiAliasing) : 1;
}

RenderTexture& Render::screen() {
    Strong<RenderTexture>& screen = state().screen;
    const int samples = ScreenSamples();
    // Between two frames, the texture isn't replaced: it holds the last image, which couldn't be drawn again if its
    // cameras are gone.
    if (!screen || (state().inFrame && screen->samples() != samples)) {
        screen = MakeAsset<RenderTexture>(screenWidth(), screenHeight(), 24, PixelFormat::Rgba8, samples);
        screen->SetName("screen");
    }
    screen->Resize(screenWidth(), screenHeight());
    return *screen;
}

static void ForgetImmediateDraws() {
    state().immediate.clear();
    state().immediateDraws.Clear();
}

// What is in view also decides what happens in the world, for instance which effects emit particles.
static void UpdateCullingGroups() {
    const std::vector<Ref<Camera>> cameras(Camera::all().begin(), Camera::all().end());
    for (const Ref<Camera>& camera : cameras)
        if (camera && camera->activeAndEnabled()) CullingGroup::UpdateFor(*camera);
}

void Render::DrawFrame() {
    RenderTexture::TidyTemporary();
    ++state().moment;
    // Once quitting has been requested, parts of the game are already gone: the last image stays until the window
    // closes.
    const bool keeps = std::exchange(keepsPicture, false) || World::current().quitAsked();
    if (!draws && !keeps) UpdateCullingGroups();
    if (!draws || keeps) return ForgetImmediateDraws();
    state().inFrame = true;
    Texture::SetDetail({Quality::current().textureLimit, Quality::current().anisotropicFiltering});
    std::vector<Ref<Camera>>& order = state().order;
    order.assign(Camera::all().begin(), Camera::all().end());
    std::sort(order.begin(), order.end(), [](const Ref<Camera>& a, const Ref<Camera>& b) {
        return std::tuple(!a->targetTexture(), a->depth, a->instanceId()) <
               std::tuple(!b->targetTexture(), b->depth, b->instanceId());
    });
    Painter& painter = Painter::current();
    // Without a camera that clears the whole screen, the last frame would show through. That happens before the first
    // camera exists, between two scenes, with a camera that covers only part of the screen, and with only UI cameras.
    if (covers > 0 || std::none_of(order.begin(), order.end(), PaintsTheWholeScreen))
        Painter::Forget(screen(), true, true);
    for (size_t i = 0; i < order.size(); ++i) {
        Camera* camera = order[i].get();
        if (!camera || !camera->activeAndEnabled() || (covers > 0 && !camera->targetTexture())) continue;
        // The camera clears the screen, so that phones needn't store what earlier ones have drawn there.
        if (PaintsTheWholeScreen(order[i])) Painter::Forget(screen(), true, true);
        try {
            DrawCamera(*camera);
        } catch (const std::exception& e) {
            LogException(e, camera->Describe());
        }
    }
    RenderTexture& picture = screen();
    DrawList& list = state().list;
    list.Clear();
    CanvasSources::Collect(CanvasView(nullptr, picture.width(), picture.height()), list);
    painter.SetTarget(picture);
    if (!list.entries().empty()) {
        list.Sort();
        painter.SetFrame(OverlayFrame(picture.width(), picture.height()));
        for (const DrawList::Entry& entry : list.entries()) painter.Draw(*entry.batch);
    }
    ForgetImmediateDraws();
    state().inFrame = false;
    Painter::Forget(picture, false, true);  // but not the colours: a script may still draw over the picture
    if (Device* device = Device::current()) device->Present(picture.gpu());
}

void Render::DrawCamera(Camera& camera) {
    if (!PictureOf(camera)) return;
    if (!state().inFrame) ++state().moment;
    Camera::preCull.Fire(camera);
    CullingGroup::UpdateFor(camera);
    const ShadowMap shadows = ShadowMap::Draw(camera);
    DrawList list = std::move(state().list);  // taken out, since a listener may draw another camera
    const uint64_t edition = Collect(camera, list);
    Camera::preRender.Fire(camera);
    if (RenderScene::current().edition() != edition) Collect(camera, list);  // the listeners may have changed the scene
    list.Sort();
    const Strong<RenderTexture> picture = PictureOf(camera);  // the listeners may have changed the camera's target
    if (!picture) return;

    Painter& painter = Painter::current();
    const PixelRect rect = camera.pixelRect();
    painter.SetTarget(*picture, rect);
    const bool hasSoftParticles = HasSoftParticles(camera, list, *picture);
    FrameConstants frame = FrameOf(camera, rect, shadows);
    // short enough that sparks just above the ground can be seen
    frame.cameraForward.w = hasSoftParticles ? 0.1f : 0;
    painter.SetFrame(frame);
    painter.SetShadowMap(shadows.texture.get());
    painter.SetReplacement(camera.replacementShader(), camera.replacementTag());
    painter.SetInvertCulling(camera.invertCulling);
    if (camera.clearFlags != CameraClearFlags::Nothing)
        painter.Clear(camera.clearFlags != CameraClearFlags::Depth ? &camera.backgroundColor : nullptr, true);
    DrawEntries(painter, camera, list, hasSoftParticles);
    painter.SetReplacement(nullptr, {});
    painter.SetShadowMap(nullptr);
    painter.SetInvertCulling(false);
    state().list = std::move(list);
    Camera::postRender.Fire(camera);
    if (!picture) return;
    // Whether the next drawing goes to another texture, so that the device would have to store the depth. On the screen, other
    // cameras and windows mostly go on at once, with the same depth buffer.
    const bool changesTarget = camera.targetTexture() || ImagePasses::Exist(camera);
    if (state().inFrame && changesTarget && !IsDepthShared(*picture)) Painter::Forget(*picture, false, true);
    ImagePasses::Apply(camera, *picture);
}

void Render::Blit(Texture& source, RenderTexture& target, Material* material, int pass) {
    Painter& painter = Painter::current();
    painter.NewRound();
    painter.Blit(source, target, {0, 0, target.width(), target.height()}, material, pass);
}

void Render::DrawMesh(Mesh& mesh, const Matrix4& matrix, Material& material, int layer, Camera* camera, int subMesh,
                      const PropertyBlock* overrides) {
    KeptDraw& draw = state().immediateDraws.Next();
    draw.Set(mesh, subMesh, material, matrix, overrides);
    state().immediate.push_back({&draw, layer, camera, camera != nullptr});
}

void Render::DrawMeshInstanced(Mesh& mesh, int subMesh, Material& material, std::span<const Matrix4> matrices,
                               const PropertyBlock* overrides, int layer, Camera* camera) {
    if (matrices.empty()) return;
    KeptDraw& draw = state().immediateDraws.Next();
    draw.Set(mesh, subMesh, material, matrices, overrides);
    state().immediate.push_back({&draw, layer, camera, camera != nullptr});
}

}  // namespace engine
