/*
 * Keeps one list of named scenes and lets the engine find their builders by name. Install calls
 * the modules' functions, which fill the list through Add, and then registers a lookup that
 * searches it. Nothing is built here: the lookup only hands out the stored function.
 */
#include "sample/scenes/SampleScenes.h"

namespace sample {

static std::vector<SampleScene> scenes;

const std::vector<SampleScene>& SampleScenes::all() {
    return scenes;
}

void SampleScenes::Add(std::string name, std::string about, std::function<void()> build) {
    scenes.push_back({std::move(name), std::move(about), std::move(build)});
}

void SampleScenes::Install() {
    // A filled list counts as installed, so a second call adds neither scenes nor another lookup.
    // For the same reason, no scene may be added before Install.
    if (!scenes.empty()) return;
    AddSurfaceScenes();
    AddFigureScenes();
    AddAnimatorScene();
    AddBraidScene();
    AddTweensScene();
    AddEffectScenes();
    AddPictureScenes();
    AddSpaceScenes();
    AddWindowScene();
    AddTouchScene();
    AddControlsScene();
    AddTransitionsScene();
    AddListsScene();
    AddHelpersScene();
    AddScriptedScene();
    AddPaperScene();
    AddGuidesScene();
    AddMasksScene();
    AddFollowersScene();
    AddTryoutScene();
    AddBoardScene();
    AddTalkScene();
    AddStageScenes();
    AddPanelScene();
    AddWorldScenes();
    AddWeatherScenes();
    AddSceneryScenes();
    AddWaterScenes();
    AddMapScenes();
    AddSignalScenes();
    AddDisplayScene();
    AddLooksScene();
    AddPressScene();
    AddOverScene();
    AddCutoutScene();
    AddLettersScene();
    AddBuffsScene();
    AddPreviewScenes();
    AddDemoScenes();
    AddShowCaseScenes();
    AddFigureSetScene();
    AddFlightScene();
    AddEffectPartsScene();
    AddStateEffectsScene();
    AddEffectMomentsScene();
    AddEntranceScene();
    engine::Scenes::AddSource([](const std::string& name) -> engine::Scenes::Builder {
        // The list is searched at each request, so scenes added later are found too. If two share
        // a name, the first wins.
        for (const SampleScene& scene : scenes)
            if (scene.name == name) return scene.build;
        return nullptr;
    });
}

}  // namespace sample
