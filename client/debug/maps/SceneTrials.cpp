/*
 * Lets a single map run on its own: small components prepare bundles, load the map, create a
 * player and show NPC previews, shakes and trigger counts. SceneCreator has the longest path:
 * Start begins loading bundles and listens for the end of a map load, the button requests the map,
 * and the event leads to LoadEntity. The other components work independently of it.
 */
#include "client/debug/maps/SceneTrials.h"

#include "client/assets/bundles/AssetBundleCacheManager.h"
#include "client/frame/Looper.h"
#include "client/frame/MsgDispatcher.h"
#include "client/frame/config/CSTRING.h"
#include "client/net/NetWorkService.h"
#include "client/render/DebugLines.h"
#include "client/scene/gridtriggers/LocalTrigger.h"
#include "client/scene/live/MapManager.h"
#include "engine/core/Instantiate.h"
#include "engine/core/Log.h"
#include "engine/render/rig/Impulse.h"
#include "engine/ui/text/AnyText.h"

namespace client {

// ---- opening a map for tests, without starting the game

Sequence LoadKilnScene::InitAssetBundleLoader() {
    // The object has to survive a change of scene, since the sequence below continues over several
    // frames.
    sceneObject().KeepAcrossScenes();
    CreateForTest();
    AssetBundleWWWLoader::Initialize();
    // Waits for the bundle cache; ShowUI stays false until it is ready.
    co_await AssetBundleCacheManager::Initialize();
    ShowUI = true;
}

void LoadKilnScene::CreateForTest() {
    // Message dispatch and the network service are driven by the looper, so they are added to it
    // here.
    Looper& looper = Looper::Create();
    looper.AddLoopAble(MsgDispatcher::Instance());
    looper.AddLoopAble(std::make_shared<NetWorkService>());
}

// ---- a button that loads a map

void SceneCreator::Start() {
    // Loading a map can replace the open scene. This object must outlive that to receive the
    // finish event.
    sceneObject().KeepAcrossScenes();
    StartSequence(InitBundles());
    MsgDispatcher::AddEventListener(GlobalEventType::ARPG_MAPLOAD_FINISH, {this, &SceneCreator::OnMapLoadFinish});
}

Sequence SceneCreator::InitBundles() {
    AssetBundleWWWLoader::Initialize();
    co_await AssetBundleCacheManager::Initialize();
}

void SceneCreator::OnGUI() {
    if (Button(CSTRING::GET_CN(BuiltInText::LoadMapButton), Rect{0, 80, 120, 60}))
        MapManager::Instance().LoadLevel(jsonScene, "", 0);
}

void SceneCreator::OnMapLoadFinish(const Variant::List& parms) {
    // The second parameter tells whether the load succeeded. If it is absent, the load counts as
    // failed.
    OnLoadFinish(parms.size() > 1 && parms[1].As<bool>());
}

void SceneCreator::OnLoadFinish(bool result) {
    // The player is created after the first successful load; later loads keep it as long as it
    // exists.
    if (result && !actor) LoadEntity();
}

void SceneCreator::LoadEntity() {
    actor = &SceneObject::Create("Player").AddComponent<Actor>();
    SceneObject::Create("Gestures").AddComponent<Gestures>();
    Gestures::swipeStart.Add({this, &SceneCreator::On_SwipeStart});
}

void SceneCreator::On_SwipeStart(const Gesture&) {
    LogInfo("On_SwipeStart");
}

// ---- camera shakes

void CinemachineImpulseSourceTest::Generate() {
    // Does nothing if the object has no impulse source.
    if (auto* source = GetComponent<ImpulseSource>()) source->GenerateImpulse(v3);
}

// ---- NPCs

void SceneNPC::Start() {
    sceneObject().SetName("npc");
    // A preview that was already created through FlushShowModle is kept.
    if (showModel && !_npcModel) FlushShowModle(showModel.get());
}

void SceneNPC::Update() {
    DebugLines::Box(transform().position(), Quat::identity, {0.2f, 0.02f, 0.2f}, Color::blue);
}

void SceneNPC::FlushShowModle(SceneObject* model) {
    // The old copy goes first, so at most one preview exists. The new one is a child of the NPC
    // and moves with it; the model itself isn't changed.
    if (_npcModel) Destroy(*_npcModel);
    showModel = model;
    if (model) _npcModel = &Instantiate(*model, {.parent = &transform()});
}

void GridEventInfo::Update() {
    const std::vector<LocalTrigger*> triggers = SceneObject::FindComponents<LocalTrigger>();
    // Counts triggers, not entries: one trigger entered twice adds 1. The search runs every frame,
    // so triggers created later are included.
    const auto entered = std::count_if(triggers.begin(), triggers.end(), [](auto* each) { return each->enterCount(); });
    if (auto* text = dynamic_cast<AnyText*>(mText.get())) text->SetText(std::to_string(entered));
}

}  // namespace client
