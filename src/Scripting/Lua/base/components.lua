-- The operations that vectors, quaternions and colours share. The code is generated for each type, which runs faster than a loop.

-- Writes an expression once for each component: # stands for its name.
local function each(names, text, separator)
  local parts = {}
  for i, name in ipairs(names) do
    parts[i] = text:gsub("#", name)
  end
  return table.concat(parts, separator)
end

-- Adds construction, arithmetic and comparison to a class. Two values are equal within float tolerance.
return function(class, className, names)
  local list = each(names, "#", ", ")
  local function define(code)
    code = code:gsub("{(.-)}", function(text) return "{ " .. each(names, text, ", ") .. " }" end)
    code = code:gsub("%[(.-)%]", function(text) return each(names, text, " + ") end):gsub("LIST", list)
    return assert(loadstring("local class, type, set = ... return " .. code, "=" .. className))(class, type, setmetatable)
  end

  class.New = define("function(LIST) return set({# = # or 0}, class) end")
  class.__add = define("function(a, b) return set({# = a.# + b.#}, class) end")
  class.__sub = define("function(a, b) return set({# = a.# - b.#}, class) end")
  class.__unm = define("function(a) return set({# = -a.#}, class) end")
  class.__div = define("function(a, b) return set({# = a.# / b}, class) end")
  class.__mul = define([[function(a, b)
    if type(b) == "number" then return set({# = a.# * b}, class) end
    if type(a) == "number" then return set({# = a * b.#}, class) end
    return set({# = a.# * b.#}, class)
  end]])
  class.__eq = define("function(a, b) return [(a.# - b.#) * (a.# - b.#)] < 9.9999994e-11 end")
  class.Copy = define("function(a) return set({# = a.#}, class) end")
  class.Dot = define("function(a, b) return [a.# * b.#] end")

  -- Linear interpolation from a to b, with the fraction clamped to 0..1.
  class.Lerp = define([[function(a, b, fraction)
    fraction = fraction < 0 and 0 or fraction > 1 and 1 or fraction
    return set({# = a.# + (b.# - a.#) * fraction}, class)
  end]])

  function class.__tostring(value)
    local parts = {}
    for i, name in ipairs(names) do
      parts[i] = string.format("%.4g", value[name])
    end
    return className .. "(" .. table.concat(parts, ", ") .. ")"
  end

  setmetatable(class, { __call = function(_, ...) return class.New(...) end })
end
