// Shows the errors of this run on the device, one at a time, with a few live counters.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"

namespace engine {
class Button;
class ScrollRect;
class Text;
class Toggle;
class Transform;
}  // namespace engine

namespace client {

class CSGUITextArea;

class CSGUIErrorBox : public Component {
public:
    static constexpr size_t maxMessages = 500;  // number of messages that are kept; older ones are dropped

    Ref<CSGUITextArea> m_TextArea;
    Ref<Button> m_LeftButton, m_RightButton, m_ShowButton;
    Ref<Text> m_MessageCount, m_EntityCount, m_EffectCount, m_TouchText;
    Ref<Toggle> m_PopupWhenErrorOccurToggleToggle;
    Ref<SceneObject> m_ContentRoot;

    static CSGUIErrorBox* Instance() { return instance_.get(); }
    // Activates the box if necessary; the message appears in its next frame.
    void AddLog(const std::string& message);
    const std::deque<std::string>& messages() const { return messageBox; }
    // Returns a path such as "Bag/List/Item" with at most five names. If there are more, it begins with "..".
    static std::string PathOf(const Transform& place);

    void Start() override;
    void Update() override;

    BOOST_DESCRIBE_CLASS(CSGUIErrorBox, (Component),
                         (m_TextArea, m_LeftButton, m_RightButton, m_ShowButton, m_MessageCount, m_EntityCount,
                          m_EffectCount, m_TouchText, m_PopupWhenErrorOccurToggleToggle, m_ContentRoot),
                         (), ())

private:
    void Page(int step);
    void ToggleContent();
    void OnPopupToggle(bool on);
    void Add(const std::string& message);
    void Refresh();
    void ShowCounters();

    static inline Ref<CSGUIErrorBox> instance_;
    std::deque<std::string> messageBox;
    int messageIndex = -1;
    std::vector<std::string> m_ErrorQueue;
    Ref<Text> m_ShowButtonText;
    Ref<ScrollRect> m_ScrollRect;
};

}  // namespace client
