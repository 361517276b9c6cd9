// Shows a cool-down on an image and as text. It continues while the game is paused or a phone shows another program.
//
//     coolDown.SetCoolDown(8);                          // starts full and empties within 8 seconds
//     coolDown.SetCoolDown(0.25f, 8);                   // a quarter of it is already over
//     coolDown.SetCoolDownEndDelegate([](const std::string& id) { ... });
#pragma once

#include "client/Common.h"
#include "engine/core/Delegate.h"
#include "engine/core/SavedEvent.h"
#include "engine/tween/Tween.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/TextMeshGraphic.h"

namespace client {

// What the text shows: the elapsed or the remaining time.
enum class CoolDownTextStyle { Forward = 0, Backward = 1 };
BOOST_DESCRIBE_ENUM(CoolDownTextStyle, Forward, Backward)

class CSGUICoolDown : public Component {
public:
    using EndDelegate = Delegate<void(const std::string& coolDownID)>;

    // Returns the text for the elapsed seconds, or for the remaining ones if `backward` is set. Replaces the default
    // text.
    Delegate<std::string(float time, bool backward)> m_GetCoolDownString;
    SavedEvent onCoolDownEnd;
    EndDelegate onCoolDownEndDelegate;
    Ref<UIImage> coolDownImage;
    Ref<TextMeshGraphic> coolDownText;
    Ref<Text> coolDownFontText;  // shows the same text as coolDownText; has no effect if that is null
    std::string coolDownID;
    float coolDownDuration = 0;  // seconds; 0: not running
    double coolDownEnd = 0;      // in Time::exactUnscaledTime
    CoolDownTextStyle coolDownTextStyle = CoolDownTextStyle::Forward;
    std::string stringFormat = "{0}";  // unused here; for the scripts
    bool isDoPunchScale = true;

    void SetCoolDown(float duration) { SetCoolDown(0, duration); }
    // Starts a cool-down of `duration` seconds, of which the share `src` is already over.
    void SetCoolDown(float src, float duration);
    bool IsCoolingDown() const { return coolDownDuration > 0; }
    void Reset();
    void SetCoolDownEndDelegate(EndDelegate call) { onCoolDownEndDelegate = std::move(call); }
    // Plays the short animation of a button that can be used again.
    static Tween Punch(Transform& button);

    void Start() override {
        if (!isRunning_) SetFill(0);  // empties the image, which is full in the template
    }
    void Update() override;
    void OnDestroy() override { m_CoolDownEndTween.Kill(); }

    BOOST_DESCRIBE_CLASS(CSGUICoolDown, (Component),
                         (m_GetCoolDownString, onCoolDownEnd, onCoolDownEndDelegate, coolDownImage, coolDownText,
                          coolDownFontText, coolDownID, coolDownDuration, coolDownEnd, coolDownTextStyle, stringFormat,
                          isDoPunchScale, (void(float))SetCoolDown, (void(float, float))SetCoolDown, IsCoolingDown,
                          Reset, SetCoolDownEndDelegate, Start),
                         (), ())

private:
    void End();
    void SetFill(float share);
    void SetTexts(const std::string& words);
    void RefreshTexts();

    bool isRunning_ = false;  // true until the end of the cool-down has been reported
    Tween m_CoolDownEndTween;
};

}  // namespace client
