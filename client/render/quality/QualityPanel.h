// A developer tool: a button that opens a panel from the bundle "quality.ab", with lists and switches for the engine's
// quality settings and a switch for a lower resolution.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Dropdown.h"
#include "engine/ui/controls/Slider.h"

namespace client {

class QualityPanel : public Component {
public:
    static constexpr const char* bundle = "ui/windows/layout/story/quality.ab";

    // Shows the panel, and loads it on the first call.
    void Open();
    // Switches to the engine's next quality level; after the last one comes the first.
    void OnClickBtn();
    // On: renders at about 1280 x 720, in the screen's aspect ratio. Off: renders at the screen's resolution.
    void UseDesignResolution(bool isOn);
    // Updates the controls from the engine's current settings.
    void ApplySettings();

    void Awake() override;
    void OnApplicationPause(bool isPaused) override;
    BOOST_DESCRIBE_CLASS(QualityPanel, (Component), (Open, OnClickBtn), (), ())

private:
    void SetUp(SceneObject& panel);
    template <class T>
    T* At(const char* path) const;
    void ShowLevel() const;

    Ref<SceneObject> qualityGo;
    bool isLoading_ = false;
    int currentIndex = 0, scaleWidth = 0, scaleHeight = 0;
};

}  // namespace client
