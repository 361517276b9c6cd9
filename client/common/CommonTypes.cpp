/*
 * Makes the component types of this folder known to the engine under fixed text names, and opens
 * some members of GradientMeshEffect to scripts. RegisterCommonTypes goes through the types one by
 * one; for the gradient it also hands over a function that binds its properties through two
 * templates. OfferColor converts between script colours and stored bytes, while OfferMixing passes
 * values through unchanged. Both setters store the value first and then call Redraw. The only
 * state involved lies in the registries that these calls fill.
 */
#include "client/common/CommonTypes.h"

#include "client/common/Compression.h"
#include "client/common/Scheduler.h"
#include "client/common/components/AppComponents.h"
#include "client/common/components/BulletTimeObj.h"
#include "client/common/components/CameraComponents.h"
#include "client/common/components/DOTweenBuilder.h"
#include "client/common/components/DebugOnGUI.h"
#include "client/common/components/LifetimeComponents.h"
#include "client/common/components/LookAtXZLocker.h"
#include "client/common/components/MaterialFade.h"
#include "client/common/components/MaterialPropertyProxy.h"
#include "client/common/components/MeshEffects.h"
#include "client/common/components/MotionComponents.h"
#include "client/common/components/MoveToward.h"
#include "client/common/components/OctreeDemo.h"
#include "client/common/components/Preload.h"
#include "client/common/components/PropertyCurves.h"
#include "client/common/components/RefBrisk.h"
#include "client/common/components/RendererLOD.h"
#include "client/common/components/ScreenSnap.h"
#include "client/common/components/SwitchComponents.h"
#include "client/common/components/TransformHook.h"
#include "client/common/components/TransformSync.h"
#include "client/common/components/TransitionEffect.h"
#include "client/common/components/UIGraphicMaterialProperty.h"
#include "client/common/components/VisionBlocker.h"
#include "engine/core/Leads.h"
#include "engine/lua/ScriptProperties.h"

