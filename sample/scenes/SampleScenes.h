// Small scenes, one for each thing the engine can do: example, test and documentation in one.
//
//     SampleScenes::Install();                     // once, in a world that can render
//     Scenes::Load("fog");                         // `./run --scene fog`; `./run --list` names them all
//
// A module adds its scenes in a function that Install calls:
//
//     void AddSoundScenes() {
//         SampleScenes::Add("bell", "A bell that fades with distance", [] { ... build objects ... });
//     }
#pragma once

#include "engine/core/Scene.h"

namespace sample {

struct SampleScene {
    std::string name, about;
    std::function<void()> build;
};

class SampleScenes {
public:
    static void Add(std::string name, std::string about, std::function<void()> build);
    static const std::vector<SampleScene>& all();
    static void Install();
};

void AddSurfaceScenes();
void AddFigureScenes();
void AddAnimatorScene();
void AddBraidScene();
void AddTweensScene();
void AddEffectScenes();
void AddPictureScenes();
void AddSpaceScenes();
void AddWindowScene();
void AddTouchScene();
void AddControlsScene();
void AddTransitionsScene();
void AddListsScene();
void AddHelpersScene();
void AddScriptedScene();
void AddPaperScene();
void AddGuidesScene();
void AddMasksScene();
void AddFollowersScene();
void AddTryoutScene();
void AddBoardScene();
void AddTalkScene();
void AddStageScenes();
void AddPanelScene();
void AddWorldScenes();
void AddWeatherScenes();
void AddSceneryScenes();
void AddWaterScenes();
void AddMapScenes();
void AddSignalScenes();
void AddDisplayScene();
void AddLooksScene();
void AddPressScene();
void AddOverScene();
void AddCutoutScene();
void AddLettersScene();
void AddBuffsScene();
void AddPreviewScenes();
void AddDemoScenes();
void AddShowCaseScenes();
void AddFigureSetScene();
void AddFlightScene();
void AddEffectPartsScene();
void AddStateEffectsScene();
void AddEffectMomentsScene();
void AddEntranceScene();

}  // namespace sample
