// Music and sounds, for scripts. Sound types: 0 music, 1 effects, 2 preloaded effects, 3 sounds of the scene, or the id
// of a group of effects (sound/player.ab). Only the volume of music can fade.
//
//     Lua.GameInterface.SoundManager_PlayBgMusic(12)
//     local rain = Lua.GameInterface.SoundManager_PlayEffect(30, true, 0, 0)
//
// Without a sound manager, nothing is played.
#pragma once

#include "client/Common.h"

namespace client {

class GameSounds {
public:
    static void SoundManager_PlayBgMusic(int id);
    static int SoundManager_PlayBgMusicOverlay(int id);  // returns the id of the music that played before
    static void SoundManager_StopBgMusic();
    static int SoundManager_PlayEffect(int id, bool loop, float interval, int priority);  // returns its handle, or -1
    static void SoundManager_PlayPreloadEffect(const std::string& soundName);
    static void SoundManager_StopEffect(int handleId);
    static void SoundManager_StopEffectGroup(int groupID);
    static void SoundManager_StopAllEffect();
    static void SoundManager_MaskSkillSoundSetting(bool maskwithoutplayer, bool maskwithoutplayerpet);
    static void SoundManager_SetMute(int soundType, bool mute);
    static bool SoundManager_IsMute(int soundType);
    static void SoundManager_SetVolume(int soundType, float value);
    static void SoundManager_SetVolumeWithFade(int soundType, float value);
    static void SoundManager_SetBgMusicMute(bool mute) { SoundManager_SetMute(music, mute); }
    static void SoundManager_SetSoundEffectMute(bool mute);
    static void SoundManager_SetBgMusicVolume(float value) { SoundManager_SetVolume(music, value); }
    static void SoundManager_SetSoundEffectVolume(float value);
    static void SoundManager_InitScene() {}

    BOOST_DESCRIBE_CLASS(GameSounds, (),
                         (SoundManager_PlayBgMusic, SoundManager_PlayBgMusicOverlay, SoundManager_StopBgMusic,
                          SoundManager_PlayEffect, SoundManager_PlayPreloadEffect, SoundManager_StopEffect,
                          SoundManager_StopEffectGroup, SoundManager_StopAllEffect, SoundManager_MaskSkillSoundSetting,
                          SoundManager_SetMute, SoundManager_IsMute, SoundManager_SetVolume,
                          SoundManager_SetVolumeWithFade, SoundManager_SetBgMusicMute, SoundManager_SetSoundEffectMute,
                          SoundManager_SetBgMusicVolume, SoundManager_SetSoundEffectVolume, SoundManager_InitScene),
                         (), ())

private:
    enum { music = 0, effects = 1, preloaded = 2, scene = 3 };
};

}  // namespace client
