#include "client/debug/console/BriskDebugTCPLogPage.h"

#include "client/debug/console/Labels.h"
#include "engine/core/Time.h"
#include "engine/text/DateTime.h"
#include "engine/ui/controls/Dropdown.h"
#include "engine/ui/controls/Toggle.h"

namespace client {

void BriskDebugTCPLogPage::Awake() {
    ShowCount();
    Write(m_LogIndexText, std::to_string(m_Index));
    listener_ = Log::AddListener([this](const std::string& message, const std::string& stack, LogType type) {
        HandleLog(message, stack, type);
    });
}
void BriskDebugTCPLogPage::OnDestroy() {
    Log::RemoveListener(listener_);
}

// Stores a log entry. The stored text begins with a letter for the entry's type, by which the page filters.
void BriskDebugTCPLogPage::HandleLog(const std::string& message, const std::string& stack, LogType type) {
    const char* mark = type == LogType::Warning ? "W><color=yellow>"
                       : type == LogType::Log   ? "L><color=white>"
                                                : "E><color=red>";
    AppendLog(fmt::format("{}[{},{},{}]\n{}\n{}\n{}</color>\n", mark, DateTime::Now().Text(), Time::frameCount(),
                          TypeOf<LogType>().EnumName(int(type)), message, std::string(26, '-'), stack));
}

void BriskDebugTCPLogPage::AppendLog(const std::string& entry) {
    m_LogCache.push_back(entry);
    if (int(m_LogCache.size()) > m_LogMax) {
        m_LogCache.pop_front();
        m_Index = std::max(m_Index - 1, 0);
    }
    ShowCount();
    if (m_AutoLastestToggle && m_AutoLastestToggle->isOn()) Lastest();
}

bool BriskDebugTCPLogPage::Passes(const std::string& entry) const {
    constexpr std::string_view shown[] = {"LWE", "WE", "E"};
    const int filter = m_LogTypeDropdown ? m_LogTypeDropdown->value() : 0;
    const bool isKnown = filter >= 0 && filter < int(std::size(shown));
    return isKnown && !entry.empty() && shown[filter].find(entry.front()) != std::string_view::npos;
}

std::vector<std::string> BriskDebugTCPLogPage::GetDisplay() const {
    std::vector<std::string> entries;
    for (const std::string& entry : m_LogCache)
        if (Passes(entry)) entries.push_back(entry);
    return entries;
}

void BriskDebugTCPLogPage::ShowCount() {
    const auto count =
        std::count_if(m_LogCache.begin(), m_LogCache.end(), [this](const std::string& entry) { return Passes(entry); });
    Write(m_LogCountText, std::to_string(count));
}

void BriskDebugTCPLogPage::Show(const std::vector<std::string>& entries) {
    Write(m_LogText, entries[size_t(m_Index)]);
    Write(m_LogIndexText, std::to_string(m_Index + 1));
}

void BriskDebugTCPLogPage::Turn(int step) {
    const std::vector<std::string> entries = GetDisplay();
    const int last = int(entries.size()) - 1;
    int next = m_Index + step;
    // after a change of the filter, m_Index may be beyond the last entry that passes it
    if (step < 0) next = std::min(next, last);
    if (next < 0 || next > last) return;
    m_Index = next;
    Show(entries);
    if (m_AutoLastestToggle) m_AutoLastestToggle->SetIsOn(false);
}

void BriskDebugTCPLogPage::Lastest() {
    ShowCount();  // updates the number of entries, since the filter may have changed
    const std::vector<std::string> entries = GetDisplay();
    if (entries.empty()) return;
    m_Index = int(entries.size()) - 1;
    Show(entries);
}

void BriskDebugTCPLogPage::Clear() {
    m_LogCache.clear();
    m_Index = 0;
    Write(m_LogText, "");
    Write(m_LogCountText, "0");
    Write(m_LogIndexText, "1");
}

}  // namespace client
