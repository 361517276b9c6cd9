/*
 * Loads videos, controls their playback and waits for them, and registers the clips for video,
 * sound, touch and windows. LoadVideoClip chooses the path when its behaviour is created, and the
 * behaviour starts the preparation on entry. The other two behaviours check in each frame whether
 * the player is prepared: one then changes its playback, the other activates an object and may
 * stop the cut-scene. They don't call each other and are linked only through the player's state.
 */
#include "client/cutscene/tracks/screens/VideoClips.h"

#include "client/common/VideoSettingFromLua.h"
#include "client/cutscene/tracks/PlainTracks.h"
#include "client/cutscene/tracks/screens/InterfaceClips.h"
#include "engine/core/Leads.h"
#include "engine/lua/ScriptOffers.h"
#include "engine/sequencer/AudioTrack.h"
#include "engine/text/Text.h"

namespace client {

// ---- loading a video

// Returns the path type with this name or number.
static std::optional<PathType> PathTypeOf(const std::string& text) {
    const Type& type = TypeOf<PathType>();
    std::optional<int64_t> value = type.EnumValue(text);
    if (!value) value = ParseNumber<int64_t>(text);
    // A number counts only if the enum has a name for it, so an arbitrary number gives no path
    // type.
    return value && !type.EnumName(*value).empty() ? std::optional(PathType(*value)) : std::nullopt;
}

std::shared_ptr<ClipBehaviour> LoadVideoClip::CreateBehaviour(CutSceneGraph&) {
    // The behaviour is a copy, so a path from the script settings doesn't change the clip's own
    // template.
    auto behaviour = std::make_shared<LoadVideoBehaviour>(template_);
    const std::optional<PathType> type = PathTypeOf(VideoSettingFromLua::Get("pathType"));
    const std::string path = VideoSettingFromLua::Get("needPlaySourcePath");
    // Both settings must be usable. If the type is unknown or the path is blank, the clip's own
    // values remain.
    if (type && !Trim(path).empty()) behaviour->SetParams(*type, path);
    return behaviour;
}

void LoadVideoBehaviour::OnEnter(ClipNode&, const CutSceneFrame&, Object*) {
    if (!m_VideoPlayer) return;
    // The address must be set before Prepare, which loads from it.
    m_VideoPlayer->url = GamePath::GetUrl(pathType, videoSubPath);
    m_VideoPlayer->Prepare();
}

// ---- playing a video

void SetVideoPlayerStateBehaviour::OnCreate(ClipNode& node, const CutSceneFrame& frame, Object* bound) {
    VideoBehaviour::OnCreate(node, frame, bound);
    // The volume is read once here, so this clip doesn't follow later changes of it.
    if (m_VideoPlayer) m_VideoPlayer->SetVolume(TimelineExtensions::audioSoundVolume);
}

// The player must not be null; both callers check this.
void SetVideoPlayerStateBehaviour::Act() {
    m_IsExecude = true;
    if (playState == LevelState::Active) m_VideoPlayer->Play();
    if (playState == LevelState::Inactive) m_VideoPlayer->Stop();
    if (playState == LevelState::Negation) m_VideoPlayer->Pause();
}
void SetVideoPlayerStateBehaviour::BeforeFrame(ClipNode&, const CutSceneFrame&, Object*) {
    // The player may need several frames to prepare, so this is tried again until Act has run.
    if (!m_IsExecude && m_VideoPlayer && m_VideoPlayer->isPrepared()) Act();
}
void SetVideoPlayerStateBehaviour::OnDestroy(ClipNode&, const CutSceneFrame&, Object*) {
    // With isMustExecute, a state that is still pending is applied at the end, even if the player
    // isn't prepared.
    if (isMustExecute && !m_IsExecude && m_VideoPlayer) Act();
}

// ---- waiting until a video has loaded

void CheckVideoLoadFinishBehaviour::EachFrame(ClipNode& node, const CutSceneFrame&, Object*) {
    if (!m_VideoPlayer) return;
    // This case comes first: a clip that is held and done shows the failure object even if the
    // video is prepared by then.
    const bool isTooLate = node.held && node.done;
    if (!isTooLate && !m_VideoPlayer->isPrepared()) return;
    const auto& shown = isTooLate ? loadFailActiveGameObjectReference : finishActiveGameObjectReference;
    const Ref<Director> director = node.director;
    if (SceneObject* object = shown.Resolve(director.get())) object->SetActive(true);
    // The director stops even if the object couldn't be resolved.
    if (finishStopDirector && director) director->Stop();
}

void RegisterScreenClips() {
    Register<VideoSettingFromLua>("VideoSettingFromLua");
    // Scripts need access to these settings because LoadVideoClip reads the path type and the path
    // from them.
    OfferToScripts<VideoSettingFromLua>();
    Register<VideoTrack>("VideoTrack");
    Register<LoadVideoClip>("LoadVideoClip");
    Register<ClipOf<SetVideoPlayerStateBehaviour>>("SetVideoPlayerStateClip");
    Register<ClipOf<CheckVideoLoadFinishBehaviour>>("CheckVideoLoadFinishClip");
    Register<SoundTrack>("SoundTrack");
    Register<ClipOf<SoundBehaviour>>("SoundClip");
    Leads<SoundBehaviour>("sound", {"soundID"});
    Register<ClipOf<TouchActiveBehaviour>>("TouchActiveClip");
    Register<ClipOf<UIWindowVisibleBehaviour>>("UIWindowVisibleClip");
}

}  // namespace client
