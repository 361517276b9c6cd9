/*
 * Puts start-up errors on the screen. Awake connects three sources to the component: logged
 * exceptions, the error box of GameLogger and the event that loading has finished. The first two
 * lead to Show, which creates the text on first need, and the event empties that text again.
 */
#include "client/app/StartTrouble.h"

#include "client/app/BuiltInTexts.h"
#include "client/frame/ApplicationStateController.h"
#include "client/frame/MsgDispatcher.h"
#include "client/frame/log/GameLogger.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Text.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasScaler.h"
#include "engine/ui/text/Text.h"

namespace client {
namespace {

// Builds a canvas of its own, so that an error can be shown without any other UI.
Text& MakeScreen() {
    SceneObject& object = SceneObject::Create("Trouble");
    object.AddComponent<Canvas>().SetSortingOrder(1000);
    object.AddComponent<CanvasScaler>([](CanvasScaler& scaler) {
        scaler.scaleMode = ScaleMode::ScaleWithScreenSize;
        scaler.referenceResolution = {1280, 720};
    });
    SceneObject& line = SceneObject::Create("Message", &object.transform());
    RectTransform& place = RectTransform::Of(line);
    place.SetAnchors({0.15f, 0.3f}, {0.85f, 0.7f});
    place.SetSizeDelta({});
    Text& text = line.AddComponent<Text>();
    text.SetFontSize(24);
    // Error messages may contain angle brackets, as in "vector<int>", which must appear as they
    // are and not be taken for markup.
    text.SetRichText(false);
    text.SetColor({1, 0.8f, 0.6f, 1});
    text.SetAlignment(TextAnchor::MiddleCenter);
    return text;
}

}  // namespace

void StartTrouble::Awake() {
    listener_ = Log::AddListener([this](const std::string& message, const std::string&, LogType type) {
        // The comparison relies on the order of eApplicationState: the states up to eLoading count
        // as start-up.
        if (type == LogType::Exception && ApplicationStateController::CurrentState <= eApplicationState::eLoading)
            Show(message);
    });
    // Set only if nobody has provided an error box before. The function can outlive this
    // component, so it holds a Ref and tests it before use.
    if (!GameLogger::showErrorBoxAction)
        GameLogger::showErrorBoxAction = [box = Ref<StartTrouble>(this)](const std::string& reason, const std::string&,
                                                                         LogType type) {
            if (ApplicationStateController::CurrentState == eApplicationState::eGame)
                GameLogger::ShowNotify(reason, type);  // in the game the UI exists, so the error is shown as a notice
            else if (box)
                box->Show(reason);
        };
    // Start-up has succeeded after all, so the message is removed.
    MsgDispatcher::AddEventListener(GlobalEventType::APPLICATION_EVT_CS_INITLOAD_FINISH,
                                    {[box = Ref<StartTrouble>(this)](const MsgDispatcher::Parms&) {
                                        if (box && box->shown_) box->shown_->SetText("");
                                    }});
}

void StartTrouble::OnDestroy() {
    // The log listener captures a plain this, so it must not stay registered after the component
    // is gone.
    Log::RemoveListener(listener_);
}

void StartTrouble::Show(const std::string& reason) {
    // The Ref becomes empty when the text is destroyed with its scene; the next error then builds
    // a new screen.
    if (!shown_) shown_ = &MakeScreen();
    // Shows the first line alone: of "File not found\nat Load" only "File not found" appears under
    // the general text.
    shown_->SetText(fmt::format("{}\n\n{}", FirstTexts().trouble, Split(reason, '\n').front()));
}

}  // namespace client
