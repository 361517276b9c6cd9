// Plays an animator controller on the object's bones.
//
//     Animator& animator = creature.AddComponent<Animator>();
//     animator.SetController(bundle->Load<AnimatorController>("Moves"));
//     animator.SetFloat("speed", 2.5f);          // by name or hash; unknown parameters are ignored
//     animator.SetTrigger("attack");             // stays until a transition uses it
//     animator.Play("dance");
//
// Runs every frame after the sequences: state machines on the main thread, poses on all cores, then transforms, fields,
// hooks and events in their order. Uses game time.
#pragma once

#include "engine/animation/AnimatorController.h"
#include "engine/animation/ClipPose.h"
#include "engine/core/Component.h"

namespace engine {

class World;

enum class RecorderMode { Offline = 0, Playback = 1, Record = 2 };
BOOST_DESCRIBE_ENUM(RecorderMode, Offline, Playback, Record)

class Animator : public Component {
public:
    float speed = 1;
    int cullingMode = 0;  // stored, but without effect: the animator always animates

    RuntimeAnimatorController* controller() const { return controller_.get(); }
    // Restarts the states. Parameters of the same name keep their values, including pending triggers.
    void SetController(Strong<RuntimeAnimatorController> controller);
    bool isInitialized() const { return bool(controller_); }

    // Returns the hash by which states and parameters are found; never 0 or -1. Hashes are never stored in files.
    static int StringToHash(std::string_view name);

    void SetFloat(int hash, float value) { Store(hash, value); }
    void SetInteger(int hash, int value) { Store(hash, value); }
    void SetBool(int hash, bool value) { Store(hash, value); }  // for a trigger, true sets it and false resets it
    void SetTrigger(int hash) { SetBool(hash, true); }
    void ResetTrigger(int hash) { SetBool(hash, false); }
    float GetFloat(int hash) const { return float(ValueOf(hash)); }
    int GetInteger(int hash) const { return int(ValueOf(hash)); }
    bool GetBool(int hash) const { return ValueOf(hash) != 0; }
    void SetFloat(std::string_view name, float value) { SetFloat(StringToHash(name), value); }
    void SetInteger(std::string_view name, int value) { SetInteger(StringToHash(name), value); }
    void SetBool(std::string_view name, bool value) { SetBool(StringToHash(name), value); }
    void SetTrigger(std::string_view name) { SetTrigger(StringToHash(name)); }
    void ResetTrigger(std::string_view name) { ResetTrigger(StringToHash(name)); }
    float GetFloat(std::string_view name) const { return GetFloat(StringToHash(name)); }
    int GetInteger(std::string_view name) const { return GetInteger(StringToHash(name)); }
    bool GetBool(std::string_view name) const { return GetBool(StringToHash(name)); }
    const std::vector<AnimatorParameter>& parameters() const;

    // Plays the state from `normalizedTime` on. Layer -1: the first layer that has the state. Unknown states are
    // ignored.
    void Play(int stateHash, int layer = -1, float normalizedTime = 0);
    void Play(std::string_view state, int layer = -1, float normalizedTime = 0) {
        Play(StringToHash(state), layer, normalizedTime);
    }
    void CrossFade(int stateHash, float seconds, int layer = -1, float normalizedTime = 0);
    void CrossFade(std::string_view state, float seconds, int layer = -1, float normalizedTime = 0) {
        CrossFade(StringToHash(state), seconds, layer, normalizedTime);
    }
    // Restarts all layers in their initial states, resets the parameters to their defaults, and looks up the bones
    // anew.
    void Rebind();
    // Advances the states and poses the bones at once, without waiting for the next frame; `seconds` may be 0.
    void Advance(float seconds);
    // Poses the bones now if this hasn't happened since the animator was enabled or got another controller. Its states begin
    // or go on at the next animators' turn. To be called before something else poses the object, such as a cut-scene.
    void PoseIfNew();

    int layerCount() const { return int(layers_.size()); }
    AnimatorStateInfo GetCurrentState(int layer) const;
    AnimatorStateInfo GetNextState(int layer) const;  // empty except during a blend
    bool IsInTransition(int layer) const;

    // Plays one clip over everything that the controller does; weight 0 removes it.
    void Mix(Strong<AnimationClip> clip, float weight, float speed = 1);

