// Operations such as `UIHelper.FindButton(root, "Buy/Ok")`. For each kind of control, one operation looks it up by a
// path below the object, another on the object itself. They return null if there is none.
#pragma once

#include "engine/lua/ScriptClass.h"

namespace client {

void AddFinders(engine::script::ClassBinding& helper);

}  // namespace client
