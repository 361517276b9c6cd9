// The tables from which models are assembled: bodies, the models for each part, and common extras.
//
//     ActorModelConfig::LoadConfig(config);                       // registers the table files; called once at start-up
//     const IAttachment* body = ActorModelConfig::FindBody(1001); // falls back to body 1
//     const IAttachment* wing = ActorModelConfig::GetAttachmentConfig("HP_WING", 3);
#pragma once

#include "client/actor/model/eBodyParts.h"
#include "client/tables/ModelTables.h"

namespace client {

// A table file and the part it is for. Several parts may share one file.
struct EntityBodyPartLoadConfigFile {
    std::string bodyFile;
    int bodyPart = 0;
    BOOST_DESCRIBE_CLASS(EntityBodyPartLoadConfigFile, (), (bodyFile, bodyPart), (), ())
};
struct EntityBodyPartLoadConfigRedirect {
    int bodyPart0 = 0, bodyPart1 = 0;  // part `bodyPart1` uses the table of `bodyPart0`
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

    // Registers the table files. Invalid entries are logged and skipped. Pointers to existing rows stay valid.
    static void LoadConfig(const EntityBodyPartLoadConfig& config);
    static void Reset();

    // Return the row of a model. Return null, without logging, if the table has no such row.
    static const charModelInfo* GetBodyConfig(int modelID);
    static const attachmentInfo* GetCommonConfig(int modelID);
    // Returns the row of a part's model, or null if there is none. Also logs an error if the part has no table.
    static const attachmentInfo* GetAttachmentConfig(const std::string& part, int modelID);
    // Returns the row of a body. If there is no such body, returns that of body 1.
    static const charModelInfo* FindBody(int id);

    // Returns a name such as "HP_WING". Throws OutOfRange if there is no such part.
    static const std::string& GetPartName(eBodyParts part);
    static eBodyParts GetPartEnum(std::string_view name);  // returns the part with this name, or UNKNOWN
    static std::string GetCommonPartName(int index) { return fmt::format("COMMON_{}", index); }
    // True if the part is drawn as part of the body itself.
    static bool IsTagRenderBody(const std::string& part);

private:
    static void LoadPartTable(const EntityBodyPartLoadConfigFile& file);
    static void RedirectConfig(const EntityBodyPartLoadConfigRedirect& redirect);

    static inline Bodies* s_bodyConfig = nullptr;
    static inline Attachments* s_commonAttachmentInfo = nullptr;
    static inline std::map<std::string, Attachments*> s_attachmentConfig;
};

}  // namespace client
