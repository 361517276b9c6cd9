#include "client/gui/kit/CSGUIWidgetSetupCommandModule.h"

#include "client/gui/kit/CSGUIWidgetBase.h"
#include "engine/core/Log.h"
#include "engine/text/Unicode.h"

namespace client {

using Module = CSGUIWidgetSetupCommandModule;

void Module::Initialize(const CSGUIWidgetBase& owner) {
    auto note = [&](const auto& parts) {
        for (size_t i = 0; i < parts.size(); ++i) {
            if (!parts[i]) continue;
            const std::string& name = parts[i]->name();
            m_Cache[name.starts_with('#') ? name.substr(1) : name] = {int(i), ""};
        }
    };
    note(owner.ChildTransformArray);
    note(owner.childRedDotArray);  // a red dot replaces a child of the same name
}

// Applies all changes of the text. Stops early if one of them runs a script that destroys the widget.
void Module::Parse(CSGUIWidgetBase& owner, const std::string& input) {
    if (input.size() > longestInput && Utf16Length(input) > longestInput)
        return LogError("input string is too long over 4096");
    const Ref<CSGUIWidgetBase> widget = &owner;
    for (size_t start = 0, end; widget && (end = input.find(';', start)) != std::string::npos; start = end + 1) {
        const std::string entry = input.substr(start, end - start);
        const size_t equals = entry.find('='), dot = entry.substr(0, equals).rfind('.');
        if (equals == std::string::npos || dot == std::string::npos) continue;
        const std::string tag = entry.substr(dot + 1, equals - dot - 1);
        Apply(*widget, entry.substr(0, dot), tag, entry.substr(equals + 1));
    }
}

void Module::Apply(CSGUIWidgetBase& owner, const std::string& key, std::string_view tag, const std::string& value) {
    const auto found = m_Cache.find(key);
    if (found == m_Cache.end()) return;
    const int index = found->second.index;
    if (tag == "text") return owner.SetChildText(index, value);
    if (tag == "icon") return owner.SetChildCSImageIcon(index, value, false);
    if (tag == "active") return owner.SetChildActive(index, !value.starts_with('0'));
    if (tag == "reddot") return owner.SetChildRedDotNum(index, ConvertToInt(value));
    if (tag == "buttonClick") return BindClick(owner, key, value);
    if (tag != "sprite") return;
    const size_t comma = value.rfind(',');
    if (comma == std::string::npos || comma == 0) return owner.SetChildSpriteMaterialByName(index, value, false);
    owner.SetChildSpriteMaterial(index, ReadNumber(value.substr(0, comma)), ReadNumber(value.substr(comma + 1)), false);
}

void Module::BindClick(CSGUIWidgetBase& owner, const std::string& key, const std::string& clickId) {
    ChildTagComp& child = m_Cache.at(key);
    Transform* button = owner.GetChildTransform(child.index);
    if (clickId == child.clickID && (!child.button.everSet() || child.button.get() == button)) return;
    auto click = [widget = Ref<CSGUIWidgetBase>(&owner), this, key, clickId] {
        const auto listener = widget ? buttonClick : nullptr;  // a copy, since the listener may replace itself
        if (listener) listener(key, clickId);
    };
    owner.SetChildButtonClick(child.index, click, true);
    child.clickID = clickId;
    child.button = button;
}

int Module::ReadNumber(std::string_view text) {
    uint32_t value = 0;
    for (const char each : text)
        if (each >= '0' && each <= '9') value = value * 10 + uint32_t(each - '0');
    return int(text.starts_with('-') ? 0 - value : value);
}

int Module::ConvertToInt(std::string_view text) {
    const int value = ReadNumber(text);
    return value >= 32768 ? -32768 : value;
}

}  // namespace client
