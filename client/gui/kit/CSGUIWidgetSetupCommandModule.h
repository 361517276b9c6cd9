// Reads one text that sets several children of a widget by their names:
//
//     title.text=Hello;sword.icon=icon_sword;frame.sprite=12,3;mail.reddot=3;hint.active=0;ok.buttonClick=confirm;
//
// A value goes to the next ";". What the widget doesn't know, and what is no entry, is passed over.
#pragma once

#include "client/Common.h"

namespace client {

class CSGUIWidgetBase;

class CSGUIWidgetSetupCommandModule {
public:
    static constexpr size_t longestInput = 4096;

    std::function<void(const std::string& key, const std::string& clickId)> buttonClick;

    // Takes down the names of its children and red dots, once.
    void Initialize(const CSGUIWidgetBase& owner);
    void Parse(CSGUIWidgetBase& owner, const std::string& input);

    // Whatever is no digit is passed over.
    static int ReadNumber(std::string_view text);
    // For red dots: more than a short holds becomes -32768.
    static int ConvertToInt(std::string_view text);

private:
    struct ChildTagComp {
        int index;
        std::string clickID;
        Ref<Transform> button;  // that has it
    };
    void Apply(CSGUIWidgetBase& owner, const std::string& key, std::string_view tag, const std::string& value);
    void BindClick(CSGUIWidgetBase& owner, const std::string& key, const std::string& clickId);

    std::unordered_map<std::string, ChildTagComp> m_Cache;
};

}  // namespace client
