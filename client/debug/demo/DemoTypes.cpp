#include "client/debug/DebugTypes.h"
#include "client/debug/demo/ArtPreviewEntry.h"
#include "client/debug/demo/CSGUIHUDTextCanvasDemo.h"
#include "client/debug/demo/EffectSimulation.h"
#include "client/debug/demo/GrassDemos.h"
#include "client/debug/demo/MapCameraLuaTest.h"
#include "client/debug/demo/MaterialDemos.h"
#include "client/debug/demo/OverdrawGameCamera.h"
#include "client/debug/demo/R4ODemoActor.h"
#include "client/debug/demo/R4ODemoThirdCamera.h"
#include "client/debug/demo/TrapezoidAOIDemo.h"
#include "engine/core/SceneObject.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

void RegisterDemoTypes() {
    using namespace R4OSupport::SceneNavigation;
    Register<ArtPreviewEntry>("ArtPreviewEntry");
    Register<CH_STD_MAT::Demo::CH_STD_MATRotation>("CH_STD_MAT.Demo.CH_STD_MATRotation");
    Register<CH_STD_PointLightNode>("CH_STD_PointLightNode");
    Register<CSGUIHUDTextCanvasDemo>("CSGUIHUDTextCanvasDemo");
    Register<EffectDebugUtils::OverdrawGameCamera>("EffectDebugUtils.OverdrawGameCamera");
    Register<EffectDebugUtils::OverdrawGameCameraEffect>("EffectDebugUtils.OverdrawGameCameraEffect");
    Register<EffectDebugUtils::SyncSceneView>("EffectDebugUtils.SyncSceneView");
    Register<GrassGrid>("R4OSupport.VegetationSystem.GrassGrid");
    Register<GrassManager>("R4OSupport.VegetationSystem.GrassManager");
    Register<GrassSystemInstancingBufferDemo>("R4OSupport.VegetationSystem.GrassSystemInstancingBufferDemo");
    Register<GrassTrunk>("R4OSupport.VegetationSystem.GrassTrunk");
    Register<MapCameraLuaTest>("MapCameraLuaTest");
    MapCameraLuaTest::DescribeValues();
    OfferToScripts<MapCameraLuaTest>();
    Register<MoveCamera>("R4OSupport.VegetationSystem.MoveCamera");
    Register<R4ODemoActor>("R4OSupport.SceneNavigation.R4ODemoActor");
    Register<R4ODemoActorAnimatorEventReceiver>("R4OSupport.SceneNavigation.R4ODemoActorAnimatorEventReceiver");
    Register<R4ODemoBodyParent>("R4OSupport.SceneNavigation.R4ODemoBodyParent");
    Register<R4ODemoCineCameraLocator>("R4OSupport.SceneNavigation.R4ODemoCineCameraLocator");
    Register<R4ODemoThirdCamera>("R4OSupport.SceneNavigation.R4ODemoThirdCamera");
    Register<R4OGrassGPUInstancerPrefabManager>("R4OSupport.VegetationSystem.R4OGrassGPUInstancerPrefabManager");
    Register<ScratchCardMyTest>("ScratchCardMyTest");
    Register<ShowMipStreamingDebugger>("ShowMipStreamingDebugger");
    Register<TrapezoidAOIDemo>("TrapezoidAOIDemo");
}

}  // namespace client
