// What the first screens carry.
#pragma once

#include "client/Common.h"
#include "client/frame/device/DeviceComponent.h"
#include "client/gui/images/CSGUIRawImageLoader.h"
#include "engine/ui/UIImage.h"

namespace client {

// The same as its elder, by the name that templates know.
class HideSplash : public HideCustomSplash {
public:
    BOOST_DESCRIBE_CLASS(HideSplash, (HideCustomSplash), (), (), ())
};

// Scripts may show another picture behind the login than its template names.
class LoginBGImage : public Component {
public:
    Ref<CSGUIUISkinLoader> skinLoader;
    void OnEnable() override;
    BOOST_DESCRIBE_CLASS(LoginBGImage, (Component), (skinLoader), (), ())
};

// Questions that developers ask of an interface's root.
class GUIRoot : public Component {
public:
    std::vector<Ref<UIImage>> m_ImageWithEmptySprites;
    // Images whose sprite has no pixels.
    void FindEmptySprite();
    void GetLange(const std::string& key);
    BOOST_DESCRIBE_CLASS(GUIRoot, (Component), (m_ImageWithEmptySprites, FindEmptySprite, GetLange), (), ())
};

// Marks what content checks are to pass over.
MARKER(IgnoreRaycastTargetCheck)

}  // namespace client
