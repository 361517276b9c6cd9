// Names that scripts make while they run. Nobody can say that these aren't there:
//
//     loadstring("function Open() end")()                          "Open"
//     for name in ("Open Close"):gmatch("%a+") do                  both
//     _G["OnSkill" .. i] = Cast    _G[("OnSkill%d"):format(i)]     whatever begins with "OnSkill"
#pragma once

#include "tools/packing/check/ScriptText.h"

namespace packing {

class MadeNames {
public:
    void Note(const std::vector<ScriptWord>& words);
    bool MayHave(std::string_view name) const;

private:
    void NoteText(std::string_view text, bool isBegun, bool isEnded);

    std::set<std::string_view> names_, beginnings_, ends_;
};

}  // namespace packing
