-- The maps by their numbers: how many metres their pictures show, and what is marked there: 1 somebody to talk to,
-- 2 monsters, 3 a gate or a station. One stops at the sign, before whoever stands there; who `walks` isn't always at his.
-- Who fights by himself goes round the places of the hunt. Gates stand where the teleports of the tables begin. Of its
-- barrier a marked place speaks only while it stands: they go by the place's event.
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
