// Shows on an image how long something takes yet, and says so in words. Pausing the game doesn't stop it, but no time
// passes while the program is in the background: who comes back sets it anew.
//
//     coolDown.SetCoolDown(8);                          // full, then emptier
//     coolDown.SetCoolDown(0.25f, 8);                   // a quarter is over already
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

// What the words count: the time gone, or the time left.
enum class CoolDownTextStyle { Forward = 0, Backward = 1 };
BOOST_DESCRIBE_ENUM(CoolDownTextStyle, Forward, Backward)

class CSGUICoolDown : public Component {
public:
    using EndDelegate = Delegate<void(const std::string& coolDownID)>;

    // In place of the words for the time gone, or left when `backward`; in seconds.
    Delegate<std::string(float time, bool backward)> m_GetCoolDownString;
    SavedEvent onCoolDownEnd;
    EndDelegate onCoolDownEndDelegate;
    Ref<UIImage> coolDownImage;
    Ref<TextMeshGraphic> coolDownText;
    Ref<Text> coolDownFontText;  // written together with the other only
    std::string coolDownID;
    float coolDownDuration = 0;  // 0: none runs
    double coolDownEnd = 0;      // on the clock that never pauses
    CoolDownTextStyle coolDownTextStyle = CoolDownTextStyle::Forward;
    std::string stringFormat = "{0}";  // for the scripts
    bool isDoPunchScale = true;

    void SetCoolDown(float duration) { SetCoolDown(0, duration); }
    void SetCoolDown(float src, float duration);  // `src`: the share that is over
    bool IsCoolingDown() const { return coolDownDuration > 0; }
    void Reset();
    void SetCoolDownEndDelegate(EndDelegate call) { onCoolDownEndDelegate = std::move(call); }
    // What a button does once it can be used again.
    static Tween Punch(Transform& button);

    void Start() override {
        if (!isRunning_) SetFill(0);  // templates have it full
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

    bool isRunning_ = false;  // its end has to come yet
    Tween m_CoolDownEndTween;
};

}  // namespace client
