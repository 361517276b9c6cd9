// Holds a stage and its backdrop, which come from bundles. It outlives maps, and ends with the game.
//
//     scene = MovieStageScene.Create(Vector3(0, 500, 0), Vector3(0, 0, 0))
//     scene:Load("stage/forest.ab", "stage/duel.ab", function(isThere)
//         if isThere then scene:GetMovieAnimationStage():CreateModel(...) end
//     end)
//
// The stage stands at that place, a backdrop where its template has it in the world. Only what has another name than
// before is loaded. Without a backdrop the stage stands in the live map. Of two pieces the one that comes first stays
// hidden until `Show`.
#pragma once

#include "client/assets/loaders/AssetRefLoader.h"
#include "client/cutscene/stage/MovieAnimationStage.h"
#include "engine/render/Material.h"  // one of the loaders holds it

namespace client {

class MovieStageScene : public Scheduler {
public:
    static MovieStageScene* Create(const Vec3& position, const Vec3& rotation);
    static void KillAll();

    // An empty name unloads. When a piece can't be loaded, the callback hears false and all of it is hidden.
    void Load(const std::string& backgroundAB, const std::string& stageAB,
              std::function<void(bool isThere)> onFinishLoaded);
    MovieAnimationStage* GetMovieAnimationStage() const { return _stage.get(); }
    void Show() { SetShown(true); }
    void Hide() { SetShown(false); }
    void UnLoad();
    void KillSelf();

    void Awake() override;
    void Update() override { Update_Impl(); }
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(MovieStageScene, (Scheduler), (Create, Load, GetMovieAnimationStage, Show, Hide, KillSelf), (),
                         ())

private:
    struct Piece {
        std::string bundle;  // loaded, or on its way
        bool isLoading = false;
        AssetRefGameObjectLoader loader;
    };
    void UnLoadStage();
    void UnLoadBG();
    void Begin(Piece& piece, void (MovieStageScene::*arrived)(Template*));
    bool Arrived(Piece& piece, const Template* loaded);
    void OnStageLoaded(Template* loaded);
    void OnBackgroundLoaded(Template* loaded);
    void DOFinishLoaded();
    void SetShown(bool shown);

    Ref<SceneObject> _backgroundGO, stageGO_;  // what was loaded, whole
    Ref<MovieAnimationStage> _stage;
    std::function<void(bool)> _onFinishLoaded;
    bool hasFailed_ = false;
    Piece background_, stagePiece_;
};

}  // namespace client
