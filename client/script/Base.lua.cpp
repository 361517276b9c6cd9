#include "client/script/BaseScript.h"

namespace client {

const char* const baseScript = R"lua(
print = function(...)
    local texts = {}
    for i = 1, select("#", ...) do texts[i] = tostring((select(i, ...))) end
    LogText(table.concat(texts, "\t"))
end

-- Coroutines that span several frames:
--     local work = StartCoroutine(function()
--         WaitForSeconds(1.5)
--         WaitUntil(function() return request.isDone end)
--     end)
--     StopCoroutine(work)
local NEXT_FRAME, SECONDS, END_OF_FRAME, FIXED_STEP = 1, 2, 3, 4

function StartCoroutine(func, ...)
    local work = coroutine.create(func)
    local handle, arguments = {}, {n = select("#", ...), ...}
    RunSteps(function()
        if handle.stopped then return 0 end
        local ok, wait, seconds = coroutine.resume(work, unpack(arguments, 1, arguments.n))
        arguments = {n = 0}
        handle.isDone = handle.stopped or coroutine.status(work) == "dead"
        if not ok then error(debug.traceback(work, tostring(wait)), 0) end
        if handle.isDone then return 0 end
        return wait or NEXT_FRAME, seconds or 0
    end)
    return handle
end

function StopCoroutine(handle) handle.stopped, handle.isDone = true, true end
function WaitForNextFrame() coroutine.yield(NEXT_FRAME) end
function WaitForSeconds(seconds) coroutine.yield(SECONDS, seconds) end
function WaitForEndOfFrame() coroutine.yield(END_OF_FRAME) end
function WaitForFixedUpdate() coroutine.yield(FIXED_STEP) end
function WaitUntil(condition) while not condition() do coroutine.yield(NEXT_FRAME) end end
)lua";

}  // namespace client
