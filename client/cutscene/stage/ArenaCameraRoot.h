// The camera of an arena. It replaces the map's camera while it exists, and can't follow a target.
#pragma once

#include "client/frame/GameFrame.h"
#include "client/scene/camera/MapCameraRoot.h"
#include "engine/core/Errors.h"

namespace client {

class ArenaCameraRoot : public MainCameraControllerBase {
public:
    Ref<Camera> arenaCamera;

    Camera* targetCamera() const override { return arenaCamera.get(); }
    void SetFollowTarget(const std::shared_ptr<IGameEntityPtr>&, bool) override {
        throw NotImplemented("the arena camera can't follow a target");
    }
    void Start() override { GameFrame::SetMainMapCameraRoot(this, lead_); }
    void OnDestroy() override { lead_.End(); }
    BOOST_DESCRIBE_CLASS(ArenaCameraRoot, (MainCameraControllerBase), (arenaCamera), (), ())

private:
    Claim<Ref<IMainCameraController>> lead_;
};

}  // namespace client
