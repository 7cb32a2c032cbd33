-- Paper lanterns that rise into the evening, to music. They come out of a pool and go back to it.

local Assets = require("lib.assets")
local Maths = require("lib.maths")
local Sounds = require("lib.sounds")
local Tour = require("tour")

-- Seconds between two lanterns, and between the first ones.
local Interval, FirstInterval, FirstCount = 0.55, 0.2, 24

local Highest = 38    -- metres
local CameraSpace = 2 -- metres around the camera that stay free, as a lantern would fill the screen there

local Festival = { isOn = false }

local risen = {}
local isRunning = false

-- The scene viewer replaces the scene, and the lanterns in it, without the tour's knowledge.
local function forgetDestroyed()
  for i = #risen, 1, -1 do
    if is_null(risen[i].object) then
      table.remove(risen, i)
    end
  end
end

-- Moves a lantern; it goes round the camera.
local function place(lantern, x, y, z)
  local eye = Engine.Camera.Main.Transform.Position
  x, z = Maths.KeepOff(x, z, eye.x, eye.z, CameraSpace)
  lantern.position = Vector3.New(x, y, z)
  lantern.transform.Position = lantern.position
end

local function rise()
  local lantern = Assets.Spawn("festival", "festival/sky-lantern.prefab")
  if not lantern then
    Festival.End()
    return
  end
  if is_null(lantern) then
    return
  end
  if not Tour.Current() or Tour.Current().HasLeft then
    Assets.Free(lantern)
    return
  end
  risen[#risen + 1] = { object = lantern, transform = lantern.Transform, speed = 0.7 + math.random() * 0.6, phase = math.random() * 6 }
  place(risen[#risen], math.random() * 20 - 10, 0.4 + math.random() * 0.8, math.random() * 26 - 4)
end

local function drift()
  forgetDestroyed()
  local now, step = Engine.Time.Now, Time.DeltaTime
  for i = #risen, 1, -1 do
    local lantern = risen[i]
    local position = lantern.position
    local breeze = 0.25 + 0.2 * math.sin(now * 0.4 + lantern.phase)
    place(lantern, position.x + breeze * step, position.y + lantern.speed * step, position.z)
    if position.y > Highest then
      Assets.Free(lantern.object)
      table.remove(risen, i)
    end
  end
end

UpdateBeat:Add(drift)

-- Lanterns in the air go back to the pool before their scene is unloaded.
Tour.OnArrival(function(visit)
  visit:OnLeave(function()
    forgetDestroyed()
    while #risen > 0 do
      Assets.Free(table.remove(risen).object)
    end
  end)
end)

function Festival.LanternCount()
  return #risen
end

function Festival.Begin()
  Festival.isOn = true
  -- After a quick end and beginning the old coroutine simply goes on.
  if isRunning then
    return
  end
  isRunning = true
  Wait.Run(function()
    local music = Sounds.Begin("festival", "melody.asset")
    while Festival.isOn do
      rise()
      Wait.Seconds(#risen < FirstCount and FirstInterval or Interval)
    end
    if music then
      music:Stop()
    end
    isRunning = false
  end)
end

-- No more lanterns rise; those in the air fly on.
function Festival.End()
  Festival.isOn = false
end

return Festival
