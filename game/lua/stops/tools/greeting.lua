-- Edit this file while the game runs, then press "Hot update". Log in with local Lua files first.

return { Reloadable = true, Text = "Edit stops/tools/greeting.lua to change this line." }
