// Loads a stage and its background from bundles. It stays across map changes and is destroyed when the game is left.
//
//     scene = MovieStageScene.Create(Vector3(0, 500, 0), Vector3(0, 0, 0))
//     scene:Load("stage/forest.ab", "stage/duel.ab", function(isThere)
//         if isThere then scene:GetMovieAnimationStage():CreateModel(...) end
//     end)
//
// The stage is placed at the given position; the background keeps the world position of its template. A bundle is only
// loaded if its name has changed. Without a background, the stage is shown in the current map. If both are loaded, the
// first one to arrive stays hidden until `Show` is called.
#pragma once

#include "client/assets/loaders/AssetRefLoader.h"
#include "client/cutscene/stage/MovieAnimationStage.h"
#include "engine/render/Material.h"  // a member of the loader needs the complete type

namespace client {

class MovieStageScene : public Scheduler {
public:
    static MovieStageScene* Create(const Vec3& position, const Vec3& rotation);
    static void KillAll();

    // Loads a background and a stage. An empty name unloads the part. If a part can't be loaded, everything is hidden
    // and the callback receives false.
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
        std::string bundle;  // name of the bundle that is loaded or being loaded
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

    Ref<SceneObject> _backgroundGO, stageGO_;  // root objects of the loaded templates
    Ref<MovieAnimationStage> _stage;
    std::function<void(bool)> _onFinishLoaded;
    bool hasFailed_ = false;
    Piece background_, stagePiece_;
};

}  // namespace client
