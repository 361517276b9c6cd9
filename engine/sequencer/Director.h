// Plays a cut-scene on the objects of its scene.
//
//     Director& director = stage.AddComponent<Director>();
//     director.SetAsset(bundle->Load<CutScene>("arrival"));
//     for (CutSceneTrack* track : director.asset()->outputs())
//         if (track->name() == "Hero") director.SetBinding(*track, &hero);
//     director.Play();
//
// Runs each frame behind the animators, so its poses win. Stopping, switching off and destroying it end the play inside
// that call, also when a clip of it makes the call.
#pragma once

#include "engine/core/Delegate.h"
#include "engine/sequencer/CutScene.h"

namespace engine {

class World;

enum class DirectorEnd { Stop, Hold, Loop };
BOOST_DESCRIBE_ENUM(DirectorEnd, Stop, Hold, Loop)
enum class DirectorClock { Game, Unscaled, Manual };
BOOST_DESCRIBE_ENUM(DirectorClock, Game, Unscaled, Manual)

// Values by which clips hand objects to each other. A component on the director's object or above keeps them.
class CutSceneVariables {
public:
    // None when nothing was stored under that name; a stored nil is something.
    virtual const Variant* FindVariable(const std::string& name) const = 0;
    // Called after each store under that name.
    virtual void WatchVariable(const std::string& name, Delegate<void(const Variant&)> changed) = 0;
    virtual void SetVariable(const std::string& name, const Variant& value) = 0;

protected:
    ~CutSceneVariables() = default;
};

class Director : public Component {
public:
    // What scenes and templates bind. Of several tracks with one name the first entry serves the first and so on, the
    // last one also those that are left.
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
    void SetAsset(Strong<CutScene> asset);  // ends what plays

    double time() const { return time_; }
    // The next frame goes on from there; before a play, that begins there.
    void SetTime(double seconds);
    double duration() const { return asset_ ? asset_->length() : 0; }

    void Play();  // after a pause: goes on; held at its end: begins anew
    void Pause();
    void Resume();
    void Stop();  // and back to the start
    bool isPlaying() const { return graph_ && !paused_; }
    // Shows the present time at once, for Manual.
    void Evaluate();

    Object* GetBinding(const CutSceneTrack& track) const;
    void SetBinding(const CutSceneTrack& track, const Variant& object);
    // What clips know by name only.
    Object* GetReferenceValue(const std::string& name) const;
    void SetReferenceValue(const std::string& name, Object* object);
    // The nearest; none when nobody keeps any.
    CutSceneVariables* variables() const;
    const Variant* FindVariable(const std::string& name) const;

    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

    // The classes, and the director's place in the frame.
    static void Install(World& world);

    BOOST_DESCRIBE_CLASS(Director, (Component),
                         (bindings, references, playOnAwake, endMode, clock, SetTime, Play, Pause, Resume, Stop,
                          Evaluate),
                         (), (asset_))

private:
    friend class CutSceneGraph;
    static void Advance();  // all that play
    void Step(double seconds);
    void Run(double step, bool played);
    void FollowPause();
    void FollowVariable(CutSceneTrack& track);

    Strong<CutScene> asset_;
    std::shared_ptr<CutSceneGraph> graph_;  // while it plays or pauses
    double time_ = 0;
    bool paused_ = false, leaving_ = false, evaluating_ = false, looped_ = false, ending_ = false, replays_ = false;
    std::unordered_map<int, Variant> bound_;                     // by track
    std::set<std::tuple<uint64_t, int, std::string>> followed_;  // keeper, track, variable
};

// A field of a clip that names an object of the scene: looked up in the director's own table at each use.
template <class T>
struct ExposedReference {
    std::string name;

    T* Resolve(const Director* director) const {
        return director && !name.empty() ? PartOf<T>(director->GetReferenceValue(name)) : nullptr;
    }
    BOOST_DESCRIBE_CLASS(ExposedReference, (), (name), (), ())
};

}  // namespace engine
