// Switches that scripts keep themselves, beside those of the program:
//
//     ConfigData.AppDataModel.RegOption("option.Bag.columns", {
//         cacheValue = 5, setOptionCallback = function(columns) bag:Arrange(columns) end})
//
// The members are those of AppOption. The kind of `cacheValue` is that of the switch: a number with a fraction makes it
// a float, or `type` does (see OptionType). Without both it takes any kind.
#pragma once

#include "engine/lua/ScriptHandle.h"

namespace client {

void RegOptionOfScripts(const std::string& key, const engine::ScriptTable& option);

}  // namespace client
