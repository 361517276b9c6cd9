// Demo scene for the texts that fly up over creatures. Each kind of text has a button that shows it over every target.
#pragma once

#include "client/frame/contracts/IMainCameraController.h"
#include "engine/ui/immediate/ImmediateDrawer.h"

namespace client {

class CSGUIHUDTextCanvasDemo : public ImmediateDrawer, public IMainCameraController {
public:
    std::vector<Ref<Camera>> UICameras;
    Ref<Transform> player;  // texts fly away from this position
    std::vector<Ref<Transform>> targets;
    std::string numberVal = "1";
    bool sendDir = true;

    // Shows a text over each active target.
    void Spawn(int which) const;

    Camera* targetCamera() const override { return Camera::main(); }
    void SetFollowTarget(const std::shared_ptr<IGameEntityPtr>& target, bool now) override {}
    bool GetFollowTarget(Transform*& target) const override { return (target = nullptr); }
    float cameraDistance() const override { return 0; }
    float maxCameraDistance() const override { return 0; }

    void Awake() override;
    void Start() override { StartSequence(KeepTexts()); }
    void OnGUI() override;
    BOOST_DESCRIBE_CLASS(CSGUIHUDTextCanvasDemo, (ImmediateDrawer),
                         (UICameras, player, targets, numberVal, sendDir, Spawn), (), ())

private:
    Sequence KeepTexts();
};

}  // namespace client
