// Translates the texts of templates, and replaces words that some app stores or countries don't allow.
#pragma once

#include "client/Common.h"
#include "engine/core/Asset.h"
#include "engine/ui/text/Text.h"

namespace client {

// Settings for the texts of templates. Part of the game's configuration.
class TextMeshSettings : public Asset {
public:
    bool isLocalisationOn = false;

    static TextMeshSettings& instance();
    static inline Strong<TextMeshSettings> installed;

    BOOST_DESCRIBE_CLASS(TextMeshSettings, (Asset), (isLocalisationOn), (), ())
};

class UILocaleRuntime {
public:
    // Translates all texts below an object. Their original words are keys of the scripts' language table; texts without
    // a translation stay. The second function only translates the listed texts; if the list is empty, it first adds all
    // texts below the object.
    static void Localize(SceneObject& object);
    static void Localize(SceneObject& object, std::vector<Ref<Text>>& texts);

private:
    static void PreprocessTextList(const std::vector<Ref<Text>>& texts);
};

class UILocale : public Component {
public:
    std::vector<Ref<Text>> textList;  // the texts to translate; if empty, all texts below this object
    void Awake() override { UILocaleRuntime::Localize(sceneObject(), textList); }
    BOOST_DESCRIBE_CLASS(UILocale, (Component), (textList), (), ())
};

class TextReplace {
public:
    // Starts the replacement of words as soon as the scripts have been updated, since they contain the table of words.
    static void Install();
    // Replaces the words listed in the table. If it replaces anything, the result is in lower case.
    static std::string StringReplaceForVuvIvo(const std::string& str);

private:
    static inline bool m_updateFinishFlag = false;
};

}  // namespace client
