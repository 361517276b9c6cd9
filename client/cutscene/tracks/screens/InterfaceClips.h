// Clips for sounds and the UI: they play a sound, disable touch input, or hide windows.
//
//     {"SoundTrack": {"name": "Sounds", "clips": [{"duration": 0.3, "asset": {"SoundClip":
//         {"template": {"soundID": 12}}}}]}}
//     {"UICommonTrack": {"name": "Interface", "clips": [{"duration": 9, "asset": {"UIWindowVisibleClip":
//         {"template": {"windowTypes": ["WindowUI", "HUDName"]}}}}]}}
#pragma once

#include "client/gui/masks/GUIWindowType.h"
#include "engine/core/Claimed.h"
#include "engine/sequencer/ClipBehaviour.h"

namespace client {

class SoundBehaviour : public ClipBehaviour {
public:
    int soundID = 0, priority = 999;
    bool loop = false;
    bool useGameSharedSound = false;  // first stops the latest sound that any clip with this setting has started
    bool removeWhenComplete = false;  // stops the sound at the end of the cut-scene

    void OnEnter(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    void OnDestroy(ClipNode&, const CutSceneFrame&, Object*) override { StopOwn(); }
    BOOST_DESCRIBE_CLASS(SoundBehaviour, (ClipBehaviour),
                         (soundID, priority, loop, useGameSharedSound, removeWhenComplete), (), ())

private:
    void StopOwn();  // stops the sound that this clip has started, but only if removeWhenComplete is set
    int m_HandleID = 0;
};

class TouchActiveBehaviour : public ClipBehaviour {
public:
    bool active = false;
    bool isRevertOnEnd = true;  // restores the touch setting at the end of the cut-scene

    void OnEnter(ClipNode&, const CutSceneFrame&, Object*) override { m_HasActed = false; }
    void EachFrame(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    BOOST_DESCRIBE_CLASS(TouchActiveBehaviour, (ClipBehaviour), (active, isRevertOnEnd), (), ())

private:
    bool m_HasActed = false;
    Claim<bool> claim_;
};

class UIWindowVisibleBehaviour : public ClipBehaviour {
public:
    bool isVisible = false, isRevertOnEnd = true;
    std::vector<GUIWindowType> windowTypes, excludeWindowTypes;

    void OnEnter(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    void OnDestroy(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    BOOST_DESCRIBE_CLASS(UIWindowVisibleBehaviour, (ClipBehaviour),
                         (isVisible, isRevertOnEnd, windowTypes, excludeWindowTypes), (), ())

private:
    int hashCode = -1;  // the id of the mask that hides the windows; -1: no mask
};

}  // namespace client
