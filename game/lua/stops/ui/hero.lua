-- The status bar: the script writes variables and listens to events, and the prefab's binds do the rest.

local Texts = require("lib.texts")

local MaxHealth, Blow = 1200, 400

local Hero = {}

function Hero.Fill(visit, bar)
  local names = bar:GetComponent(UINameTable)
  for _, text in ipairs({ "Ling Yu", "Fight", "Heal" }) do
    Texts.Show(names:Find(text):GetComponent(Engine.UI.Text), text)
  end

  local variables = bar:GetComponent(UIVariableTable)
  local health
  local function setHealth(value)
    health = value
    variables:FindVariable("health"):SetValue(health)
    variables:FindVariable("fraction"):SetValue(health / MaxHealth)
  end
  variables:FindVariable("max"):InitValue(MaxHealth)
  setHealth(MaxHealth)

  local function takeBlow() setHealth(math.max(health - Blow, 0)) end
  local function recover() setHealth(MaxHealth) end
  local events = bar:GetComponent(UIEventTable)
  local fight = events:ListenEvent("Fight", takeBlow)
  local heal = events:ListenEvent("Heal", recover)
  visit:OnLeave(function()
    fight:Dispose()
    heal:Dispose()
  end)

  visit.Panel:OnPlay(function()
    local fightButton, healButton = bar:Find("Fight"):GetComponent(Engine.UI.Button), bar:Find("Heal"):GetComponent(Engine.UI.Button)
    for _ = 1, MaxHealth / Blow do
      takeBlow()
      Wait.Frame()
    end
    assert(healButton.Interactable and not fightButton.Interactable)
    recover()
    assert(fightButton.Interactable and not healButton.Interactable)
  end)
end

return Hero
