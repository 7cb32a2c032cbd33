-- Screenshots of the scene, without the game's UI.

local Sounds = require("lib.sounds")
local Widgets = require("ui.widgets")
local Hud = require("screens.hud")

local Screenshot = {}

-- The UI is hidden for the frame that is captured; writing the file takes longer.
function Screenshot.Take()
  local folder = Engine.Application.PersistentDataFolder .. "/screenshots"
  Std.IO.Directory.CreateDirectory(folder)
  local path = folder .. os.date("/%Y-%m-%d %H-%M-%S.png")
  Widgets.SetVisible(false)
  UtilHost.Screenshot(path, function(succeeded, name)
    if succeeded then
      Sounds.Play("bell")
    end
    Hud.Say(4, succeeded and "Saved: {0}" or "The screenshot could not be saved.", name)
  end)
  Wait.Frame()
  Widgets.SetVisible(true)
end

return Screenshot
