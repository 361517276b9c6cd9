// Small components for the splash screen, the login screen and the root of the user interface.
#pragma once

#include "client/Common.h"
#include "client/frame/device/DeviceComponent.h"
#include "client/gui/images/CSGUIRawImageLoader.h"
#include "engine/ui/UIImage.h"

namespace client {

// HideCustomSplash under the name that templates use.
class HideSplash : public HideCustomSplash {
public:
    BOOST_DESCRIBE_CLASS(HideSplash, (HideCustomSplash), (), (), ())
};

// Replaces the template's picture behind the login if scripts have set another one.
class LoginBGImage : public Component {
public:
    Ref<CSGUIUISkinLoader> skinLoader;
    void OnEnable() override;
    BOOST_DESCRIBE_CLASS(LoginBGImage, (Component), (skinLoader), (), ())
};

// Helpers for developers, on the root of the interface.
class GUIRoot : public Component {
public:
    std::vector<Ref<UIImage>> m_ImageWithEmptySprites;
    // Collects the images whose sprite has no pixels.
    void FindEmptySprite();
    void GetLange(const std::string& key);
    BOOST_DESCRIBE_CLASS(GUIRoot, (Component), (m_ImageWithEmptySprites, FindEmptySprite, GetLange), (), ())
};

// Marks objects that content checks skip.
MARKER(IgnoreRaycastTargetCheck)

}  // namespace client
