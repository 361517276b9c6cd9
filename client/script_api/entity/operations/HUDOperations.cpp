// Operations for a creature's overhead display.
#include "client/entity/looks/HUDModule.h"
#include "client/gui/display/CSGUIImage.h"
#include "client/gui/widgets/CSGUIProgressbar.h"
#include "client/script_api/entity/CreatureOperations.h"
#include "client/script_api/entity/operations/Operations.h"
#include "client/ui/sprites/SpriteAnimationPlayer.h"
#include "engine/ui/text/Text.h"

namespace client {
namespace {

struct SignOperations : HUDModule {
    BOOST_DESCRIBE_CLASS(SignOperations, (),
                         (SetTaskIcon, SetGuildName, SetHUDActive, SetHUDPrefix, SetHUDPrefixTMP, SetTouXian, SetTitle,
                          SetHUDAfterNamePrefix, SetHUDNameIconVal, SetChat, SetChatDialogue, SetChatDialogueCoolTime,
                          IsChatDialogue, IsChatDialogueCool, SetHUDVisible, SetNameVisible, ShowHPBar, HideHPBar,
                          SetMonDelayTime, SetComponentText, SetComponentImageIcon, SetComponentSpriteAnimation,
                          StopComponentChildSpriteAnimation, SetComponentProgress, SetComponentProgressValue,
                          SetComponentProgressAnimate, SetComponentVisible, SetComponentColor, SetProgressBarStyle,
                          PlayEffectOnHUD, RemoveHUDEffect, SetComponentBtnListner, GetComponentText, GetComponentImage,
                          GetComponentProgressbar, GetComponenSpriteAnimationPlayer, GetHUDComponentsTransform,
                          GetHUDTransform),
                         (), ())
};

// Script operations on the overhead display that Creature implements itself, not its HUDModule.
struct OverheadOperations : Creature {
    static void SetDebug(Creature&, const std::string& str) {}  // overhead displays have no place for this text
    static void SetHUDPrefabIndex(Creature& creature, int index) { creature.m_HUDPrefabIndex = index; }

    BOOST_DESCRIBE_CLASS(OverheadOperations, (), (SetupHUDDisplay, SetHUDName, SetHUDPrefabIndex, SetDebug), (), ())
};

}  // namespace

void AddHUDOperations(script::ClassBinding& binding) {
    AddCreatureOperations<SignOperations, HUDModule>(binding);
    AddCreatureOperations<OverheadOperations>(binding);
}

}  // namespace client
