// A track that hides or shows UI windows while one of its clips is active; see MixerClamp.h.
#include "client/cutscene/tracks/clamps/MixerClamp.h"
#include "client/gui/masks/CSGUIMaskManager.h"

namespace client {
namespace {

struct SetUIWindowVisible {
    bool visible = false;
    std::vector<GUIWindowType> windowTypes;
    LevelState levelState = LevelState::Revert;

    void Enter(Object*) {
        // Both branches work under the id of this track, so one UnMaskWindowWithId call in End
        // reverts either of them.
        if (!visible) return Mask();
        if (CSGUIMaskManager* masks = CSGUIMaskManager::Instance())
            masks->UncoverWithId(Id(), CSGUIMaskManager::GetMaskValue(windowTypes));
    }
    void End() {
        // Active unmasks the windows without an id. Inactive masks them under the track's id and
        // never releases it, so they stay hidden. A state other than these and Revert leaves
        // everything as Enter set it.
        if (levelState == LevelState::Active) Unmask();
        if (levelState == LevelState::Inactive) Mask();
        CSGUIMaskManager* masks = CSGUIMaskManager::Instance();
        if (levelState == LevelState::Revert && masks) masks->UnMaskWindowWithId(hashCode);
    }
    BOOST_DESCRIBE_CLASS(SetUIWindowVisible, (), (visible, windowTypes, levelState), (), ())

private:
    int Id() {
        // The id is taken on first use and then kept, so a track that is entered again does not
        // pile up masks under several ids.
        if (hashCode < 0) hashCode = CSGUIMaskManager::NextId();
        return hashCode;
    }
    void Mask() {
        if (CSGUIMaskManager* masks = CSGUIMaskManager::Instance()) masks->MaskWindowWithId(Id(), windowTypes);
    }
    void Unmask() const {
        if (CSGUIMaskManager* masks = CSGUIMaskManager::Instance()) masks->UnMaskWindow(windowTypes);
    }
    int hashCode = -1;
};

}  // namespace

void RegisterWindowClamps() {
    RegisterClamp<SetUIWindowVisible>("SetUIWindowVisible");
}

}  // namespace client
