// `UIHelper.FindButton(root, "Buy/Ok")` and its kin: for each kind of control one that looks at a path below, and one
// for the object itself. None where there is none.
#pragma once

#include "engine/lua/ScriptClass.h"

namespace client {

void AddFinders(engine::script::ClassBinding& helper);

}  // namespace client
