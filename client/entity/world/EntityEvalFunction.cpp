#include "client/entity/world/EntityEvalFunction.h"

namespace client {

EntityAttrConditionEval::EntityAttrConditionEval(int entityType, const std::optional<std::string>& name)
    : entityType_(entityType) {
    if (name) m_Condition = EntityEvalFunction::Instance().GetEvalFunction<bool>(*name);
}

}  // namespace client
