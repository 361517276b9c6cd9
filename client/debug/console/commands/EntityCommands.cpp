// Commands about the local player and all other entities.
#include "client/debug/console/DebugTexts.h"
#include "client/debug/console/Receivers.h"
#include "client/entity/ai/AIStateManager.h"
#include "client/entity/ai/AIStateManagerGroup.h"
#include "client/entity/commands/Command.h"
#include "client/entity/control/FindCreature.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/creature/EntityRecord.h"
#include "client/entity/world/EntityManager.h"

namespace client {
namespace {

using Console = BriskDebugTCP;
using Args = DebugArguments;

// Returns a command that calls `show` with the local player, or logs a message if there is none.
CommandReceiver::Command OfPlayer(std::string word, std::function<void(Creature& player)> show) {
    return [word = std::move(word), show = std::move(show)](Console&, const Args&) {
        if (Creature* player = EntityManager::MainPlayer())
            show(*player);
        else
            LogInfo("{} no player", word);
    };
}

void LogAttributes(const EntityAttribute& record) {
    for (const auto& [id, value] : ValuesOf(record)) LogInfo("player.attr {} = {}", id, value);
}

void LogPlayerAttributes(Creature& player) {
    LogInfo("player.attr begin");
    if (player.EntityAttr()) LogAttributes(*player.EntityAttr());
    LogInfo("player.attr end");
}

void LogBuffs(Creature& player) {
    LogInfo("player.buff begin");
    for (const std::string& line : BuffLinesOf(player)) LogInfo("{}", line);
    LogInfo("player.buff end");
}

void LogMind(Creature& player) {
    const AIStateManagerGroup* mind = player.AIState();
    const AIStateManager* machine = mind ? mind->currentAIManager() : nullptr;
    const std::string state = machine ? machine->CurrentStateName() : "";
    LogInfo("player.ai FSM = {} state = {}", machine ? mind->currentAIManagerIndex() : -1,
            state.empty() ? "none" : state);
}

void LogCommand(Creature& player) {
    if (const Command* command = player.CurrentMainCommand())
        LogInfo("player.cmd {} {}", engine::NameOf(typeid(*command)),
                TypeOf<eCommandState>().EnumName(int(command->CommandState())));
    else
        LogInfo("player.cmd none");
}

void LogEverybody(Console&, const Args&) {
    const EntityManager* world = EntityManager::Instance();
    if (!world) return;
    for (const auto& [handle, creature] : world->entities()) {
        if (!creature || !creature->EntityAttr()) continue;
        const std::string& name = RecordOf(*creature).name();
        LogInfo("player.attr begin:{}", name);
        LogAttributes(*creature->EntityAttr());
        LogInfo("player.attr end:{}", name);
    }
}

// Shows the attributes of the entity with the given handle, or of the local player.
void OpenAttributes(Console&, const Args& args) {
    Creature* creature = args.Has(1) ? FindCreature(args.Number<int64_t>(1)) : EntityManager::MainPlayer();
    if (creature)
        creature->OpenAttrBufferView();
    else
        LogInfo("entity.attrView no entity");
}

}  // namespace

BriskDebugEntitySystemCommandReceiver::BriskDebugEntitySystemCommandReceiver()
    : CommandReceiver({
          {"player.attr", OfPlayer("player.attr", LogPlayerAttributes)},
          {"player.buff", OfPlayer("player.buff", LogBuffs)},
          {"player.buffView",
           [](Console& console, const Args&) { console.SetViewTab(Console::InfoType::PlayerBuffView); }},
          {"player.ai", OfPlayer("player.ai", LogMind)},
          {"player.cmd", OfPlayer("player.cmd", LogCommand)},
          {"player.abnormal",
           OfPlayer("player.abnormal",
                    [](Creature& player) { LogInfo("player.abnormal {}", player.CheckAbnormalCondition(~0u)); })},
          {"player.gizmos",
           [](Console&, const Args&) {
               Creature* player = EntityManager::MainPlayer();
               if (!player) return;
               if (player->enableRuntimeDebugUpdate)
                   player->enableRuntimeDebugUpdate = false;
               else
                   player->EnableRuntimeDebugUpdate();
           }},
          {"allentity.attr", LogEverybody},
          {"entity.attrView", OpenAttributes},
      }) {}

}  // namespace client
