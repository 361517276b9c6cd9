// Tracks without behaviour of their own: they only group their clips.
#pragma once

#include "client/Common.h"
#include "engine/sequencer/CutScene.h"

namespace client {

#define PLAIN_TRACK(Name)                                       \
    class Name : public CutSceneTrack {                         \
        BOOST_DESCRIBE_CLASS(Name, (CutSceneTrack), (), (), ()) \
    }

PLAIN_TRACK(LuaCommonTrack);            // clips that call Lua functions
PLAIN_TRACK(MessageTrack);              // clips that call Lua functions
PLAIN_TRACK(UICommonTrack);             // clips for buttons, touch input and windows
PLAIN_TRACK(ReflectionComponentTrack);  // clips that call components of the bound object
PLAIN_TRACK(PlayableDirectorTrack);     // clips that play and pause the cut-scene
PLAIN_TRACK(FindObjectToTrackBindingTrack);
PLAIN_TRACK(VideoTrack);
PLAIN_TRACK(SoundTrack);
PLAIN_TRACK(AnimatorTrack);  // bound to an animator
PLAIN_TRACK(CameraTrack);    // bound to a camera
PLAIN_TRACK(MapCameraTrack);
PLAIN_TRACK(TransformCommonTrack);    // bound to a transform
PLAIN_TRACK(DestoryGameObjectTrack);  // bound to the object that is destroyed

#undef PLAIN_TRACK

}  // namespace client
