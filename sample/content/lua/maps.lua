-- The small map in the corner, and what follows a tap on it, on the large one (lua/windows/areamap.lua) or on the ground.
--
--     maps.Start()                                       -- once, in the game
--     maps.Enter()                                       -- on every arrival
--     maps.onTap = function(handle) ... end              -- on anybody but a villager, to whom the hero goes
--     maps.onPlace = function(event) ... end
local places, glass, travel = require "lua.places", require "lua.glass", require "lua.travel"
local windows, areamap = require "lua.windows", require "lua.windows.areamap"
local maps = {}

local mini  -- its window

function maps.Enter()
    windows.Close("AreaMap")
    if mini then mini:DestroySelf() end
    mini = nil
    Lua.UIManager.CancelShowWindow("minimap")  -- two maps may come before it has loaded
    Lua.UIManager.ShowWindow("minimap", "ui/maps.ab", "MiniMap", -1, true, function(_, window)
        if not window then return end
        mini = window
        window:transform():SetSiblingIndex(0)  -- below windows that were opened before it came
        glass.Fit(window, glass.right)
        local scene, place = travel.scene, places[travel.scene]
        local map = window:GetChildGameObject(0):GetComponent("UIMiniMapContainer")
        areamap.Fit(map, scene, 166)
        map:SetMapData {mapId = scene, mapName = place.name, map_image_name = "map_" .. place.map}
        window:SetChildText(1, place.name)
        for _, sign in ipairs(place.signs) do
            if not sign.walks then map:SetSignData {icon_type = sign.kind, icon_pos = Vector2(sign.x, sign.z)} end
        end
    end)
end

-- ---- taps

-- The large map raises its event first, the small one has none.
local isOnLargeMap = false

MapInput = {}
function MapInput.onClickAreaMap(place)
    local isLarge = isOnLargeMap
    isOnLargeMap = false
    if windows.hasJustTold then return end
    if isLarge then areamap.GoTo(place.x, place.y) else travel.To(travel.scene, place.x, place.y) end
end
local walks, nothing = 0, -1  -- what follows
function MapInput.onTouchDownDelegate() return sample.Glass.isSwiped() and nothing or walks end
-- A finger is lifted from somebody, who has a handle, or from the ground.
function MapInput.onTouchUpDelegate(place, _, handle, _, kind)
    local villager = 2
    if sample.Glass.isSwiped() then return nothing end
    if kind == villager then
        travel.To(travel.scene, place.x, place.z, handle)
        return nothing
    end
    if handle then maps.onTap(handle) else travel.Tap {x = place.x, z = place.z} end
    return walks
end
-- The hero comes to a place that the map's builder marked.
function MapInput.onAreaEvent(type, event)
    local enters = 1
    if type == enters then maps.onPlace(event) end
end

function maps.Start()
    Framework.PlayerInput.SetTable("MapInput")
    Lua.MessageInterface.AddEventListener(GlobalEventType.EVT_ON_CLICK_AREAMAP, function() isOnLargeMap = true end)
end

return maps
