// Parses a text that changes several children of a widget, addressed by their names:
//
//     title.text=Hello;sword.icon=icon_sword;frame.sprite=12,3;mail.reddot=3;hint.active=0;ok.buttonClick=confirm;
//
// A value ends at the next ";". Unknown names and malformed entries are ignored.
#pragma once

#include "client/Common.h"

namespace client {

class CSGUIWidgetBase;

class CSGUIWidgetSetupCommandModule {
public:
    static constexpr size_t longestInput = 4096;

    std::function<void(const std::string& key, const std::string& clickId)> buttonClick;

    // Stores the names of the widget's children and red dots. Called once.
    void Initialize(const CSGUIWidgetBase& owner);
    void Parse(CSGUIWidgetBase& owner, const std::string& input);

    // Reads a whole number, and ignores everything except digits and a leading minus sign.
    static int ReadNumber(std::string_view text);
    // Returns the number for a red dot: like ReadNumber, but -32768 for numbers from 32768 on.
    static int ConvertToInt(std::string_view text);

private:
    struct ChildTagComp {
        int index;
        std::string clickID;
        Ref<Transform> button;  // the button to which the click listener was added
    };
    void Apply(CSGUIWidgetBase& owner, const std::string& key, std::string_view tag, const std::string& value);
    void BindClick(CSGUIWidgetBase& owner, const std::string& key, const std::string& clickId);

    std::unordered_map<std::string, ChildTagComp> m_Cache;
};

}  // namespace client
