-- A page view of offers, and an endless reel of prizes.

local Items = require("stops.ui.items")
local View = require("stops.ui.view")
local UI = Engine.UI

local OfferCount = 5  -- the rarest items; the prefab has a dot for each
local Stake, SpinSeconds = 100, 2.5

local Market = { Title = "Market", Icon = "coin" }

local function fillOffers(visit, view)
  local player = visit.Player
  local pages, source = view:Find("Offers", PageView), view:Find("Offers", PageViewSimpleDelegate)
  source.NumberOfCellsDel = function() return OfferCount end
  source.CellRefreshDel = function(index, object)
    local item, offer = Items[index + 1], View.New(visit, object)
    offer:SetSprite("icon", "icons/" .. item.icon)
    offer:Set({ name = I18N.GetString(item.name), about = I18N.GetString(item.about), price = item.price, canPay = player.Coins >= item.price })
    offer:Find("Glow", UI.Image).Color = item.color
    offer:On("Buy", function()
      player:AddCoins(-item.price)
      player:Receive(item)
    end)
  end
  source.CellRecycleDel = function(_, object) object:GetComponent(UIEventTable):ClearAllEvents() end
  player:Follow(function() pages:Reload() end)
  view:Find("Offers", ListViewPageScroll2):JumpToPageImmidate(1)
end

-- The reel's indices run on in both directions; the stride mixes rare and common items.
local function prizeAt(index)
  return Items[index * 5 % #Items + 1]
end

local function fillReel(visit, view)
  local player, reel = visit.Player, view:Find("Reel", LoopScrollView)
  reel:AddFlushListener(function(object, index) View.New(visit, object):SetSprite("icon", "icons/" .. prizeAt(index).icon) end)
  reel:FlushAllChild()

  local isSpinning, prize = false, nil
  player:Follow(function()
    local news = prize and I18N.GetString("You won: {0}", I18N.GetString(prize.name)) or I18N.GetString("Drag the reel, or try your luck.")
    view:Set({ stake = Stake, canSpin = not isSpinning and player.Coins >= Stake, news = news })
  end)
  view:On("Spin", function()
    local scroll = view:Find("Reel", UI.ScrollRect)
    isSpinning, prize, scroll.Enabled = true, nil, false
    player:AddCoins(-Stake)
    reel:Move(#Items + math.random(#Items), SpinSeconds, function()
      local underMarker = math.floor((reel:GetViewSize() / 2 - scroll.Content.AnchoredPosition.x) / reel:GetChildSize())
      isSpinning, prize, scroll.Enabled = false, prizeAt(underMarker), true
      player:Receive(prize)
    end)
  end)
end

function Market.Fill(visit, sheet)
  local view = View.New(visit, sheet)
  fillOffers(visit, view)
  fillReel(visit, view)
end

function Market.Play(visit, sheet)
  local view, coins = View.New(visit, sheet), visit.Player.Coins
  view:Click("Spin")
  view:Find("Offers", ListViewPageScroll2):JumpToPage(OfferCount - 1)
  Wait.Seconds(SpinSeconds + 0.3)
  assert(view:Find("Offers", PageView).ActiveCellsMiddleIndex == OfferCount - 1)
  assert(view:Find("Reel", LoopScrollView).firstGoIndex >= #Items - 2 and view:Find("Spin", UI.Button).Interactable)
  assert(visit.Player.Coins == coins - Stake)
end

return Market
