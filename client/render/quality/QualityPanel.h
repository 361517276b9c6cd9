// For developers: a button that opens a panel out of the bundle "quality.ab", with the engine's quality in lists and
// switches, and a smaller picture to try.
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

    // Loads it the first time.
    void Open();
    // To the engine's next level, from the last to the first.
    void OnClickBtn();
    // Made for 1280 x 720 and its like; or as large as the screen.
    void UseDesignResolution(bool isOn);
    // The engine's values into the controls.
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
