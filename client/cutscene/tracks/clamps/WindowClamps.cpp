// Which windows are hidden or shown for a while of a cut-scene.
#include "client/cutscene/tracks/clamps/MixerClamp.h"
#include "client/gui/masks/CSGUIMaskManager.h"

namespace client {
namespace {

struct SetUIWindowVisible {
    bool visible = false;
    std::vector<GUIWindowType> windowTypes;
    LevelState levelState = LevelState::Revert;

    void Enter(Object*) { visible ? Unmask() : Mask(); }
    void End() {
        CSGUIMaskManager* masks = CSGUIMaskManager::Instance();
        if (levelState == LevelState::Active) Unmask();
        if (levelState == LevelState::Inactive || (levelState == LevelState::Revert && visible)) Mask();
        if (levelState == LevelState::Revert && !visible && masks) masks->UnMaskWindowWithId(hashCode);
    }
    BOOST_DESCRIBE_CLASS(SetUIWindowVisible, (), (visible, windowTypes, levelState), (), ())

private:
    void Mask() {
        CSGUIMaskManager* masks = CSGUIMaskManager::Instance();
        if (!masks) return;
        if (hashCode < 0) hashCode = CSGUIMaskManager::NextId();
        masks->MaskWindowWithId(hashCode, windowTypes);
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
