// Clips that load a video, wait for it and play it.
//
//     {"VideoTrack": {"name": "Film", "clips": [
//         {"duration": 0.3, "asset": {"LoadVideoClip": {"template": {"videoPlayerReference": {"name": "film"},
//             "pathType": "localFiles", "videoSubPath": "films/lights.mp4"}}}},
//         {"duration": 2, "asset": {"SetVideoPlayerStateClip": {"template": {
//             "videoPlayerReference": {"name": "film"}}}}}]}}
#pragma once

#include "client/cutscene/TimelineDefine.h"
#include "client/frame/config/GamePath.h"
#include "engine/sequencer/Director.h"
#include "engine/video/VideoPlayer.h"

namespace client {

class VideoBehaviour : public ClipBehaviour {
public:
    ExposedReference<VideoPlayer> videoPlayerReference;
    void OnCreate(ClipNode& node, const CutSceneFrame&, Object*) override {
        m_VideoPlayer = videoPlayerReference.Resolve(node.director.get());
    }
    BOOST_DESCRIBE_CLASS(VideoBehaviour, (ClipBehaviour), (videoPlayerReference), (), ())

protected:
    Ref<VideoPlayer> m_VideoPlayer;
};

class LoadVideoBehaviour : public VideoBehaviour {
public:
    PathType pathType = PathType::streamingAsset;
    std::string videoSubPath;

    void SetParams(PathType type, const std::string& subPath) {
        pathType = type;
        videoSubPath = subPath;
    }
    void OnEnter(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    BOOST_DESCRIBE_CLASS(LoadVideoBehaviour, (VideoBehaviour), (pathType, videoSubPath), (), ())
};

// Loads a video. Lua scripts may choose another one with VideoSettingFromLua.
class LoadVideoClip : public ClipOf<LoadVideoBehaviour> {
public:
    std::shared_ptr<ClipBehaviour> CreateBehaviour(CutSceneGraph& graph) override;
    BOOST_DESCRIBE_CLASS(LoadVideoClip, (ClipOf<LoadVideoBehaviour>), (), (), ())
};

class SetVideoPlayerStateBehaviour : public VideoBehaviour {
public:
    LevelState playState = LevelState::Active;  // Active plays, Inactive stops, Negation pauses
    // sets the state at the end of the cut-scene if the video wasn't ready before
    bool isMustExecute = false;

    void OnCreate(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    void OnEnter(ClipNode&, const CutSceneFrame&, Object*) override { m_IsExecude = false; }  // a loop plays it again
    void BeforeFrame(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    void OnDestroy(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    BOOST_DESCRIBE_CLASS(SetVideoPlayerStateBehaviour, (VideoBehaviour), (playState, isMustExecute), (), ())

private:
    void Act();
    bool m_IsExecude = false;
};

// Activates one object when the video is ready, or another one if it still isn't ready when the cut-scene is held at
// its end.
class CheckVideoLoadFinishBehaviour : public VideoBehaviour {
public:
    bool finishStopDirector = false;
    ExposedReference<SceneObject> finishActiveGameObjectReference, loadFailActiveGameObjectReference;

    void EachFrame(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    BOOST_DESCRIBE_CLASS(CheckVideoLoadFinishBehaviour, (VideoBehaviour),
                         (finishStopDirector, finishActiveGameObjectReference, loadFailActiveGameObjectReference), (),
                         ())
};

void RegisterScreenClips();

}  // namespace client
