-- Everything that the bag can hold, from the rarest down. Prices are in coins.

local Legendary, Rare, Fine, Common = Color.New(1, 0.66, 0.2), Color.New(0.68, 0.4, 1), Color.New(0.25, 0.7, 0.6), Color.New(0.42, 0.38, 0.5)

return {
  { icon = "sword", color = Legendary, price = 4800, stack = 1, name = "Frost blade", about = "It hums when snow is near." },
  { icon = "jade", color = Legendary, price = 1600, stack = 1, name = "Jade pendant", about = "Cool even at midsummer." },
  { icon = "peach", color = Rare, price = 600, stack = 5, heals = 1200, name = "Immortal peach", about = "Restores all health." },
  { icon = "fan", color = Rare, price = 450, stack = 1, name = "Silk fan", about = "Painted with plum blossom." },
  { icon = "mirror", color = Rare, price = 380, stack = 1, name = "Bronze mirror", about = "Shows a fox for what it is." },
  { icon = "compass", color = Fine, price = 220, stack = 1, name = "Compass", about = "Always points home." },
  { icon = "scroll", color = Fine, price = 150, stack = 9, name = "Old scroll", about = "Half a poem, half a map." },
  { icon = "potion", color = Fine, price = 90, stack = 20, heals = 400, name = "Red elixir", about = "Restores 400 health." },
  { icon = "gourd", color = Fine, price = 60, stack = 12, heals = 200, name = "Wine gourd", about = "Restores 200 health." },
  { icon = "lantern", color = Common, price = 30, stack = 40, name = "Paper lantern", about = "Burns until dawn." },
  { icon = "hat", color = Common, price = 25, stack = 1, name = "Straw hat", about = "Keeps off sun and rain." },
  { icon = "tea", color = Common, price = 20, stack = 30, heals = 100, name = "Pot of tea", about = "Restores 100 health." },
  { icon = "brush", color = Common, price = 12, stack = 10, name = "Ink brush", about = "Wolf hair on bamboo." },
  { icon = "herb", color = Common, price = 5, stack = 99, heals = 50, name = "Wild ginseng", about = "Restores 50 health." },
}
