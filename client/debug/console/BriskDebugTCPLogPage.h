// Shows the newest 200 log entries on the device, one at a time: all entries, warnings and errors, or errors only.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/core/Log.h"

namespace engine {
class Dropdown;
class Text;
class Toggle;
}  // namespace engine

namespace client {

class BriskDebugTCPLogPage : public Component {
public:
    Ref<Text> m_LogText, m_LogIndexText, m_LogCountText;
    Ref<Toggle> m_AutoLastestToggle;
    Ref<Dropdown> m_LogTypeDropdown;
    int m_LogMax = 200;

    void NextPage() { Turn(1); }
    void PrevPage() { Turn(-1); }
    void Lastest();
    void Clear();
    void OnLastestToggleChange(bool flag) {
        if (flag) Lastest();
    }
    void AppendLog(const std::string& entry);
    std::vector<std::string> GetDisplay() const;

    void Awake() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(BriskDebugTCPLogPage, (Component),
                         (m_LogText, m_LogIndexText, m_LogCountText, m_AutoLastestToggle, m_LogTypeDropdown, m_LogMax,
                          NextPage, PrevPage, Lastest, Clear, OnLastestToggleChange),
                         (), ())

private:
    void HandleLog(const std::string& message, const std::string& stack, LogType type);
    bool Passes(const std::string& entry) const;
    void Turn(int step);
    void Show(const std::vector<std::string>& entries);
    void ShowCount();

    std::deque<std::string> m_LogCache;  // oldest first
    int m_Index = 0;                     // index of the displayed entry among those that pass the filter
    int listener_ = 0;
};

}  // namespace client
