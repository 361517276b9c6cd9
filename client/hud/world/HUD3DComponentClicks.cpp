// Clicks on the parts of a display in the scene.
#include "client/frame/MsgDispatcher.h"
#include "client/hud/world/HUD3DComponent.h"
#include "engine/input/Input.h"
#include "engine/ui/events/EventSystem.h"

namespace client {

void HUD3DComponent::SetComponentBtnListner(const std::string& key, std::function<void()> callBack) {
    HUD3D_ComponentInfo* entry = Find(key);
    if (!entry) return;
    auto bound = std::ranges::find_if(m_BindButtonObjs,
                                      [&](HUD3DButton* each) { return each->Object.get() == &entry->object(); });
    if (callBack && bound == m_BindButtonObjs.end()) {
        m_BindButtonObjs.push_back(&HUD3DButton::GetInstance());
        m_BindButtonObjs.back()->Object = &entry->object();
        bound = m_BindButtonObjs.end() - 1;
    }
    if (callBack) {
        (*bound)->Action = std::move(callBack);
    } else if (bound != m_BindButtonObjs.end()) {
        (*bound)->Recycle();
        m_BindButtonObjs.erase(bound);
    }
    ListenToClicks();
}

void HUD3DComponent::ListenToClicks() {
    const bool wanted = !m_BindButtonObjs.empty();
    if (wanted == std::exchange(m_HasAddListener, wanted)) return;
    if (wanted)
        MsgDispatcher::AddEventListener(GlobalEventType::EVT_CLICK_HUD3D_BUTTON,
                                        {this, &HUD3DComponent::UpdateButtonClick});
    else
        MsgDispatcher::RemoveEventListener(GlobalEventType::EVT_CLICK_HUD3D_BUTTON,
                                           {this, &HUD3DComponent::UpdateButtonClick});
}

// Returns whether the mouse or the first finger is over a UI window, which then takes the click.
static bool IsOnWindow() {
    const EventSystem* interface = EventSystem::current();
    const std::vector<Touch>& fingers = Input::touches();
    return interface &&
           interface->IsPointerOverObject(fingers.empty() ? PointerEventData::mouseLeft : fingers.front().fingerId);
}

// Runs the actions of the clicked part. They are copied first, since one of them may unlink the display.
void HUD3DComponent::UpdateButtonClick(const std::vector<Variant>& objs) {
    if (IsOnWindow()) return;
    SceneObject* clicked = objs.empty() ? nullptr : objs[0].As<SceneObject*>();
    std::vector<std::function<void()>> actions;
    for (const HUD3DButton* each : m_BindButtonObjs)
        if (clicked && each->Object.get() == clicked) actions.push_back(each->Action);
    for (const auto& action : actions) action();
}

}  // namespace client
