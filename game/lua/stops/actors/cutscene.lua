-- The cut-scene: the hero takes the stand-in's part, and stays where it ends. Its own canvas replaces the game's UI meanwhile.

local Camera = require("tour.herocamera")
local Texts = require("lib.texts")
local Widgets = require("ui.widgets")

local CutScene = {}
CutScene.__index = CutScene

function CutScene.New(visit, transform)
  Texts.Show(Widgets.Part(transform, "Bars/Bottom/Caption", Engine.UI.Text), "At dusk a wanderer comes to the Lantern Court.")
  Texts.Show(Widgets.Part(transform, "Bars/Top/Skip/Label", Engine.UI.Text), "Skip")
  visit:OnLeave(function() Widgets.SetVisible(true) end)
  return setmetatable({ Controller = transform:GetComponent(CGController), visit = visit, transform = transform }, CutScene)
end

function CutScene:showBars(isShown)
  self.transform:Find("Bars").GameObject:SetActive(isShown)
  Widgets.SetVisible(not isShown)
end

function CutScene:CanPlay()
  local hero = self.visit.Hero
  return not hero.IsBusy and hero.Mover.IsOnGround
end

-- Starts it and returns; the hero is busy until the end.
function CutScene:Play()
  if not self:CanPlay() then
    return
  end
  local visit, hero = self.visit, self.visit.Hero
  hero:Halt()
  visit.Flying.IsOn, visit.Riding.IsOn, hero.IsBusy = false, false, true
  local mark, hasEnded = self.transform:Find("Mark"), false
  self.Controller:AddActor(hero.Model.GameObject, "Hero")
  self.Controller:SetPlayEndCallback(function() hasEnded = true end)
  self.Controller:Play()
  Camera.Mount(self.transform:Find("Dolly"))
  self:showBars(true)
  visit:Run(function()
    while not hasEnded do
      Wait.Frame()
      hero.Mover:SetPosition(mark.Position)
      hero.Mover:SetRotation(mark.Rotation)
    end
    hero.Model.LocalPosition, hero.Model.LocalEulerAngles = Vector3.New(0, 0, 0), Vector3.New(0, 0, 0)
    visit.Camera:Resume()
    self:showBars(false)
    hero.IsBusy = false
  end)
end

return CutScene
