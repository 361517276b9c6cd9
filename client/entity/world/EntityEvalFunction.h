// The rules about creatures that others name: which to hide, which sign hangs over a head. The host defines a standard
// set at start-up, scripts replace them.
//
//     auto hide = EntityEvalFunction::Instance().GetEvalFunction<bool>("eval_hide_pet");
//     if (hide(creature)) ...
#pragma once

#include "client/common/EvalFunction.h"
#include "client/entity/creature/ICreature.h"

namespace client {

class EntityEvalFunction : public EvalFunctionGeneric<ICreature&>, public Singleton<EntityEvalFunction> {};

}  // namespace client
