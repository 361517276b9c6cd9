-- Cut-scenes. Each is shown once, and the hero stands still meanwhile.
--
--     story.Tell("GolemWakes")          -- starts it; returns false if it was shown before or the map doesn't have it
local texts, windows = require "base.texts", require "lua.windows"
local story = {}
local told = {}
local now  -- the current cut-scene's tag
local holdsHero = false

-- The cut-scenes' clips call these functions by the names of the table and the function; see
-- sample/content/map/meadow.ab/GolemWakes.data.json.
Story = {}
function Story.Say(line) TimelineManager.SetChildText(now, 0, texts.story[now][line]) end
function Story.End()
    holdsHero = false
    windows.EndStory(story)
end
-- Lets the hero move if no clip has done so and no other cut-scene has begun.
local function Free(tag)
    if now == tag and holdsHero then Story.End() end
end
function Story.Skip()
    local skipped = now
    TimelineManager.Stop(skipped)
    Free(skipped)
end

function story:OnClose() Story.Skip() end

TimelineManager.SetInvokeLuaMethodAction(function(isSelf, owner, name, ...)
    local object = _G[owner]
    if isSelf then return object[name](object, ...) end
    object[name](...)
end)

function story.Tell(tag)
    if told[tag] or TimelineManager.GetDuration(tag) < 0 then return false end
    told[tag] = true
    if now then Story.Skip() end  -- the previous one may go on after its clip for Story.End
    TimelineManager.SetChildText(tag, 0, "")
    TimelineManager.SetChildText(tag, 1, texts.skip)
    windows.BeginStory(story)
    now, holdsHero = tag, true
    TimelineManager.StartWithTag(tag)
    StartCoroutine(function()
        repeat WaitForSeconds(0.1) until now ~= tag or TimelineManager.HasEnded(tag)
        Free(tag)
    end)
    return true
end

return story
