#include "client/entity/ai/AIStateLua.h"

#include "engine/core/Attempt.h"

namespace client {
namespace {

std::string NameOrNone(const AIState* state) {
    return state ? state->GetName() : "";
}

// Calls a callback of the script and returns its result, or true if it is missing or fails. The callback is copied,
// since the call may replace the original.
template <class Answer, class... Takes>
bool Ask(std::function<Answer(Takes...)> callback, const std::string& state, std::type_identity_t<Takes>... arguments) {
    bool answer = true;
    if (callback)
        Attempt("AI state " + state, [&] {
            if constexpr (std::is_void_v<Answer>)
                callback(arguments...);
            else
                answer = callback(arguments...);
        });
    return answer;
}

}  // namespace

bool AIStateLua::PreCondition(AIState* oldstate, const AIArgs& args) {
    return Ask(PreconditionCallback, m_Name, NameOrNone(oldstate), args);
}
void AIStateLua::Enter(AIState* oldstate, const AIArgs& args) {
    ResetTick();
    Ask(EnterCallback, m_Name, NameOrNone(oldstate), args);
}
void AIStateLua::Leave(AIState* newstate) {
    Ask(LeaveCallback, m_Name, NameOrNone(newstate));
}
void AIStateLua::SelfUpdate() {
    Ask(SelfUpdateCallback, m_Name);
}
bool AIStateLua::OnAIMessage(AIMessage& message) {
    return Ask(OnAIMessageCallback, m_Name, message.type);
}

}  // namespace client
