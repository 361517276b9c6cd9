// Claims parts of the game's view for a stage: the cameras of the map, the player's gestures, damage numbers and
// overhead displays. If there are several stages, the latest one has them.
#pragma once

#include "client/Common.h"
#include "client/frame/contracts/IMapCamera.h"
#include "client/hud/floating/CSGUIHUDTextCanvas.h"
#include "engine/core/Attempt.h"

namespace client {

class StageView {
public:
    ~StageView() {
        Attempt("the end of a stage", [this] { GiveBack(); });
    }
    // Claims the view. `owner` identifies the stage in the map camera's state stack. Damage numbers appear on the UI
    // canvas `canvasIndex` and on the stage's own canvas, if it has one.
    void Take(const Object& owner, int canvasIndex, Transform* ownCanvas);
    void GiveBack();
    // Claim and release only the map's cameras and the player's gestures, to switch between stage and map.
    void TakeMap(const Object& owner);
    void GiveBackMap();

private:
    bool taken_ = false, hasMap_ = false;
    int owner_ = 0;
    Ref<IMapCamera> map_;  // the map's camera, which is disabled through its state stack
    std::vector<std::shared_ptr<Claim<bool>>> cameras_;
    Claim<bool> gestures_, signs_;
    Claim<CSGUIHUDTextCanvas::Roots> texts_;
};

}  // namespace client
