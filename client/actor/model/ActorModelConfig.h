// The tables that models are assembled from: bodies, what each part of a body may wear, and common extras.
//
//     ActorModelConfig::LoadConfig(config);                       // which files there are; once, at start-up
//     const IAttachment* body = ActorModelConfig::FindBody(1001); // body 1 for an unknown one
//     const IAttachment* wing = ActorModelConfig::GetAttachmentConfig("HP_WING", 3);
#pragma once

#include "client/actor/model/eBodyParts.h"
#include "client/tables/ModelTables.h"

namespace client {

// One table file, and the part that it serves; several parts may share one.
struct EntityBodyPartLoadConfigFile {
    std::string bodyFile;
    int bodyPart = 0;
    BOOST_DESCRIBE_CLASS(EntityBodyPartLoadConfigFile, (), (bodyFile, bodyPart), (), ())
};
struct EntityBodyPartLoadConfigRedirect {
    int bodyPart0 = 0, bodyPart1 = 0;  // the second uses the first one's
    BOOST_DESCRIBE_CLASS(EntityBodyPartLoadConfigRedirect, (), (bodyPart0, bodyPart1), (), ())
};
struct EntityBodyPartLoadConfig {
    std::string bodyConfig;
    std::vector<EntityBodyPartLoadConfigFile> loadConfig;
    std::vector<EntityBodyPartLoadConfigRedirect> redirect;
    BOOST_DESCRIBE_CLASS(EntityBodyPartLoadConfig, (), (bodyConfig, loadConfig, redirect), (), ())
};

class ActorModelConfig {
public:
    using Bodies = RawDataIntDictionary<charModelInfo>;
    using Attachments = RawDataIntDictionary<attachmentInfo>;

    // What is wrong in it is told and left out. Rows that were handed out stay.
    static void LoadConfig(const EntityBodyPartLoadConfig& config);
    static void Reset();

    // None, and no word, when there is no such row.
    static const charModelInfo* GetBodyConfig(int modelID);
    static const attachmentInfo* GetCommonConfig(int modelID);
    // A part without any table is an error.
    static const attachmentInfo* GetAttachmentConfig(const std::string& part, int modelID);
    // Body 1 in place of one that isn't there.
    static const charModelInfo* FindBody(int id);

    // "HP_WING". Throws OutOfRange for what is no part.
    static const std::string& GetPartName(eBodyParts part);
    static eBodyParts GetPartEnum(std::string_view name);  // UNKNOWN for any other text
    static std::string GetCommonPartName(int index) { return fmt::format("COMMON_{}", index); }
    // Whether a part counts as part of the figure itself.
    static bool IsTagRenderBody(const std::string& part);

private:
    static void LoadPartTable(const EntityBodyPartLoadConfigFile& file);
    static void RedirectConfig(const EntityBodyPartLoadConfigRedirect& redirect);

    static inline Bodies* s_bodyConfig = nullptr;
    static inline Attachments* s_commonAttachmentInfo = nullptr;
    static inline std::map<std::string, Attachments*> s_attachmentConfig;
};

}  // namespace client
