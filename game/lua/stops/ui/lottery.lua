-- A scratch card, and a tutorial that explains it with a spotlight.

local Assets = require("lib.assets")
local Texts = require("lib.texts")
local View = require("stops.ui.view")
local Widgets = require("ui.widgets")

local Prizes = { 88, 8, 520, 66, 168 }
local RevealSpeed = 6

-- Each step names a widget of the sheet.
local Steps = {
  { target = "Cover", text = "Rub the foil away with the mouse." },
  { target = "Reveal", text = "In a hurry? This shows the prize at once." },
  { target = "Purse", text = "What you win goes into your purse." },
}

local Lottery = { Title = "Lottery", Icon = "ticket" }

local function addGuide(visit, page)
  local screen = visit:Own(Assets.Now("stops/ui", "guide.prefab"):Instantiate(Widgets.canvas.Transform))
  local guide = View.New(visit, screen.Transform)
  local mask, number = screen:GetComponent(GuideMask), 0
  mask.cam, mask.rootRect = Widgets.canvas.WorldCamera, screen.Transform

  local function advance()
    number = (number + 1) % (#Steps + 1)
    screen:SetActive(number > 0)
    if number > 0 then
      Texts.Show(guide:Find("Text", Engine.UI.Text), Steps[number].text)
      Texts.Show(guide:Find("Count", Engine.UI.Text), "{0} of {1}: click to go on", number, #Steps)
      mask.uiRect = page:Find(Steps[number].target)
      mask:DoChangeEffect()
    end
  end
  screen:SetActive(false)
  page:On("Explain", advance)
  guide:On("Next", advance)
end

function Lottery.Fill(visit, sheet)
  local view = View.New(visit, sheet)
  local card, drawn = view:Find("Cover", EraseHandler), 0
  local function drawCard()
    drawn = drawn + 1
    card:ResetShow()
    view:Set({ number = drawn, prize = Prizes[(drawn - 1) % #Prizes + 1], isRevealed = false })
  end
  card.mainCamera = Widgets.canvas.WorldCamera
  card.eraseFinishEvent = function()
    view:Set({ isRevealed = true })
    visit.Player:AddCoins(view:Get("prize"))
  end
  visit.Player:Follow(function() view:Set({ purse = visit.Player.Coins }) end)
  drawCard()
  view:On("Reveal", function() card:FixErase(RevealSpeed) end)
  view:On("Draw", drawCard)
  addGuide(visit, view)
end

-- Rubs the card in rows, as a pointer would.
local function scratch(card)
  local rect, pointer = card.Transform.Rect, Engine.EventSystems.PointerEventData.New()
  for y = rect.Y + 20, rect.Y + rect.Height, 40 do
    for x = rect.X + 10, rect.X + rect.Width, 30 do
      local point = card.mainCamera:WorldToScreen(card.Transform:PointToWorld(Vector3.New(x, y, 0)))
      pointer.Position = Vector2.New(point.x, point.y)
      card:OnDrag(pointer)
    end
    Wait.Frame()
  end
end

function Lottery.Play(visit, sheet)
  local view = View.New(visit, sheet)
  local purse = view:Get("purse") + view:Get("prize")
  scratch(view:Find("Cover", EraseHandler))
  assert(view:Get("isRevealed") and view:Get("purse") == purse, "a scratched card pays once")
  view:Click("Draw")
  view:Click("Reveal")
  while not view:Get("isRevealed") do
    Wait.Frame()
  end
  view:Click("Draw")

  view:Click("Explain")
  local guide = View.New(visit, GuideMask.Instance.Transform)
  for _ = 1, #Steps do
    Wait.Seconds(0.3)
    guide:Click("Next")
  end
  assert(not GuideMask.Instance.GameObject.ActiveSelf)
end

return Lottery
