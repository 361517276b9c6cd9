// A world with a hero, scripts that can be called, and a stage on which cut-scenes play from real files.
//
//     CutsceneWorld world;
//     world.Play(R"({"TimeScaleTrack": {"clips": [{"duration": 2, "asset": {"TimeScaleClip": {}}}]}})");
//     world.Frame(0.1f);
//     EXPECT_THAT(world.TakeCalls(), ElementsAre("Story.Say 12"));     // what clips called in the scripts
#pragma once

#include "client/cutscene/CutsceneTypes.h"
#include "client/cutscene/TimelineBehaviour.h"
#include "client/cutscene/TimelineManager.h"
#include "client/cutscene/TimelineUtility.h"
#include "client/cutscene/TimelineVariables.h"
#include "engine/content/Bundle.h"
#include "engine/lua/ScriptOffers.h"
#include "engine/text/Text.h"
#include "tests/engine/content/PackBundle.h"
#include "tests/entity/ManagedWorld.h"

namespace client {

struct CutsceneWorld : ManagedWorld {
    Ref<Director> director;
    Ref<TimelineVariables> variables;

    CutsceneWorld() {
        AddContentKinds();
        Director::Install(*this);
        RegisterCutsceneTypes();
        SceneObject& stage = SceneObject::Create("Stage");
        director = &stage.AddComponent<Director>([](Director& made) { made.playOnAwake = false; });
        variables = &stage.AddComponent<TimelineVariables>();
        stage.AddComponent<TimelineBehaviour>();
        BindClass<TimelineManager>();
        scripts.Run(R"(
            calls = {}
            TimelineManager.SetInvokeLuaMethodAction(function(isSelf, owner, name, ...)
                local call = {owner .. (isSelf and ":" or ".") .. name}
                for i = 1, select("#", ...) do
                    local value = select(i, ...)
                    call[#call + 1] = type(value) == "string" and '"' .. value .. '"'
                        or type(value) == "userdata" and "object" or tostring(value)
                end
                calls[#calls + 1] = table.concat(call, " ")
                if onCall then onCall(...) end
            end)
            function takeCalls()
                local taken = table.concat(calls, "\n")
                calls = {}
                return taken
            end)");
    }
    ~CutsceneWorld() {
        if (director) DestroyImmediate(director->sceneObject());
        for (Bundle* bundle : Bundle::All()) bundle->Unload(UnloadAssets::Yes);
        TimelineManager::SetInvokeLuaMethodAction({});
        Time::SetScale(1);
    }

    CutScene* Load(const std::string& tracks, double duration = 0) {
        const std::string text =
            fmt::format(R"({{"engine.CutScene": {{"duration": {}, "tracks": [{}]}}}})", duration, tracks);
        const std::string name = fmt::format("show{}.ab", ++loaded_);
        Bundle* bundle = Bundle::Open(PackBundle(name, {{"show", "data", text, "engine.CutScene"}}), name);
        CutScene* scene = bundle->Load<CutScene>("show");
        if (!scene) throw FormatError("no cut-scene: " + text);
        director->SetAsset(scene);
        return scene;
    }
    // With its first frame.
    void Play(const std::string& tracks, double duration = 0) {
        Load(tracks, duration);
        Replay();
    }
    void Replay() {
        director->Play();
        Frame(0);
    }
    // To the first track of that name, or all.
    void Bind(const std::string& track, const Variant& object) {
        TimelineUtility::SetPlayableDirectorBinding(director.get(), track, object);
    }
    std::vector<std::string> TakeCalls() {
        const std::string calls = scripts.Function("takeCalls").Call<std::string>();
        return calls.empty() ? std::vector<std::string>() : Split(calls, '\n');
    }

private:
    int loaded_ = 0;
};

// One clip on a track of its own.
inline std::string Clip(const std::string& track, const std::string& kind, const std::string& values, double start = 0,
                        double duration = 1, const std::string& more = "") {
    return fmt::format(
        R"({{"{}": {{"name": "{}", "clips": [{{"displayName": "{}", "start": {}, "duration": {}, "asset": {{"{}": {{{}}}}}{}}}]}}}})",
        track, track, kind, start, duration, kind, values, more);
}
inline std::string Template(const std::string& values) {
    return R"("template": {)" + values + "}";
}

}  // namespace client
