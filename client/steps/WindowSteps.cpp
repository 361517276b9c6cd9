// Steps that show something on the screen, or hide overhead displays.

#include "client/action/ActionKind.h"
#include "client/entity/player/StorySystem.h"
#include "client/gui/masks/CSGUIMaskManager.h"
#include "client/gui/overlays/BossBornUIController.h"
#include "client/gui/overlays/ShowOspreyObjectManager.h"
#include "client/steps/MessageAction.h"
#include "client/steps/Steps.h"
#include "engine/core/Leads.h"

namespace client {
namespace {

class SendUIMessageAction : public MessageAction {
public:
    ActionVariable<int> nParam;
    bool openUI = true, operationMain = false;  // operationMain has no effect
    std::string windowName;
    bool OnCompleteOnly = false, MustSend = false;
    Vec4 paramList;
    float second = 0;
    BOOST_DESCRIBE_CLASS(SendUIMessageAction, (MessageAction),
                         (nParam, openUI, operationMain, windowName, OnCompleteOnly, MustSend, paramList, second), (),
                         ())

private:
    bool onlyAtTheEnd() const override { return OnCompleteOnly; }
    bool mustBeSent() const override { return MustSend; }
    bool Send() override {
        const BossBornUIController::Request request{
            .name = windowName, .parameter = nParam, .timings = paramList, .pulse = second};
        BossBornUIController& windows = *BossBornUIController::Instance();
        openUI ? windows.Open(request) : windows.Close(request);
        return true;
    }
};

class ShowOspreyObjectAction : public MessageAction {
public:
    bool openUI = true;
    std::string windowName;
    int animationID = 0;
    float Speed = 0;
    int CanvasIndex = 0;
    bool OnCompleteOnly = false, MustSend = false;
    float LifeTime = 0;
    BOOST_DESCRIBE_CLASS(ShowOspreyObjectAction, (MessageAction),
                         (openUI, windowName, animationID, Speed, CanvasIndex, OnCompleteOnly, MustSend, LifeTime), (),
                         ())

private:
    bool onlyAtTheEnd() const override { return OnCompleteOnly; }
    bool mustBeSent() const override { return MustSend; }
    bool Send() override {
        ShowOspreyObjectManager& objects = ShowOspreyObjectManager::Instance();
        if (openUI)
            objects.CreateUI(windowName, {animationID, Speed, LifeTime, CanvasIndex});
        else
            objects.DestoryUI(windowName);
        return true;
    }
};

// Shows or hides overhead displays. The steps use the same mask id as the cut-scenes, so a step can also show what a
// cut-scene has hidden.
class JumpOpenAction : public Action {
public:
    bool isShowHUD = false;
    bool isNotJokstrick = false;  // not used
    BOOST_DESCRIBE_CLASS(JumpOpenAction, (Action), (isShowHUD, isNotJokstrick), (), ())

private:
    void OnStart() override {
        CSGUIMaskManager* masks = CSGUIMaskManager::Instance();
        if (!masks) return;
        const int mask = StorySystem::Instance().maskID();
        if (isShowHUD)
            masks->UnMaskWindowWithId(mask);
        else
            masks->MaskWindowWithId(mask, int(GUIWindowType::HUDName));
    }
    ActionStatus OnUpdate() override { return ActionStatus::Success; }
};

}  // namespace

void RegisterWindowSteps() {
    RegisterAction<SendUIMessageAction>(ActionType::SendUIMessage);
    Leads<SendUIMessageAction>("window in ui/windows/bossborn", {"windowName"});
    RegisterAction<ShowOspreyObjectAction>(ActionType::ShowOspreyObject);
    Leads<ShowOspreyObjectAction>("window in ui/windows/ospreyobjects", {"windowName"});
    RegisterAction<JumpOpenAction>(ActionType::JumpOpen);
}

}  // namespace client
