#pragma once

#include "engine/animation/Animator.h"

namespace client {

// Animator parameters that certain body parts require, by body part.
class EntityCombineBodyConfig {
public:
    std::map<int, std::map<std::string, int>> animatorParameter;

    using Parameters = std::unordered_map<int, int>;  // values of parameters, by hash of the parameter's name
    // Returns the animator parameters that a body part requires, or null if it requires none.
    const Parameters* GetAnimatorParameter(int bodyPart);
    void Apply(int bodyPart, Animator& animator);
    void Reset(int bodyPart, Animator& animator);  // sets the part's parameters to 0

    BOOST_DESCRIBE_CLASS(EntityCombineBodyConfig, (), (animatorParameter), (), ())

private:
    std::unordered_map<int, std::optional<Parameters>> animatorParameterHash;
};

}  // namespace client
