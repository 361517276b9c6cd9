// Texts of templates in the player's language, and words that a shop or a country doesn't want to see.
#pragma once

#include "client/Common.h"
#include "engine/core/Asset.h"
#include "engine/ui/text/Text.h"

namespace client {

// How the texts of templates are treated. Part of the game's configuration.
class TextMeshSettings : public Asset {
public:
    bool isLocalisationOn = false;

    static TextMeshSettings& instance();
    static inline Strong<TextMeshSettings> installed;

    BOOST_DESCRIBE_CLASS(TextMeshSettings, (Asset), (isLocalisationOn), (), ())
};

class UILocaleRuntime {
public:
    // All texts of an object, whose words are keys of the scripts' language; what has no translation stays. With a
    // list: those in it, which is filled the first time.
    static void Localize(SceneObject& object);
    static void Localize(SceneObject& object, std::vector<Ref<Text>>& texts);

private:
    static void PreprocessTextList(const std::vector<Ref<Text>>& texts);
};

class UILocale : public Component {
public:
    std::vector<Ref<Text>> textList;  // all below it, if there are none
    void Awake() override { UILocaleRuntime::Localize(sceneObject(), textList); }
    BOOST_DESCRIBE_CLASS(UILocale, (Component), (textList), (), ())
};

class TextReplace {
public:
    // From now on it waits for the scripts' table to be complete.
    static void Install();
    // In small letters where a word of the table stood in it, else as it is.
    static std::string StringReplaceForVuvIvo(const std::string& str);

private:
    static inline bool m_updateFinishFlag = false;
};

}  // namespace client
