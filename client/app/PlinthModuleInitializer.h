// Initialises the framework's modules one after another. The script host comes last and then takes over.
#pragma once

#include "client/frame/log/LocalLog.h"
#include "engine/core/Sequence.h"

namespace client {

// Instances must be owned by a shared_ptr, as UpdateScript::DOStart does with make_shared, because
// shared_from_this throws std::bad_weak_ptr on any other instance.
class PlinthModuleInitializer : public std::enable_shared_from_this<PlinthModuleInitializer> {
public:
    virtual ~PlinthModuleInitializer() = default;

    bool enableLog() const { return m_LocalLog.enabled; }
    void SetEnableLog(bool enabled) { m_LocalLog.enabled = enabled; }
    // The fixed "{}" format keeps braces inside msg from being read as placeholders.
    void Log(const std::string& msg) { m_LocalLog.LogInfo("{}", msg); }

    // Takes the pointer by value, so that the returned sequence can share ownership with its
    // caller.
    static Sequence InitializeModules(std::shared_ptr<PlinthModuleInitializer> self);

protected:
    virtual Sequence InitializeUpdateManager() = 0;
    virtual void LoadStartupBundles() = 0;

private:
    static void InitializeBaseManagers();
    bool ReadDataSources();

    LocalLog m_LocalLog{"PlinthModuleInitializer", LocalLog::PrefixMode::SQBracketSpace};
};

class PlinthModuleInitializer_MobileAndPC : public PlinthModuleInitializer {
protected:
    Sequence InitializeUpdateManager() override;
    void LoadStartupBundles() override;
};

}  // namespace client
