-- What this device remembers from one evening to the next.
--
--     memory.name = "Mara"
--     memory.Save()
local json = require "cjson.safe"
local path = FileSystem.GamePath.writablePath .. "/valley.json"

local function Read()
    local file = io.open(path, "rb")
    if not file then return {} end
    local text = file:read("*a")
    file:close()
    return json.decode(text) or {}
end

local memory = Read()

-- A kill at any moment leaves the old file or the new one.
function memory.Save()
    local file = io.open(path .. ".new", "wb")
    if not file then return end
    file:write(json.encode {name = memory.name, hero = memory.hero, quality = memory.quality, isSilent = memory.isSilent, knowsBag = memory.knowsBag})
    file:close()
    os.rename(path .. ".new", path)
end

return memory
