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
    local handle, arguments = {work = coroutine.create(func)}, {n = select("#", ...), ...}
    RunSteps(function()
        local work = handle.work
        if not work then return 0 end
        local ok, wait, seconds = coroutine.resume(work, unpack(arguments, 1, arguments.n))
        arguments = {n = 0}
        handle.isDone = not handle.work or coroutine.status(work) == "dead"
        if handle.isDone then handle.work = nil end
        if not ok then error(debug.traceback(work, tostring(wait)), 0) end
        if handle.isDone then return 0 end
        return wait or NEXT_FRAME, seconds or 0
    end)
    return handle
end

-- Lets go of the coroutine at once, although the time for which it waits may be long.
function StopCoroutine(handle) handle.work, handle.isDone = nil, true end
function WaitForNextFrame() coroutine.yield(NEXT_FRAME) end
function WaitForSeconds(seconds) coroutine.yield(SECONDS, seconds) end
function WaitForEndOfFrame() coroutine.yield(END_OF_FRAME) end
function WaitForFixedUpdate() coroutine.yield(FIXED_STEP) end
function WaitUntil(condition) while not condition() do coroutine.yield(NEXT_FRAME) end end
)lua";

}  // namespace client
