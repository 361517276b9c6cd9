// The camera of an arena, which leads instead of the map's own for as long as it is there. It follows nobody.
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
        throw NotImplemented("an arena's camera follows nobody");
    }
    void Start() override {
        lastMapCameraRoot = GameFrame::mainMapCameraRoot();
        GameFrame::SetMainMapCameraRoot(this);
    }
    void OnDestroy() override {
        if (GameFrame::mainMapCameraRoot() != this) return;
        GameFrame::SetMainMapCameraRoot(nullptr);
        if (lastMapCameraRoot) GameFrame::SetMainMapCameraRoot(lastMapCameraRoot.get());
    }
    BOOST_DESCRIBE_CLASS(ArenaCameraRoot, (MainCameraControllerBase), (arenaCamera), (), ())

private:
    Ref<IMainCameraController> lastMapCameraRoot;
};

}  // namespace client
