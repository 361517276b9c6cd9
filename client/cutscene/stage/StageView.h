// What a stage takes over while it is up: the cameras that show the map, the player's gestures, the texts that fly and
// the signs over heads. Of several stages the latest has them.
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
    // `owner` tells its wish for the map camera from others'. Texts fly on the interface's layer of that number and on
    // the stage's own canvas, if it has one.
    void Take(const Object& owner, int canvasIndex, Transform* ownCanvas);
    void GiveBack();
    // The cameras and gestures alone, while the stage is up.
    void TakeMap(const Object& owner);
    void GiveBackMap();

private:
    bool taken_ = false, hasMap_ = false;
    int owner_ = 0;
    Ref<IMapCamera> map_;  // rests by its list of states
    std::vector<std::shared_ptr<Claim<bool>>> cameras_;
    Claim<bool> gestures_, signs_;
    Claim<CSGUIHUDTextCanvas::Roots> texts_;
};

}  // namespace client
