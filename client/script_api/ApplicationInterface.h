// Small services of the program for scripts, and what to do when memory runs low.
#pragma once

#include "client/Common.h"

namespace client {

class ApplicationInterface {
public:
    // Takes the remote debug console's place: connects to an address, or disconnects without one.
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
    // The host frees by itself; the scripts' garbage goes.
    static void GC_Collect();
    static void GC_Collect(int generation, int mode, bool blocking, bool compacting) { GC_Collect(); }

    BOOST_DESCRIBE_CLASS(MemoryInterface, (),
                         (OnLowMemory, ClearObjectPools, (void())GC_Collect, (void(int, int, bool, bool))GC_Collect),
                         (), ())
};

}  // namespace client
