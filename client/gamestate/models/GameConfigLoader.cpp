// The tables that are loaded ahead of time, one per frame. All others are loaded on first use.
#include "client/gamestate/models/GameConfigLoader.h"
#include "client/action/ActionSystemConfig.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/entity/models/CommonConfigModel.h"
#include "client/entity/models/MonsterModel.h"
#include "client/entity/models/PetModel.h"
#include "client/entity/models/SkillModel.h"
#include "client/scene/SceneModel.h"
#include "engine/core/Attempt.h"
#include "engine/core/Sequence.h"

namespace client {
namespace {

constexpr void (*steps[])() = {
    [] { MonsterModel::InitConfig(); },
    [] { PetModel::InitConfig(); },
    [] { CommonConfigModel::GetConfig(); },
    [] { CommonConfigModel::GetShader(""); },
    [] { CommonConfigModel::GetPath(0); },
    [] { CommonConfigModel::GetEntityscriptoptions(0); },
    [] { CommonConfigModel::GetEntity_attr_desc(0); },
    [] { SkillModel::GetSkill(0); },
    [] { SkillModel::GetSkillAction(0); },
    [] { SkillModel::GetSkillLookup(0); },
    [] { ActionSystemConfig::Instance().InitConfig(); },
    [] { EffectSystemLocator::effectManager->GetEffectInfo(0); },
    [] { SceneModel::InitConfig(); },
};

Sequence ScheduleLoadConfig() {
    for (auto step : steps) {
        Attempt("reading ahead", step);
        co_await NextFrame();
    }
}

}  // namespace

void GameConfigLoader::PreloadGameConfig() {
    RunSequence(ScheduleLoadConfig());
}

}  // namespace client
