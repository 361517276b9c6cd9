// A world with a player, scripts that can be called, and a director that plays cut-scenes from real files:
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
#include "client/figures/FigureTypes.h"
#include "client/gui/GUITypes.h"
#include "client/gui/masks/CSGUIMaskManager.h"
#include "client/render/quality/QualityTypes.h"
#include "client/scene/camera/CameraTypes.h"
#include "client/scene/camera/CineMapCamera.h"
#include "engine/animation/Animator.h"
#include "engine/content/Bundle.h"
#include "engine/lua/ScriptOffers.h"
#include "engine/render/Render.h"
#include "engine/text/Text.h"
#include "engine/ui/InterfaceTypes.h"
#include "engine/video/VideoPlayer.h"
#include "tests/engine/content/PackBundle.h"
#include "tests/entity/ManagedWorld.h"

namespace client {

// Gives cut-scene tests a world that plays JSON tracks and records what their clips call in
// scripts. The constructor registers types, installs the renderer, animator and director, and
// builds a stage object with a director, variables and a tag. Load packs the JSON into a bundle
// and hands the resulting asset to the director; Play also starts it and runs a frame of zero
// length. A Lua handler turns each script call into a line of text, and TakeCalls returns and
// empties that list. The device sits in a base listed before World, so it is built before the
// world and destroyed after it.
struct WithDevice {
    NullDevice device;
};

// World has to supply scripts and Frame. They belong to a dependent base, so they are reached
// through "this->"; without it the names would not be found.
template <class World>
struct WithCutscenes : WithDevice, World {
    // A test may destroy the stage itself, so the destructor checks this reference before using
    // it.
    Ref<Director> director;
    Ref<TimelineVariables> variables;
    Ref<CineMapCamera> map;  // the map's camera rig; the camera itself is on its child object "eye"
    Ref<Camera> eye;
    Ref<CSGUIMaskManager> masks;

    WithCutscenes() {
        SceneDefault::DeclareNames();
        InstallRender(*this, device);
        RegisterInterfaceTypes();
        RegisterVideoTypes();
        RegisterGUITypes();
        RegisterSceneCameraTypes();
        RegisterRenderingTypes();
        AddContentKinds();
        MakeMapCamera();
        masks = &SceneObject::Create("masks").AddComponent<CSGUIMaskManager>();
        Animator::Install(*this);
        Director::Install(*this);
        RegisterCutsceneTypes();
        RegisterFigureTypes();
        SceneObject& stage = SceneObject::Create("Stage");
        // With playOnAwake off, nothing runs until a test calls Replay or the director's own Play,
        // which leaves time to bind tracks and set conditions after Load.
        director = &stage.AddComponent<Director>([](Director& made) { made.playOnAwake = false; });
        variables = &stage.AddComponent<TimelineVariables>();
        // No tag is set here, yet tests reach this behaviour as "Stage", the name of its object.
        stage.AddComponent<TimelineBehaviour>();
        BindClass<TimelineManager>();
        // The handler joins owner and name with ":" for self calls and "." otherwise, then appends
        // the arguments: strings in quotes, userdata as "object", the rest through tostring.
        // Counting with select("#") keeps nil arguments, so a call with one nil reads "T.f nil". A
        // test may define a global onCall, which runs after the call is recorded.
        this->scripts.Run(R"(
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
    // The stage goes first, while the assets it plays are still loaded. The action is held by
    // TimelineManager's static interface and refers to a Lua function of this world, so it is
    // cleared before the base class takes the scripts down.
    ~WithCutscenes() {
        if (director) DestroyImmediate(director->sceneObject());
        for (Bundle* bundle : Bundle::All()) bundle->Unload(UnloadAssets::Yes);
        TimelineManager::SetInvokeLuaMethodAction({});
    }

    // The tracks are JSON objects separated by commas, without the surrounding brackets. The
    // director gets the asset but is not started.
    CutScene* Load(const std::string& tracks, double duration = 0) {
        const std::string text =
            fmt::format(R"({{"engine.CutScene": {{"duration": {}, "tracks": [{}]}}}})", duration, tracks);
        // Earlier bundles stay open until the destructor, so each load takes a new name: show1.ab,
        // show2.ab and so on.
        const std::string name = fmt::format("show{}.ab", ++loaded_);
        Bundle* bundle = Bundle::Open(PackBundle(name, {{"show", "data", text, "engine.CutScene"}}), name);
        CutScene* scene = bundle->Load<CutScene>("show");
        if (!scene) throw FormatError("no cut-scene: " + text);
        director->SetAsset(scene);
        return scene;
    }
    // Plays the tracks and runs their first frame.
    void Play(const std::string& tracks, double duration = 0) {
        Load(tracks, duration);
        Replay();
    }
    // A frame of 0 seconds lets clips that start at 0 act at once without moving the time. Calling
    // this again replays the asset already loaded.
    void Replay() {
        director->Play();
        this->Frame(0);
    }
    // Binds the object to all tracks with this name.
    void Bind(const std::string& track, const Variant& object) {
        TimelineUtility::SetPlayableDirectorBinding(director.get(), track, object);
    }
    // Calls are parted at line breaks, so a recorded string argument must not contain one.
    std::vector<std::string> TakeCalls() {
        const std::string calls = this->scripts.Function("takeCalls").template Call<std::string>();
        return calls.empty() ? std::vector<std::string>() : Split(calls, '\n');
    }
    // Creates the map's camera. Tests call this again for the next map, after the first camera has been destroyed.
    void MakeMapCamera() {
        // The virtual camera is built before the rig because the rig's initializer stores its
        // address as defaultVcam.
        SceneObject& behind = SceneObject::Create("behind");
        behind.AddComponent<FramingFollower>();
        behind.AddComponent<OrbitAim>();
        VirtualCamera& view = behind.AddComponent<VirtualCamera>();
        SceneObject& root = SceneObject::Create("MapCamera");
        eye = &SceneObject::Create("eye", &root.transform()).AddComponent<Camera>();
        map = &root.AddComponent<CineMapCamera>([&](CineMapCamera& made) { made.defaultVcam = &view; });
    }

private:
    int loaded_ = 0;
};

using CutsceneWorld = WithCutscenes<ManagedWorld>;

// Returns the JSON of a track with a single clip.
inline std::string Clip(const std::string& track, const std::string& kind, const std::string& values, double start = 0,
                        double duration = 1, const std::string& more = "") {
    // The track's type doubles as its name and the clip's type as its displayName, so tests can
    // look both up. The text in "more" lands directly behind the asset's closing brace and must
    // therefore begin with a comma.
    return fmt::format(
        R"({{"{}": {{"name": "{}", "clips": [{{"displayName": "{}", "start": {}, "duration": {}, "asset": {{"{}": {{{}}}}}{}}}]}}}})",
        track, track, kind, start, duration, kind, values, more);
}
// Takes bare members, so "arg": "door" becomes "template": {"arg": "door"}, ready to pass to Clip
// as its values.
inline std::string Template(const std::string& values) {
    return R"("template": {)" + values + "}";
}

}  // namespace client
