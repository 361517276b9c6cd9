// Options that scripts define, in addition to those of the C++ client.
//
//     ConfigData.AppDataModel.RegOption("option.Bag.columns", {
//         cacheValue = 5, setOptionCallback = function(columns) bag:Arrange(columns) end})
//
// The members are those of `AppOption`. The option's type is the one given as `type` (see `OptionType`), otherwise that
// of `cacheValue`, where a number with a fraction is a float. If neither is given, the option accepts all types.
#pragma once

#include "engine/lua/ScriptHandle.h"

namespace client {

void RegOptionOfScripts(const std::string& key, const engine::ScriptTable& option);

}  // namespace client
