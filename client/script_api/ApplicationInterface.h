// Small application services for scripts, and the functions to call when memory runs low.
#pragma once

#include "client/Common.h"

namespace client {

class ApplicationInterface {
public:
    // Connects the remote debug console to a server, or disconnects it if `ip` is empty. Null if there is no console.
    static inline std::function<void(const std::string& ip, const std::string& port)> debugServer;

    static void SetEventHandleTable(const std::string& name);
    static void ConnectDebugServer(const std::string& ip, const std::string& port);
    static void SetLogEnabled(bool enable);
    static std::string EscapeURL(const std::string& url);
    static std::string UnEscapeURL(const std::string& url);

    BOOST_DESCRIBE_CLASS(ApplicationInterface, (),
                         (SetEventHandleTable, ConnectDebugServer, SetLogEnabled, EscapeURL, UnEscapeURL), (), ())
};

class MemoryInterface {
public:
    static void OnLowMemory();
    static void ClearObjectPools();
    static void UnloadUnusedAssets();
    // Only collects the scripts' garbage: C++ memory is freed without a collector.
    static void GC_Collect();
    static void GC_Collect(int generation, int mode, bool blocking, bool compacting) { GC_Collect(); }

    BOOST_DESCRIBE_CLASS(MemoryInterface, (),
                         (OnLowMemory, ClearObjectPools, (void())GC_Collect, (void(int, int, bool, bool))GC_Collect),
                         (), ())
};

}  // namespace client
