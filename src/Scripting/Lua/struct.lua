-- Packs values into bytes and back, according to a format string: struct.pack("<I2s", 7, "abc").
--
--   < > =        little, big, the machine's byte order from here on
--   !n           aligns what follows to its size, but to n bytes at most; 8 without a number
--   b h i l      signed integers of 1, 2, 4 and 8 bytes; in capitals unsigned ones; T is L; i and I take a size from 1 to 8
--   f d          floats of 4 and 8 bytes
--   s            a zero-terminated string
--   cn           n bytes of a string; c0 takes the whole string, and reads as many bytes as the number read before it says
--   x            a zero byte; blanks are skipped

local ffi = require("ffi")
local error, tonumber, type, unpack = error, tonumber, type, unpack
local concat, format, getinfo = table.concat, string.format, debug.getinfo

local LargestExact = 2 ^ 53
local LongestInteger = 8
local Sizes = { b = 1, h = 2, l = 8, T = 8, f = 4, d = 8 }

local int64, uint64 = ffi.typeof("int64_t"), ffi.typeof("uint64_t")
local cell = ffi.new("union { int64_t i; uint64_t u; float f; double d; uint8_t bytes[8]; }")

-- Raises an error where a script called this library.
local function fail(text, ...)
  local level = 2
  while getinfo(level, "S").short_src == "struct" do
    level = level + 1
  end
  error(format(text, ...), level)
end

-- Calls a function for each option of a format: its character, size, signedness and byte order, and the offset before
-- and after its alignment padding.
local function each(formatString, offset, act)
  local big, alignment = false, 1
  for option, number in formatString:gmatch("(%S)(%d*)") do
    local size = tonumber(number)
    if option == "<" or option == "=" or option == ">" then
      big = option == ">"
    elseif option == "!" then
      alignment = size or 8
    elseif option == "x" or option == "s" then
      offset = act(option, 1, offset, offset, big)
    elseif option == "c" then
      offset = act(option, size or 1, offset, offset, big)
    else
      local kind = (option == "f" or option == "d" or option == "T") and option or option:lower()
      local width = kind == "i" and (size or 4) or Sizes[kind]
      if not width then
        fail("invalid format option '%s'", option)
      elseif width < 1 or width > LongestInteger then
        fail("integral size %d is not between 1 and %d", width, LongestInteger)
      end
      local step = width < alignment and width or alignment
      offset = act(kind, width, offset, offset + -offset % step, big, option == kind and option ~= "T")
    end
  end
  return offset
end

local function order(bytes, big)
  return big and bytes:reverse() or bytes
end

local function pack(formatString, ...)
  local values, parts, next = { ... }, {}, 1
  local function take(wanted, other)
    local value = values[next]
    if type(value) ~= wanted and type(value) ~= other then
      fail("bad argument #%d to 'pack' (%s expected, got %s)", next + 1, wanted, next > #values and "no value" or type(value))
    end
    next = next + 1
    return value
  end
  each(formatString, 0, function(kind, size, from, offset, big)
    parts[#parts + 1] = ("\0"):rep(offset - from)
    if kind == "x" then
      parts[#parts + 1] = "\0"
    elseif kind == "s" then
      parts[#parts + 1] = take("string", "number") .. "\0"
      size = #parts[#parts]
    elseif kind == "c" then
      local text = take("string", "number") .. ""
      size = size == 0 and #text or size
      if #text < size then
        fail("string too short")
      end
      parts[#parts + 1] = text:sub(1, size)
    else
      local value = take("number", "cdata")
      if kind == "f" or kind == "d" then
        cell[kind] = tonumber(value)
      elseif type(value) == "number" and value >= 2 ^ 63 then
        cell.u = value
      else
        cell.i = value
      end
      parts[#parts + 1] = order(ffi.string(cell.bytes, size), big)
    end
    return offset + size
  end)
  return concat(parts)
end

local function readInteger(bytes, signed)
  cell.i = 0
  ffi.copy(cell, bytes, #bytes)
  local value = tonumber(cell.u)
  if #bytes < 8 then
    local range = 2 ^ (8 * #bytes)
    return signed and value >= range / 2 and value - range or value
  end
  value = tonumber(signed and cell.i or cell.u)
  if value > LargestExact or value < -LargestExact then
    return signed and int64(cell.i) or uint64(cell.u)
  end
  return value
end

-- False for negative numbers, fractions and NaN, all of which would keep a loop over the data from advancing.
local function isCount(value)
  return value ~= nil and value >= 0 and value % 1 == 0
end

local function read(formatString, data, start)
  local results, count = {}, 0
  start = tonumber(start or 1)
  if not isCount(start) or start < 1 then
    fail("offset must be 1 or greater")
  end
  local last = each(formatString, start - 1, function(kind, size, _, offset, big, signed)
    if kind == "s" then
      local stop = data:find("\0", offset + 1, true)
      if not stop then
        fail("unfinished string in data")
      end
      count = count + 1
      results[count] = data:sub(offset + 1, stop - 1)
      return stop
    end
    if kind == "c" and size == 0 then
      size = results[count]
      if type(size) ~= "number" then
        fail("format 'c0' needs a previous size")
      elseif not isCount(size) then
        fail("format 'c0' needs a size of 0 or more")
      end
      count = count - 1
    end
    if offset + size > #data then
      fail("data string too short")
    end
    local bytes = data:sub(offset + 1, offset + size)
    if kind == "x" then
      return offset + size
    end
    count = count + 1
    if kind == "c" then
      results[count] = bytes
    elseif kind == "f" or kind == "d" then
      ffi.copy(cell, order(bytes, big), size)
      results[count] = tonumber(cell[kind])
    else
      results[count] = readInteger(order(bytes, big), signed)
    end
    return offset + size
  end)
  results[count + 1] = last + 1
  return results, 1, count + 1
end

struct = {
  pack = pack,

  -- Returns the values and the position after them.
  unpack = function(formatString, data, start)
    return unpack(read(formatString, data, start))
  end,

  -- How many bytes a format takes; one with variable-length strings has no size.
  size = function(formatString)
    return each(formatString, 0, function(kind, size, _, offset)
      if kind == "s" or (kind == "c" and size == 0) then
        fail("variable-size format in 'size'")
      end
      return offset + size
    end)
  end,
}

package.loaded.struct = struct
