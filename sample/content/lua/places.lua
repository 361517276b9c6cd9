-- The maps, by number:
--
--     side        width of the area that the map's picture shows, in metres
--     signs       marked on the picture; kind 1: a person, 2: monsters, 3: a gate or station. The hero stops near this
--                 position. A person talks to him if `name` is the one in people.json or, in English, its translation in
--                 english.json. A person with `walks` isn't always there.
--     hunt        the places that automatic play visits in turn
--     gates       positions of the gates, as in teleportconfig.json
--     barriers    positions of barriers, by the event of a marked place: entering this place shows a hint, but only
--                 while the barrier blocks the way
local texts = require "base.texts"
return {
    {map = "village", music = 101, name = texts.village, side = 120,
     signs = {{kind = 1, x = 56.9, z = 64.3, name = texts.smith}, {kind = 1, x = 60.3, z = 66.3, name = texts.elder},
              {kind = 1, x = 58.8, z = 63, name = "Mara", walks = true}, {kind = 3, x = 59.6, z = 37.6, name = texts.meadow}},
     gates = {{teleport = 1, x = 59.6, z = 37}}},
    {map = "meadow", music = 102, name = texts.meadow, side = 160,
     signs = {{kind = 2, x = 56, z = 61, name = texts.slime}, {kind = 2, x = 61, z = 84, name = texts.boar},
              {kind = 2, x = 67, z = 102, name = texts.golem}, {kind = 3, x = 42.4, z = 39.6, name = texts.village},
              {kind = 3, x = 94.5, z = 71.5, name = texts.train}},
     hunt = {{56, 60}, {60, 68}, {62, 82}},
     barriers = {[2] = {x = 50, z = 60}},
     gates = {{teleport = 2, x = 42.4, z = 39}}},
}
