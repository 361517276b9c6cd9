#include "engine/render/RenderTypes.h"

#include "engine/core/NamedOperation.h"
#include "engine/core/Type.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/render/Quality.h"
#include "engine/render/ReflectionProbe.h"
#include "engine/render/RenderSettings.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "engine/render/effects/LineRenderer.h"
#include "engine/render/effects/ParticleSystem.h"
#include "engine/render/effects/TrailRenderer.h"
#include "engine/render/image/BrightnessContrastGammaEffect.h"
#include "engine/render/image/GaussianBlurEffect.h"
#include "engine/render/rig/CameraPostProcessing.h"
#include "engine/render/rig/Impulse.h"
#include "engine/render/rig/RigStages.h"

namespace engine {

void RegisterRenderTypes() {
    Register<Texture>("engine.Texture");
    Register<RenderTexture>("engine.RenderTexture");
    Register<Mesh>("engine.Mesh");
    Register<Shader>("engine.Shader");
    Register<Material>("engine.Material");
    Register<RenderSettings>("engine.RenderSettings");

    Register<Renderer>("engine.Renderer")
        .Saved("materials_", "sortingLayer_", "sortingOrder_", "lightmapIndex_", "lightmapScaleOffset_")
        .Property<&Renderer::sortingOrder, &Renderer::SetSortingOrder>("sortingOrder")
        .Property<&Renderer::sortingLayerId, &Renderer::SetSortingLayerId>("sortingLayerID");
    Register<MeshRenderer>("engine.MeshRenderer").Saved("mesh_");
    Register<SkinnedMeshRenderer>("engine.SkinnedMeshRenderer").Saved("bones_", "rootBone_", "ownBounds_");
    Register<RibbonRenderer>("engine.RibbonRenderer");
    Register<LineRenderer>("engine.LineRenderer").Saved("positions_");
    Register<BoltRenderer>("engine.BoltRenderer");
    Register<TrailRenderer>("engine.TrailRenderer");
    Register<ParticleSystem>("engine.ParticleSystem");
    AddOperation<+[](ParticleSystem& it) { it.Play(); }>("Play");
    AddOperation<&ParticleSystem::Play>("Play");
    AddOperation<+[](ParticleSystem& it) { it.Stop(); }>("Stop");
    AddOperation<+[](ParticleSystem& it, bool all) { it.Stop(all); }>("Stop");
    AddOperation<+[](ParticleSystem& it) { it.Pause(); }>("Pause");
    AddOperation<+[](ParticleSystem& it) { it.Clear(); }>("Clear");
    AddOperation<&ParticleSystem::Emit>("Emit");
    Register<Camera>("engine.Camera").Saved("target_").Property<&Camera::aspect, &Camera::SetAspect>("aspect");
    Register<StreamingController>("engine.StreamingController");
    Register<ReflectionProbe>("engine.ReflectionProbe");
    Register<Skybox>("engine.Skybox");
    Register<Light>("engine.Light");

    Register<ImageEffect>("engine.ImageEffect");
    Register<GrayscaleEffect>("engine.GrayscaleEffect");
    Register<RadialBlurEffect>("engine.RadialBlurEffect");
    Register<WiggleEffect>("engine.WiggleEffect");
    Register<GaussianBlurEffect>("engine.GaussianBlurEffect");
    Register<BrightnessContrastGammaEffect>("engine.BrightnessContrastGammaEffect");
    Register<PostProcessProfile>("engine.PostProcessProfile");
    Register<PostProcessVolume>("engine.PostProcessVolume");
    Register<PostProcessLayer>("engine.PostProcessLayer");
    Register<ActiveVolumeDetector>("engine.ActiveVolumeDetector").Order(LateOrder::CameraReader);

    Register<VirtualCamera>("engine.VirtualCamera").Saved("priority_", "follow_", "lookAt_");
    Register<CameraBrain>("engine.CameraBrain").Order(LateOrder::CameraRig);
    Register<RigExtension>("engine.RigExtension");
    Register<FramingFollower>("engine.FramingFollower").Saved("damping_");
    Register<OrbitAim>("engine.OrbitAim");
    Register<CameraOffset>("engine.CameraOffset");
    Register<TargetGroup>("engine.TargetGroup").Order(LateOrder::CameraInput);
    Register<CameraPostProcessing>("engine.CameraPostProcessing");
    Register<ImpulseSource>("engine.ImpulseSource");
    Register<ImpulseListener>("engine.ImpulseListener");
}

}  // namespace engine
