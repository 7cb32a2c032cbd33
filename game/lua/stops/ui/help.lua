-- A video with its controls, and the repair button, which works even when the scripts don't.

local Tables = require("stops.ui.tables")
local Widgets = require("ui.widgets")

local SkipSeconds = 2

local Help = { Title = "Help", Icon = "hammer" }

local function showFilm(visit, tables)
  local movie, player = tables:Find("Film", VideoMovie), tables:Find("Film", Engine.Video.VideoPlayer)
  local function seconds()
    return player.FrameRate > 0 and player.FrameIndex / player.FrameRate or 0
  end
  movie:SetPlayerPlayCallBack(function() tables:Set("length", movie:GetTime()) end)
  movie:SetPlayerErrorCallBack(function(_, message) print_error(message) end)
  tables:On("Toggle", function() movie:PlayOrPause() end)
  tables:On("Replay", function() movie:Play(true) end)
  tables:On("Skip", function() movie:SetTime((seconds() + SkipSeconds) % math.max(movie:GetTime(), 1)) end)
  -- Closing the page stops the player, which raises no event.
  visit:EachFrame(function()
    tables:Set("isPlaying", player.IsPlaying)
    tables:Set("second", math.floor(seconds()))
    tables:Set("progress", player.FrameIndex / math.max(player.FrameCount, 1))
  end)
end

-- The button belongs to the immediate GUI, so it is laid over a slot of the page, in the canvas's units from the upper left.
local function placeRepairButton(visit, tables)
  local slot, canvas = tables:Find("Repair"), Widgets.canvas.Transform
  local button = slot:GetComponent(FixButtonComponent)
  local function place()
    local screen, size = canvas.Rect, slot.SizeDelta
    local center = canvas:PointToLocal(slot.Position)
    button.defaultResolution = Vector2.New(screen.Width, screen.Height)
    button:SetOffset(center.x + (screen.Width - size.x) / 2, (screen.Height - size.y) / 2 - center.y)
  end
  place()
  visit:EachFrame(place, LateUpdateBeat)
end

function Help.Fill(visit, sheet)
  local tables = Tables.Open(visit, sheet)
  showFilm(visit, tables)
  placeRepairButton(visit, tables)
end

function Help.Play(visit, sheet)
  local tables = Tables.Of(visit, sheet)
  local player = tables:Find("Film", Engine.Video.VideoPlayer)
  tables:Click("Replay")
  while player.IsPlaying and not player.Texture do
    Wait.Frame()
  end
  assert(tables:Get("length") > 0, "the film has a length")
  tables:Click("Skip")
  tables:Click("Toggle")
  Wait.Frame()
  assert(not player.IsPlaying and player.FrameIndex >= SkipSeconds * player.FrameRate)
end

return Help