namespace client {

// Lets scripts read and set a member of a gradient. Scripts use colour components from 0 to 1, the mesh uses bytes.
template <auto member>
static void OfferMixing(script::ClassBinding& gradient, const char* name) {
    using T = std::remove_reference_t<decltype(std::declval<GradientMeshEffect&>().*member)>;
    // The accessors are passed as template arguments, so they must be lambdas without captures;
    // the unary plus turns each into a plain function pointer. The member comes from the template
    // parameter for the same reason, and its type T is deduced, so the setter accepts exactly the
    // type that is stored.
    script::AddProperty<+[](const GradientMeshEffect& from) { return from.*member; },
                        +[](GradientMeshEffect& to, T value) {
                            // Store before redrawing: with the order reversed, Redraw would run
                            // while the member still holds the old value.
                            to.*member = value;
                            to.Redraw();
                        }>(gradient, name);
}
// Takes only members of type Color32, so using it for one of the switches fails to compile.
// Members that need no conversion go through OfferMixing.
template <Color32 GradientMeshEffect::* color>
static void OfferColor(script::ClassBinding& gradient, const char* name) {
    // The getter builds a new Color on each read. A script that changes a component of the colour
    // it got doesn't change the gradient; it has to assign the whole colour back.
    script::AddProperty<+[](const GradientMeshEffect& from) {
        // The binding goes by position, so it relies on Color32 having exactly four members in the
        // order red, green, blue, alpha.
        const auto& [r, g, b, a] = from.*color;
        return Color::FromBytes(r, g, b, a);
    },
                        +[](GradientMeshEffect& to, const Color& value) {
                            // A byte has 256 steps, so a script may read back a slightly different
                            // value than it set: 0.3 lies between 76/255 (about 0.298) and 77/255
                            // (about 0.302).
                            to.*color = value.bytes();
                            to.Redraw();
                        }>(gradient, name);
}

// Each name is written out and not derived from the type, so renaming a class in C++ leaves its
// registered name as it was. Change a text only together with everything that looks up the type by
// it. A new component needs its header included above and a line here; the list is roughly
// alphabetical by class.
void RegisterCommonTypes() {
    Register<Accelerator>("Accelerator");
    Register<ActiveGameObjectByPlatform>("ActiveGameObjectByPlatform");
    Register<ActiveGameObjectWithCondition>("ActiveGameObjectWithCondition");
    Register<ActiveIfAppConfig>("ActiveIfAppConfig");
    Register<AnimationCurveReflection>("AnimationCurveReflection");
    Register<ApplicationDefaults>("ApplicationDefaults");
    Register<BriskEnableTracker>("BriskEnableTracker");
    Register<CameraImageEffect>("CameraImageEffect");
    Register<CameraImageEffectAnimatorController>("CameraImageEffectAnimatorController");
    Register<CameraLookAtXZLocker>("CameraLookAtXZLocker");
    Register<CameraRef>("CameraRef");
    Register<CheckScreenOrientation>("CheckScreenOrientation");
    // Some names carry a prefix that the C++ type doesn't show, here "Common."; others use
    // "Motion.", "Rendering." or "UI.Extension.". The prefix is part of the registered text, so a
    // search for the bare class name as a complete text doesn't find these types.
    Register<DebugOnGUI>("Common.DebugOnGUI");
    Register<DelayActiveObj>("DelayActiveObj");
    Register<DelayKillSelf>("DelayKillSelf");
    Register<DescriptionBriskBehaviour>("DescriptionBriskBehaviour");
    Register<DestroyEvent>("DestroyEvent");
    Register<DestroySelf>("DestroySelf");
    Register<DisableLookAtXZLocker>("DisableLookAtXZLocker");
    Register<DontDestroyOnLoad>("Common.DontDestroyOnLoad");
    Register<DOTweenBuilder>("DOTweenBuilder");
    Register<EasyRotation>("Motion.EasyRotation");
    Register<EasyRotationAxis>("Motion.EasyRotationAxis");
    Register<EasyTimeScale>("Motion.EasyTimeScale");
    Register<EnableBehaviour>("EnableBehaviour");
    Register<EnableGameObject>("EnableGameObject");
    Register<EnableGameObjectByApiLevel>("EnableGameObjectByApiLevel");
    Register<FollowPositionY>("FollowPositionY");
    Register<FpsLogic>("FpsLogic");
    Register<GameObjectAnimationEvent>("GameObjectAnimationEvent");
    Register<GameObjectDelayDestroy>("GameObjectDelayDestroy");
    Register<GameObjectEventTrigger>("GameObjectEventTrigger");
    Register<GameObjectLayerSetting>("GameObjectLayerSetting");
    Register<GameObjectStateByLOD>("Rendering.GameObjectStateByLOD");
    Register<Gradient_Text>("Gradient_Text");
    Register<GradientMeshEffect>("GradientMeshEffect");
    // The function captures nothing, so it doesn't depend on local variables of
    // RegisterCommonTypes, whenever it is run.
    OfferToScripts([] {
        BindClass<GradientMeshEffect>({}, [](script::ClassBinding& gradient) {
            // The text is the name that scripts use, and the member pointer selects the field. The
            // compiler can't tell whether the two belong together, so a mix-up such as "topColor"
            // with bottomColor would build without an error.
            OfferColor<&GradientMeshEffect::topColor>(gradient, "topColor");
            OfferColor<&GradientMeshEffect::bottomColor>(gradient, "bottomColor");
            OfferColor<&GradientMeshEffect::leftColor>(gradient, "leftColor");
            OfferColor<&GradientMeshEffect::rightColor>(gradient, "rightColor");
            // These three need no conversion, so they use the template that hands the value
            // through as it is.
            OfferMixing<&GradientMeshEffect::isHorizontal>(gradient, "isHorizontal");
            OfferMixing<&GradientMeshEffect::isVertical>(gradient, "isVertical");
            OfferMixing<&GradientMeshEffect::HtoV>(gradient, "HtoV");
        });
    });
    Register<GradientRamp>("GradientRamp");
    Register<KeepHeightAdjustDistanceWithFOV>("KeepHeightAdjustDistanceWithFOV");
    Register<MaterialFadeProfile>("MaterialFadeProfile");
    Register<MaterialFloatPropertyAnimationCurve>("MaterialFloatPropertyAnimationCurve");
    Register<MaterialPropertyAdvanceProxy>("MaterialPropertyAdvanceProxy");
    Register<MaterialPropertyAnimationBehaviour>("MaterialPropertyAnimationBehaviour");
    Register<MaterialPropertyBlockVector4AnimationCurve>("MaterialPropertyBlockVector4AnimationCurve");
    Register<MaterialPropertyProxy>("MaterialPropertyProxy");
    // Refers to the members by text, which the compiler doesn't compare with the class. If these
    // names change in MaterialPropertyProxy, this list has to change with them.
    Leads<MaterialPropertyProxy>("shader property", {"m_FloatPropertyName0", "m_FloatPropertyName1",
                                                     "m_FloatPropertyName2", "m_FloatPropertyName3"});
    Register<MeshRendererStateByLOD>("Rendering.MeshRendererStateByLOD");
    Register<MeshScaleOffset>("MeshScaleOffset");
    Register<MoveLocalTransformToward>("MoveLocalTransformToward");
    // Has the prefix "Motion.", unlike the similarly named MoveTransformToward types around it.
    // Don't align the names for the sake of looks.
    Register<MoveSmoothDamp>("Motion.MoveSmoothDamp");
    Register<MoveTransformInForwardDirWithMouse>("MoveTransformInForwardDirWithMouse");
    Register<MoveTransformToward>("MoveTransformToward");
    Register<MoveTransformTowardTransform>("MoveTransformTowardTransform");
    // Its GetUserAddress is implemented in Compression.cpp, beside the compression and encryption
    // of texts.
    Register<NetAddressHelper>("NetAddressHelper");
    Register<OctreeDemo>("OctreeDemo");
    Register<OrthographicCameraSizeContoller>("OrthographicCameraSizeContoller");
    Register<PerspectiveFOVContoller>("PerspectiveFOVContoller");
    Register<PolygonImage>("PolygonImage");
    Register<PositionRotateAboutAxis>("PositionRotateAboutAxis");
    Register<PrefabSelectorInternal>("PrefabSelectorInternal");
    Register<Preload>("Preload");
    Register<RefBrisk>("RefBrisk");
    Register<RefHolder>("RefHolder");
    Register<RendererDefault>("Rendering.RendererDefault");
    // The only registration here with a further setting: "fixedTimeUpdate" is named as ignored for
    // this type. It is given as text as well, so it has to be kept in step by hand.
    Register<BulletTimeObj>("BulletTimeObj").Ignored("fixedTimeUpdate");
    Register<RendererEnableToggle>("RendererEnableToggle");
    Register<RendererLOD>("Rendering.RendererLOD");
    Register<RendererSetter>("Rendering.RendererSetter");
    Register<RuntimeComponent>("RuntimeComponent");
    Register<Scheduler>("Scheduler");
    Register<SceneStaticBatchingMeshDataCtrl>("SceneStaticBatchingMeshDataCtrl");
    Register<StateMachineBehaviourEventReceiver>("StateMachineBehaviourEventReceiver");
    Register<ScreenSnap>("ScreenSnap");
    Register<ScriptableAndCondition>("ScriptableAndCondition");
    Register<ScriptableAPILevelCondition>("ScriptableAPILevelCondition");
    Register<ScriptableAppConfigCondition>("ScriptableAppConfigCondition");
    Register<ScriptableOrCondition>("ScriptableOrCondition");
    Register<ScriptableRuntimePlatformCondition>("ScriptableRuntimePlatformCondition");
    Register<ShaderGlobalAnimationBehaviour>("ShaderGlobalAnimationBehaviour");
    Register<ShaderGlobalVector4PropertyAnimationCurve>("ShaderGlobalVector4PropertyAnimationCurve");
    Register<ShaderGlobalVectorPropertyAnimationCurve>("ShaderGlobalVectorPropertyAnimationCurve");
    Register<SpriteFlip>("SpriteFlip");
    Register<TextVerticalGradientThreeColor>("UI.Extension.TextVerticalGradientThreeColor");
    Register<TimeScaleProperty>("TimeScaleProperty");
    Register<TimeScaleUpdateWithAnimatorCurve>("TimeScaleUpdateWithAnimatorCurve");
    Register<TransformHook>("TransformHook");
    Register<TransformReparent>("TransformReparent");
    Register<TransformSync>("TransformSync");
    Register<TransformSyncOther>("TransformSyncOther");
    Register<UIActorCameraLookAtXZLocker>("UIActorCameraLookAtXZLocker");
    Register<UIGraphicMaterialProperty>("UIGraphicMaterialProperty");
    Register<UIRenderOrder>("UIRenderOrder");
    Register<VisionBlocker>("VisionBlocker");
    Register<VisionBlockerDetector>("VisionBlockerDetector");
}

}  // namespace client