    // Records what is played, so that any moment of it can be shown again: the latest `frames` evaluations, or all of
    // them if 0. During playback, `SetPlaybackTime` decides what is shown, and neither hooks nor events are called.
    void StartRecording(int frames = 0);
    void StopRecording();
    void StartPlayback();
    void StopPlayback();
    RecorderMode recorderMode() const;
    // time of the first and the last moment that are recorded, in seconds since the recording began; -1 without a
    // recording
    float recorderStartTime() const;
    float recorderStopTime() const;
    // the moment that is shown, in seconds since the recording began; -1 except during playback
    float playbackTime() const;
    void SetPlaybackTime(float time);  // clamped to the recorded time

    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

    static void Install(World& world);

    BOOST_DESCRIBE_CLASS(Animator, (Component), (speed, cullingMode), (), (controller_))

private:
    struct Playing {
        int state = -1;
        double time = 0, last = 0;  // current and previous playback time, as multiples of the state's length
        // value of `time` when the transitions were last checked; not updated while the state blends in
        double asked = 0;
        bool entered = false;
    };
    struct Left {  // a state of a blend that was cut short: it is frozen and fades out
        Playing playing;
        float share;
    };
    struct LayerRun {
        Playing current, next;
        std::vector<Left> left;
        float blend = 0, blendTime = 0;  // seconds into the blend, and its length
        float weight = 1;
    };
    struct Recording;
    // a pending call of a state machine behaviour or a clip event; keeps the behaviour alive, since the call may
    // destroy the animator
    using Hook = std::function<void()>;

    static void EvaluateAll();
    bool ready() const { return controller_ && controller_->base(); }
    const AnimatorController::Layer& Flat(int layer) const;
    void Begin();
    void Settle();  // starts the states at the first call, and restarts them if the controller has changed
    std::unordered_map<int, double> ValuesByName() const;
    void TakeValues(const std::unordered_map<int, double>& values);
    void Store(int hash, double value);
    double ValueOf(int hash) const;
    std::shared_ptr<StateMachineBehaviour> BehaviourFor(const std::shared_ptr<StateMachineBehaviour>& original);
    void DisableBehaviours();

    // The steps of an evaluation, which advances the states and poses the bones.
    void MoveOn(float seconds);
    void RunLayer(int layer, float seconds);
    void CutBlend(int layer);
    void FinishBlend(int layer);
    void ChooseWay(int layer);
    const Playing& Present(int layer) const;  // the current state; during a blend, the state that is blending in
    void AdvancePlaying(Playing& playing, int layer, float seconds);
    bool TakeWay(int layer, const std::vector<AnimatorController::Way>& ways, bool fromAny);
    bool MayReenter(int layer, const AnimatorController::Way& way) const;
    bool IsOpen(const AnimatorController::Way& way, const Playing& playing, double since) const;
    void UseTriggers(const AnimatorController::Way& way);
    int Arrive(int layer, int machine);
    void Enter(int layer, int state, float blendSeconds, float offset);
    void NoteExit(int layer, const Playing& playing, int to);
    void NoteState(int layer, const Playing& playing,
                   void (StateMachineBehaviour::*call)(Animator&, const AnimatorStateInfo&, int));
    void NoteEvents(AnimationClip& clip, double from, double to, bool isOfState);
    void AddLayer(int layer);
    void AddSamples(int layer, const Playing& playing, float weight);
    void AddMixed();
    void KeepMoment(float seconds);
    void ShowMoment();
    void RunHooks();

    float LengthOf(const AnimatorState& state) const;
    float SpeedOf(const AnimatorState& state) const;
    AnimatorStateInfo InfoOf(int layer, const Playing& playing) const;
    template <class Visit>
    // calls `visit` with each clip of the state, its weight and its speed
    void ForEachClip(const AnimatorState& state, Visit visit) const;

    Strong<RuntimeAnimatorController> controller_;
    std::vector<double> values_;  // values of the parameters; doubles, so that whole numbers keep all their digits
    std::vector<int> names_;      // hashes of the parameters' names
    int version_ = 0;             // the controller's version when the animator was last set up for it
    std::vector<LayerRun> layers_;
    ClipPose pose_;
    std::unordered_map<const StateMachineBehaviour*, std::shared_ptr<StateMachineBehaviour>> behaviours_;
    // calls to state machine behaviours and event receivers, collected while the animator is evaluated
    std::vector<Hook> hooks_;
    std::deque<Hook> due_;  // hooks of finished evaluations that haven't been called yet
    Strong<AnimationClip> mixed_;
    float mixWeight_ = 0, mixSpeed_ = 1;
    double mixTime_ = 0;
    std::shared_ptr<Recording> recording_;
    bool begun_ = false, posed_ = false;  // whether the states have begun; whether the bones show them
    int life_ = 0;                        // increases when the collected hooks and events are no longer valid
};

}  // namespace engine
