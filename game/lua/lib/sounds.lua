-- Sounds by the names of their definitions in the bundle "sounds".

local Assets = require("lib.assets")
local AudioManager = reflect("Brennik.AudioManager")

local Sounds = {}

-- Plays a sound once.
function Sounds.Play(name)
  AudioManager.PlayAndForget("sounds", name .. ".asset")
end

-- Plays a sound from any bundle and returns what can stop it.
function Sounds.Begin(bundle, name)
  local item = Assets.Load(bundle, name, AudioItem)
  return item and AudioManager.Play(item)
end

-- The client calls this for each click on something that has a sound.
PlayAudio = AudioManager.PlayAndForget

return Sounds
