// Plays a cut-scene with the objects of its scene.
//
//     Director& director = stage.AddComponent<Director>();
//     director.SetAsset(bundle->Load<CutScene>("arrival"));
//     for (CutSceneTrack* track : director.asset()->outputs())
//         if (track->name() == "Hero") director.SetBinding(*track, &hero);
//     director.Play();
//
// Runs each frame after the animators, so its poses win. Stopping, disabling or destroying the director ends the play
// inside that call, even if one of its clips makes the call.
#pragma once

#include "engine/core/Delegate.h"
#include "engine/sequencer/CutScene.h"

namespace engine {

class World;

enum class DirectorEnd { Stop, Hold, Loop };
BOOST_DESCRIBE_ENUM(DirectorEnd, Stop, Hold, Loop)
enum class DirectorClock { Game, Unscaled, Manual };
BOOST_DESCRIBE_ENUM(DirectorClock, Game, Unscaled, Manual)

// Variables by which clips pass objects to each other. Implemented by a component on the director's object or one of
// its parents.
class CutSceneVariables {
public:
    // Returns the variable's value, or null if nothing was stored under that name. A stored nil counts as a value.
    virtual const Variant* FindVariable(const std::string& name) const = 0;
    // Calls `changed` after each change of the variable.
    virtual void WatchVariable(const std::string& name, Delegate<void(const Variant&)> changed) = 0;
    virtual void SetVariable(const std::string& name, const Variant& value) = 0;

protected:
    ~CutSceneVariables() = default;
};

class Director : public Component {
public:
    // The object that a track controls, as scenes and templates store it. If several tracks have the same name, the
    // first track gets the first binding of that name, and so on; the last binding also applies to all further tracks.
    struct TrackBinding {
        std::string track;
        Ref<Object> object;
        BOOST_DESCRIBE_CLASS(TrackBinding, (), (track, object), (), ())
    };
    std::vector<TrackBinding> bindings;
    std::map<std::string, Ref<Object>> references;
    bool playOnAwake = true;
    DirectorEnd endMode = DirectorEnd::Stop;
    DirectorClock clock = DirectorClock::Game;

    CutScene* asset() const { return asset_.get(); }
    void SetAsset(Strong<CutScene> asset);  // also stops the cut-scene that is playing

    double time() const { return time_; }
    // Moves the cut-scene to this time, from which the next frame goes on. Before a play, sets where the play begins.
    void SetTime(double seconds);
    double duration() const { return asset_ ? asset_->length() : 0; }

    void Play();  // starts the cut-scene; continues it after a pause, and restarts it if it is held at its end
    void Pause();
    void Resume();
    void Stop();  // also sets the time back to 0
    bool isPlaying() const { return graph_ && !paused_; }
    bool hasEnded() const { return !graph_; }  // false while it is paused or held at its end
    // Shows the cut-scene at its current time immediately. To be called by code that uses DirectorClock::Manual.
    void Evaluate();

    Object* GetBinding(const CutSceneTrack& track) const;
    void SetBinding(const CutSceneTrack& track, const Variant& object);
    // Returns the object that clips refer to by this name, or null if there is none.
    Object* GetReferenceValue(const std::string& name) const;
    void SetReferenceValue(const std::string& name, Object* object);
    // Returns the component on this object or the nearest parent, or null.
    CutSceneVariables* variables() const;
    const Variant* FindVariable(const std::string& name) const;

    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

    // Registers the module's classes, and lets `world` advance all cut-scenes in each frame.
    static void Install(World& world);

    BOOST_DESCRIBE_CLASS(Director, (Component),
                         (bindings, references, playOnAwake, endMode, clock, SetTime, Play, Pause, Resume, Stop,
                          Evaluate),
                         (), (asset_))

private:
    friend class CutSceneGraph;
    static void Advance();  // advances all directors that play
    void Step(double seconds);
    void Run(double step, bool played);
    void FollowPause();
    void FollowVariable(CutSceneTrack& track);

    Strong<CutScene> asset_;
    std::shared_ptr<CutSceneGraph> graph_;  // null unless a cut-scene is playing or paused
    double time_ = 0;
    bool paused_ = false, leaving_ = false, evaluating_ = false, looped_ = false, ending_ = false, replays_ = false;
    // the values that SetBinding has bound to tracks, by the track's instance id
    std::unordered_map<int, Variant> bound_;
    // watched variables: id of the CutSceneVariables, id of the track, name
    std::set<std::tuple<uint64_t, int, std::string>> followed_;
};

// A field of a clip that names an object of the scene. The name is looked up in the director's `references` at each
// use.
template <class T>
struct ExposedReference {
    std::string name;

    T* Resolve(const Director* director) const {
        return director && !name.empty() ? PartOf<T>(director->GetReferenceValue(name)) : nullptr;
    }
    BOOST_DESCRIBE_CLASS(ExposedReference, (), (name), (), ())
};

}  // namespace engine
