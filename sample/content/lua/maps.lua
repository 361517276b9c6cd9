-- The small map in the corner, and taps on it, on the large map (lua/windows/areamap.lua) and on the ground.
--
--     maps.Start()                                       -- begins to handle taps; once, when the game begins
--     maps.Enter()                                       -- opens the small map; whenever the hero arrives on a map
--     maps.onTap = function(handle) ... end              -- a creature was tapped, but not a villager
--     maps.onPlace = function(event) ... end             -- the hero has entered a marked place
local places, glass, travel = require "lua.places", require "lua.glass", require "lua.travel"
local windows, areamap, orders = require "lua.windows", require "lua.windows.areamap", require "lua.orders"
local maps = {}

local mini  -- the small map's window

function maps.Enter()
    windows.Close("AreaMap")
    if mini then mini:DestroySelf() end
    mini = nil
    Lua.UIManager.CancelShowWindow("minimap")  -- the previous map's window may still be loading
    Lua.UIManager.ShowWindow("minimap", "ui/maps.ab", "MiniMap", -1, true, function(_, window)
        if not window then return end
        mini = window
        window:transform():SetSiblingIndex(0)  -- keeps the map behind windows that were opened while it was loading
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

-- ---- taps on the maps and on the ground

-- A tap on either map calls onClickAreaMap. On the large map, another event arrives first and sets this variable.
local isOnLargeMap = false

MapInput = {}
function MapInput.onClickAreaMap(place)
    local isLarge = isOnLargeMap
    isOnLargeMap = false
    if windows.IgnoresTaps() then return end
    if isLarge then areamap.GoTo(place.x, place.y) else travel.To(travel.scene, place.x, place.y) end
end
local walks, nothing = 0, -1  -- return values: the client lets the hero walk, or does nothing
local function IsIgnored() return sample.Glass.isSwiped() or windows.IgnoresTaps() end
-- While the mouse button is held, the client lets the hero follow the mouse. A key that is pressed meanwhile ends this.
local function IsOutdated()
    local given = orders.given
    return given.steer and given.steer.followsMouse and (given.skill or given.attack)
end
function MapInput.onTouchDownDelegate() return (IsIgnored() or IsOutdated()) and nothing or walks end
-- Called when a touch ends on a creature, which has a handle, or on the ground. Returns `walks` or `nothing`.
function MapInput.onTouchUpDelegate(place, _, handle, _, kind)
    local villager = 2
    local isOutdated = IsOutdated()
    orders.given.steer = nil
    if IsIgnored() or isOutdated then return nothing end
    if kind == villager then
        travel.To(travel.scene, place.x, place.z, handle)
        return nothing
    end
    if handle then maps.onTap(handle) else travel.Tap {x = place.x, z = place.z} end
    return walks
end
-- Reports to maps.onPlace that the hero has entered a place that is marked in the map's scene. Also called when he
-- leaves one.
function MapInput.onAreaEvent(type, event)
    local enters = 1
    if type == enters then maps.onPlace(event) end
end

function maps.Start()
    Framework.PlayerInput.SetTable("MapInput")
    Lua.MessageInterface.AddEventListener(GlobalEventType.EVT_ON_CLICK_AREAMAP, function() isOnLargeMap = true end)
end

return maps
