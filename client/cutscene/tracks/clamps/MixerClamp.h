// Tracks that apply a setting while the time is within any of their clips. The setting is applied when the first of
// adjacent clips begins, and ends after the last one or with the cut-scene. The setting is stored in the track; the
// clips only define the time.
//
//     {"SetLocalScaleTrack": {"name": "Boss", "scale": [2, 2, 2], "levelState": "Revert", "clips": [
//         {"start": 1, "duration": 3, "asset": {"SetLocalScaleClip": {}}}]}}
//
// A setting is a class with saved fields and two functions:
//
//     struct SetLocalScale {
//         Vec3 scale;
//         void Enter(Object* bound);     // finds its target and applies the setting
//         void End();                    // reverts or keeps it, by the level state; only called after Enter
//         BOOST_DESCRIBE_CLASS(SetLocalScale, (), (scale), (), ())
//     };
//     RegisterClamp<SetLocalScale>("SetLocalScale");       // SetLocalScaleTrack and SetLocalScaleClip
#pragma once

#include "client/cutscene/TimelineDefine.h"
#include "engine/sequencer/CutScene.h"

namespace client {

class MixerClamp : public ClipBehaviour {
public:
    void EachFrame(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    void OnDestroy(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;

protected:
    virtual void OnBehaviourEnter(Object* bound) = 0;
    virtual void OnBehaviourLeave() = 0;
    virtual bool entersEachFrame() const { return false; }

private:
    bool m_InClamp = false;
};

template <class Setting>
class ClampMixer : public MixerClamp {
public:
    explicit ClampMixer(const Setting& setting) : setting_(setting) {}

protected:
    void OnBehaviourEnter(Object* bound) override { setting_.Enter(bound); }
    void OnBehaviourLeave() override { setting_.End(); }
    bool entersEachFrame() const override {
        if constexpr (requires { setting_.isExecuteOnEveryFrame; }) return setting_.isExecuteOnEveryFrame;
        return false;
    }

private:
    Setting setting_;
};

template <class Setting>
class ClampTrack : public CutSceneTrack, public Setting {
public:
    std::shared_ptr<ClipBehaviour> CreateTrackMixer(CutSceneGraph&, SceneObject&, int) override {
        return std::make_shared<ClampMixer<Setting>>(*this);
    }
    BOOST_DESCRIBE_CLASS(ClampTrack, (CutSceneTrack, Setting), (), (), ())
};
template <class Setting>
class ClampClip : public ClipAsset {
    BOOST_DESCRIBE_CLASS(ClampClip, (ClipAsset), (), (), ())
};

template <class Setting>
void RegisterClamp(const std::string& name) {
    Register<ClampTrack<Setting>>(name + "Track");
    Register<ClampClip<Setting>>(name + "Clip");
}

void RegisterClamps();
void RegisterCameraClamps();
void RegisterCreatureClamps();
void RegisterTransformClamps();
void RegisterWindowClamps();

}  // namespace client
