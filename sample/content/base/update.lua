-- The update at start-up: compares the local files with the content server's, and downloads what is missing.
local cjson = require "cjson.safe"
local texts = require "base.texts"
local update = {}

local ResourceHelper = Lua.ResourceHelper
local Finish

-- Shows the progress on the first half of the loading bar. The second half is for loading the game afterwards.
local function Show(share, text)
    local bar, line = SceneObject.Find("LoadingScreen/Bar"), SceneObject.Find("LoadingScreen/Message")
    if line then line:SetText(text) end
    if bar then
        Lua.ReflectionInterface.InvokeMethod("Slider", "SetValue", 4 + 16, bar:GetComponent("Slider"), {"float", share / 2})
    end
end

-- Returns a short message for the player. The log has the details.
local function Explain(reason)
    if reason:find("No space left", 1, true) then return texts.disk_full end
    if reason:find("ConnectionError", 1, true) then return texts.no_update_server end
    return texts.update_broke_off
end

-- Returns whether all files of the game are present and undamaged.
function update.IsAllHere() return ResourceHelper.GetTotalNeedUpdateFileSize(0, false) == 0 end

local function IsDescription(news)
    return type(news) == "table" and type(news.CDNURL) == "string" and type(news.assetbundleServerInfo) == "string"
end

-- Asks the content server which files are the latest and where to download them. Then calls `answer(error)`, or
-- `answer(nil, reply)` with the server's decoded reply.
local function Ask(answer)
    local server = ConfigData.AppDataModel.AppConfig_GetString("sample.content")
    ResourceHelper.DownloadCDNData(server, nil, function(error, reply)
        if error then return answer(error) end
        local news = cjson.decode((reply:gsub("^\239\187\191", "")))  -- some editors write a byte order mark
        if not IsDescription(news) then  -- the reply comes from elsewhere, such as a hotel's login page
            return answer("this is no description of content: " .. reply:sub(1, 80))
        end
        ResourceHelper.SetCDNBaseURL(news.CDNURL)
        answer(nil, news)
    end)
end

-- The size of all missing files when the update began, and the share of it that has arrived.
local missing, arrived = 1, 0

-- Shows how many bytes have arrived. A retry counts only the files that are still missing, so their size is compared
-- with the size at the beginning. The parts of files that have arrived already count only once their download
-- continues; until then, the bar stays where it was.
local function ShowDownload()
    StartCoroutine(function()
        while true do
            local isRunning, _, _, done, all = ResourceHelper.GetCurrentGroupDownloadProgress()
            if not isRunning then return end
            missing = math.max(missing, all)
            arrived = math.max(arrived, 1 - (all - done) / missing)
            Show(arrived, string.format("%s %d%%", texts.updating, arrived * 100))
            WaitForSeconds(0.3)
        end
    end)
end

local function Download(group, finish, fail)
    local size, count = ResourceHelper.SetDownloadGroup(group, true, 5, function() end,
        function(error)
            if error then fail(error) else finish() end
        end)
    if size == 0 then return finish() end
    print(string.format("%d files to update, %.1f KB", count, size / 1024))
    ResourceHelper.StartDownloadGroup(4)
    ShowDownload()
end

-- Downloads damaged files again as soon as the server can be reached.
local function AskLater()
    StartCoroutine(function()
        WaitForSeconds(60)
        Ask(function(error)
            if error then return AskLater() end
            Download(0, function() end, AskLater)
        end)
    end)
end

-- The files that must be up to date before a login. Otherwise it fails, or scripts and windows of different versions
-- are mixed.
local first = {"Windows", "base.ab", "binary.ab", "config.ab", "data.ab", "ui/windows.ab", "ui/interface.ab", "entity/world.ab"}

-- Connections may break, so a failed update is tried again: for a few seconds after the start, and longer after a failure
-- if at least 50 KB had arrived before it.
local counted  -- the share that had arrived when the last of these periods began
local periods = 0  -- number of these periods that aren't over
local function RetryFor(seconds)
    counted, periods = arrived, periods + 1
    StartCoroutine(function()
        WaitForSeconds(seconds)
        periods = periods - 1
    end)
end

-- Called when the update has failed. During such a period, or if no release on the device is enough to log in, shows
-- the reason and tries again. Otherwise starts the newest release on the device, even if it is incomplete.
local function GoOnWithout(reason, done)
    reason = tostring(reason)
    print("the update failed: " .. reason:sub(1, 500))  -- may contain a long reply from an unknown server
    if (arrived - counted) * missing > 50 * 1024 then RetryFor(15) end
    if periods == 0 and ResourceHelper.UpdateManager_KeepRelease(first) then
        AskLater()
        return Finish(done)
    end
    Show(arrived, Explain(reason) .. texts.retrying)
    StartCoroutine(function()
        WaitForSeconds(3)
        update.Run(done)
    end)
end

function Finish(done)
    Show(1, texts.ready)
    ResourceHelper.ReLoadBinaryBundle()
    ResourceHelper.ReLoadConfigBundle()
    -- Unloads these modules, so that the next `require` loads their updated versions.
    for name in pairs(package.loaded) do
        if name:find("^base%.") then package.loaded[name] = nil end
    end
    done()
end

function update.Run(done)
    -- There are many small files, so 16 are downloaded at once, with hardly a pause between them. Even more would share
    -- a bad connection until each was so slow that it counts as stalled.
    ResourceHelper.SetDownloadParam(0.02, 16)
    Show(arrived, texts.checking)
    if not counted then RetryFor(5) end  -- not longer, since the server may be away
    Ask(function(error, news)
        if error then return GoOnWithout(error, done) end
        ResourceHelper.DownloadFileListManifest(news.assetbundleServerInfo, tostring(news.assetbundleServerInfoCRC or ""), function(failure, version)
            if version < 0 then
                return GoOnWithout(failure or "the file list doesn't have the checksum in its description", done)
            end
            Download(0, function() Finish(done) end, function(trouble) GoOnWithout(trouble, done) end)
        end)
    end)
end

return update
