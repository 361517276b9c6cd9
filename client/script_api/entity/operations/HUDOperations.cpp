// The sign over its head.
#include "client/gui/display/CSGUIImage.h"
#include "client/gui/effects/SpriteAnimationPlayer.h"
#include "client/gui/widgets/CSGUIProgressbar.h"
#include "client/script_api/entity/CreatureOperations.h"
#include "client/script_api/entity/operations/Operations.h"
#include "engine/ui/text/Text.h"

namespace client {
namespace {

struct HUDOperations : Creature {
    static void SetDebug(Creature&, const std::string& str) {}  // signs have no place for it

    BOOST_DESCRIBE_CLASS(HUDOperations, (),
                         (SetupHUDDisplay, SetHUDPrefabIndex, SetHUDName, SetTaskIcon, SetGuildName, SetHUDActive,
                          SetHUDPrefix, SetHUDPrefixTMP, SetTouXian, SetTitle, SetHUDAfterNamePrefix, SetHUDNameIconVal,
                          SetDebug, SetChat, SetChatDialogue, SetChatDialogueCoolTime, IsChatDialogue, SetHUDVisible,
                          SetNameVisible, ShowHPBar, HideHPBar, SetMonDelayTime),
                         (), ())
};

struct HUDComponentOperations : Creature {
    BOOST_DESCRIBE_CLASS(HUDComponentOperations, (),
                         (SetComponentText, SetComponentImageIcon, SetComponentSpriteAnimation,
                          StopComponentChildSpriteAnimation, SetComponentProgress, SetComponentProgressValue,
                          SetComponentProgressAnimate, SetComponentVisible, SetComponentColor, SetProgressBarStyle,
                          PlayEffectOnHUD, RemoveHUDEffect, SetComponentBtnListner, GetComponentText, GetComponentImage,
                          GetComponentProgressbar, GetComponenSpriteAnimationPlayer, GetHUDComponentsTransform,
                          GetHUDTransform),
                         (), ())
};

}  // namespace

void AddHUDOperations(script::ClassBinding& binding) {
    AddCreatureOperations<HUDOperations>(binding);
    AddCreatureOperations<HUDComponentOperations>(binding);
}

}  // namespace client
