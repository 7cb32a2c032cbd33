-- Colours: red, green, blue and alpha from 0 to 1. Alpha is 1 if it isn't given.

require("base.components")(Color, "Color", { "r", "g", "b", "a" })

local new = Color.New

function Color.New(r, g, b, a)
  return new(r, g, b, a or 1)
end
