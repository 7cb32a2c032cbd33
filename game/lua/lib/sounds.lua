-- Sounds by the names of their definitions in the bundle "sounds".

local Assets = require("lib.assets")
local AudioManager = reflect("Brennik.AudioManager")

local Sounds = {}

-- Loads what has to be heard in the very frame in which it is played.
function Sounds.Start()
  for _, name in ipairs({ "step-stone", "step-grass", "jump", "strike", "hit", "hooves" }) do
    Assets.Load("sounds", name .. ".asset", AudioItem)
  end
end

-- Plays a sound once.
function Sounds.Play(name)
  AudioManager.PlayAndForget("sounds", name .. ".asset")
end

-- Plays a sound from any bundle and returns what can stop it. One that isn't the same everywhere needs a position.
function Sounds.Begin(bundle, name, position)
  local item = Assets.Load(bundle, name, AudioItem)
  return item and AudioManager.Play(item, position or Vector3.New())
end

-- The client calls this for each click on something that has a sound.
PlayAudio = AudioManager.PlayAndForget

return Sounds
