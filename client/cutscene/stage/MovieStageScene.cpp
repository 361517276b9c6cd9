/*
 * Loads a stage and an optional background from bundles and shows them as one scene. Load replaces
 * only the pieces whose bundle name has changed, and each arriving piece calls DOFinishLoaded,
 * which waits until neither is loading. It then connects the two and reports the result through
 * the callback. A register of all scenes lets KillAll remove them.
 */
#include "client/cutscene/stage/MovieStageScene.h"

#include "engine/content/Template.h"

namespace client {

static std::vector<Ref<MovieStageScene>>& scenes() {
    // Never freed, so the register stays usable while other static objects are destroyed at exit.
    static auto* all = new std::vector<Ref<MovieStageScene>>;
    return *all;
}

MovieStageScene* MovieStageScene::Create(const Vec3& position, const Vec3& rotation) {
    SceneObject& object = SceneObject::Create("MovieStageScene");
    object.KeepAcrossScenes();
    object.transform().SetPosition(position);
    object.transform().SetEulerAngles(rotation);
    return &object.AddComponent<MovieStageScene>();
}
void MovieStageScene::KillAll() {
    // Empties the register first, so the loop runs over a list that nothing else changes.
    for (const Ref<MovieStageScene>& each : std::exchange(scenes(), {}))
        if (each) each->KillSelf();
}

void MovieStageScene::Awake() {
    // OnDestroy() doesn't unregister a scene, so entries of destroyed scenes are dropped here.
    std::erase_if(scenes(), [](const Ref<MovieStageScene>& each) { return !each; });
    scenes().emplace_back(this);
}

// ---- loading stage and background

void MovieStageScene::Load(const std::string& backgroundAB, const std::string& stageAB,
                           std::function<void(bool)> onFinishLoaded) {
    _onFinishLoaded = std::move(onFinishLoaded);
    hasFailed_ = false;
    // Compared before unloading, which clears the names. After a load of "bg1" and "stageA", a
    // request for "bg2" and "stageA" keeps the stage. An empty name just unloads its piece.
    const bool newStage = stageAB != stagePiece_.bundle, newBackground = backgroundAB != background_.bundle;
    if (newStage) UnLoadStage();
    if (newBackground) UnLoadBG();
    stagePiece_.bundle = stageAB;
    background_.bundle = backgroundAB;
    // Marks stage and background as loading before either is requested, because the callback of a cached bundle is
    // called immediately.
    stagePiece_.isLoading |= newStage && !stageAB.empty();
    background_.isLoading |= newBackground && !backgroundAB.empty();
    const Ref<MovieStageScene> self = this;
    if (newStage && !stageAB.empty()) Begin(stagePiece_, &MovieStageScene::OnStageLoaded);
    if (self && newBackground && !backgroundAB.empty()) Begin(background_, &MovieStageScene::OnBackgroundLoaded);
    // Needed if there was nothing to load. If a cached bundle has already completed the request,
    // the callback is gone and isn't called twice.
    if (self) DOFinishLoaded();
}

void MovieStageScene::Begin(Piece& piece, void (MovieStageScene::*arrived)(Template*)) {
    piece.loader.LoadAssetAsGameObject(piece.bundle, "", {this, arrived}, {.priority = eABLoadPriority::eBelowNormal});
}

// Returns whether the bundle was loaded. If it wasn't, clears its name, so that the next request loads it again.
bool MovieStageScene::Arrived(Piece& piece, const Template* loaded) {
    // Cleared first, as DOFinishLoaded would otherwise go on waiting for this piece.
    piece.isLoading = false;
    if (loaded) return true;
    LogError("the stage piece of bundle \"{}\" can't be loaded", piece.bundle);
    piece.bundle.clear();
    hasFailed_ = true;
    DOFinishLoaded();
    return false;
}

void MovieStageScene::OnStageLoaded(Template* loaded) {
    if (!Arrived(stagePiece_, loaded)) return;
    stageGO_ = &Instantiate(*loaded, {.parent = &transform()});
    _stage = stageGO_->GetComponentInChildren<MovieAnimationStage>(true);
    // The piece that arrives first is hidden, so that it doesn't appear without the other.
    // SetShown(true) activates both.
    if (background_.isLoading) stageGO_->SetActive(false);
    DOFinishLoaded();
}

void MovieStageScene::OnBackgroundLoaded(Template* loaded) {
    if (!Arrived(background_, loaded)) return;
    _backgroundGO = &Instantiate(*loaded);
    _backgroundGO->transform().SetParent(&transform(), Placement::World);
    if (stagePiece_.isLoading) _backgroundGO->SetActive(false);
    DOFinishLoaded();
}

void MovieStageScene::DOFinishLoaded() {
    if (stagePiece_.isLoading || background_.isLoading) return;
    if (hasFailed_) Hide();
    if (_stage) _stage->SetIsRealWorld(!_backgroundGO);
    // A stage without a camera uses the background's. This comes before the callback, which may
    // show the stage and so let Init() claim the camera.
    if (_stage && _backgroundGO && !_stage->StageCamera)
        _stage->StageCamera = _backgroundGO->GetComponentInChildren<Camera>(true);
    // Called last and taken out first, because the callback may destroy this scene or start
    // another Load.
    if (const auto call = std::exchange(_onFinishLoaded, nullptr)) call(!hasFailed_);
}

// ---- unloading stage and background

void MovieStageScene::UnLoadStage() {
    stagePiece_.bundle.clear();
    stagePiece_.isLoading = false;
    // Gives the map's view back and destroys the stage's own object. `stageGO_` is checked
    // afterwards, as it may be that same object or a parent of it.
    if (_stage) _stage->KillSelf();
    if (stageGO_) DestroyImmediate(*stageGO_);
    stagePiece_.loader.Clear();
}
void MovieStageScene::UnLoadBG() {
    background_.bundle.clear();
    background_.isLoading = false;
    if (_backgroundGO) DestroyImmediate(*_backgroundGO);
    background_.loader.Clear();
}
void MovieStageScene::UnLoad() {
    UnLoadBG();
    UnLoadStage();
}

// Shows or hides the stage and its background. Also switches between the stage's and the map's view, as a hidden stage
// would leave an empty screen.
void MovieStageScene::SetShown(bool shown) {
    for (const Ref<SceneObject>& each : {stageGO_, _backgroundGO})
        if (each) each->SetActive(shown);
    if (_stage) shown ? _stage->Init() : _stage->Fini();
}

void MovieStageScene::KillSelf() {
    // Unloads first, so that the stage returns the map's view before this object is destroyed.
    UnLoad();
    DestroyImmediate(sceneObject());
}
void MovieStageScene::OnDestroy() {
    background_.loader.Clear();
    stagePiece_.loader.Clear();
}

}  // namespace client
