-- A video with its controls, and the repair button, which works even when the scripts don't.

local View = require("stops.ui.view")
local Widgets = require("ui.widgets")

local SkipSeconds = 2

local Help = { Title = "Help", Icon = "hammer" }

local function showFilm(visit, view)
  local movie, player = view:Find("Film", VideoMovie), view:Find("Film", Engine.Video.VideoPlayer)
  local function seconds()
    return player.FrameRate > 0 and player.FrameIndex / player.FrameRate or 0
  end
  movie:SetPlayerPlayCallBack(function() view:Set({ length = movie:GetTime() }) end)
  movie:SetPlayerErrorCallBack(function(_, message) print_error(message) end)
  view:On("Toggle", function() movie:PlayOrPause() end)
  view:On("Replay", function() movie:Play(true) end)
  view:On("Skip", function() movie:SetTime((seconds() + SkipSeconds) % math.max(movie:GetTime(), 1)) end)
  -- Closing the page stops the player, and no event tells of that. When it is opened again, the film begins anew.
  local wasOpen = true
  visit:EachFrame(function()
    local isOpen = player.GameObject.ActiveInHierarchy
    if isOpen and not wasOpen then
      movie:Play(true)
    end
    wasOpen = isOpen
    if isOpen then
      view:Set({ isPlaying = player.IsPlaying, second = math.floor(seconds()), progress = player.FrameIndex / math.max(player.FrameCount, 1) })
    end
  end)
end

-- The button belongs to the immediate GUI, so it is laid over a slot of the page, in the canvas's units from the upper left.
local function placeRepairButton(visit, view)
  local slot, canvas = view:Find("Repair"), Widgets.canvas.Transform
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
  local view = View.New(visit, sheet)
  showFilm(visit, view)
  placeRepairButton(visit, view)
end

function Help.Play(visit, sheet)
  local view = View.New(visit, sheet)
  local player = view:Find("Film", Engine.Video.VideoPlayer)
  view:Click("Replay")
  while player.IsPlaying and not player.Texture do
    Wait.Frame()
  end
  assert(view:Get("length") > 0, "the film has a length")
  view:Click("Skip")
  view:Click("Toggle")
  Wait.Frame()
  assert(not player.IsPlaying and player.FrameIndex >= SkipSeconds * player.FrameRate)
end

return Help
