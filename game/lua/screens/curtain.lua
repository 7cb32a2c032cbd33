-- The loading screen as a curtain: nobody sees a stop while it is taken down or built. The program starts with it closed.

local ClosingSeconds, OpeningSeconds = 0.15, 0.3

-- The first frames of a scene compile its shaders, and some effects need one to begin with.
local SettlingFrames = 2

local Curtain = {}

-- Found once, since the developer tools switch it off for a while.
local screen = Engine.GameObject.Find("Loading")

local isClosed, isFirst = true, true
local fading
local blinded, farthest

local function part(class)
  return screen:GetComponent(class)
end

local function fade(from, to, seconds)
  fading = part(Engine.CanvasGroup):DoAlpha(from, to, seconds):SetRealTime()
end

function Curtain.IsClosed()
  return isClosed
end

-- Closes it at once, as for a restart.
function Curtain.Drop()
  if fading then
    fading:Stop()
  end
  part(Engine.Canvas).Enabled, part(Engine.CanvasGroup).Alpha, isClosed = true, 1, true
end

-- Closes it and waits until it hides everything.
function Curtain.Close()
  if not isClosed then
    local alpha = part(Engine.CanvasGroup).Alpha
    Curtain.Drop()
    fade(alpha, 1, ClosingSeconds)
    while fading.IsRunning do
      Wait.Frame()
    end
  end
end

-- Keeps a camera from drawing the world until the curtain opens, which shortens the frames behind it.
function Curtain.Blind(camera)
  blinded, farthest = camera, camera.Far
  camera.Far = 2 * camera.Near
end

-- Opens it once the scene behind it has been drawn. The start of the program isn't held up by that, nor by a fade.
function Curtain.Open()
  if blinded and not is_null(blinded) then
    blinded.Far = farthest
  end
  blinded = nil
  if not isClosed then
    return
  end
  for _ = 1, isFirst and 0 or SettlingFrames do
    Wait.Frame()
  end
  fade(1, 0, isFirst and 0 or OpeningSeconds)
  fading:OnComplete(function() part(Engine.Canvas).Enabled = false end)
  isClosed, isFirst = false, false
end

return Curtain
