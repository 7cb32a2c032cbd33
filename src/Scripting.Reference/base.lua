---@meta
-- Everything that a game's scripts can use, as Lua Language Server annotations. Don't edit: tools/script-reference writes this file
-- from the bindings, behind src/Scripting.Reference/base.lua, which describes what is implemented in Lua.

---A C# array or list. Its indices start at 0; `iter(list)` walks it.
---@class List<T>: { [integer]: T, Count: integer }

---A C# event: `object.Changed = object.Changed + handler` subscribes, `- handler` unsubscribes.
---@class Event
---@operator add(function): Event
---@operator sub(function): Event

---True for nil and for engine objects that were destroyed.
---@return boolean
function is_null(value) end

---The class of an object; a class is its own. Functions that ask for a type take it.
---@generic T
---@param value T
---@return T
function typeof(value) end

---The class of a C# type that has no global name.
---@generic T
---@param fullName `T`
---@return T
function reflect(fullName) end

---Iterates over a table, or over a C# array, list or dictionary, by key and value.
function iter(collection) end

function print_log(...) end
function print_warning(...) end
function print_error(...) end

---Functions that are called every frame.
---@class Beat
local Beat = {}

---Adds a function; it gets the owner as its argument.
function Beat:Add(f, owner) end
function Beat:Remove(f, owner) end

UpdateBeat, LateUpdateBeat, FixedUpdateBeat = Beat, Beat, Beat

---The clocks of `Engine.Time`; those of the running beat are read without a call into C#.
---@type Engine.Time
Time = {}

---Coroutines that wait for the game.
Wait = {}

---Runs a function as a coroutine, up to its first wait.
---@return thread
function Wait.Run(f, ...) end

---Cancels a waiting coroutine.
function Wait.Stop(coroutine) end

---Waits for a wait object, an operation or a routine, and returns it.
---@generic T
---@param what T
---@return T
function Wait.For(what) end

---Waits in game time, which stands still while the time scale is 0.
function Wait.Seconds(seconds) end
function Wait.Frame() end
function Wait.PhysicsStep() end
function Wait.EndOfFrame() end

---@class Vector2
---@field x number
---@field y number
---@operator add(Vector2): Vector2
---@operator sub(Vector2): Vector2
---@operator mul(number|Vector2): Vector2
---@operator div(number): Vector2
---@operator unm: Vector2
---@field New fun(x?: number, y?: number): Vector2
---@field Copy fun(self: Vector2): Vector2
---@field Dot fun(a: Vector2, b: Vector2): number
---@field Lerp fun(a: Vector2, b: Vector2, fraction: number): Vector2
---@field Length fun(self: Vector2): number
---@field LengthSquared fun(self: Vector2): number
---@field Normalized fun(self: Vector2): Vector2
---@field Distance fun(a: Vector2, b: Vector2): number
---@field Angle fun(a: Vector2, b: Vector2): number
Vector2 = {}

---@class Vector3
---@field x number
---@field y number
---@field z number
---@operator add(Vector3): Vector3
---@operator sub(Vector3): Vector3
---@operator mul(number|Vector3): Vector3
---@operator div(number): Vector3
---@operator unm: Vector3
---@field New fun(x?: number, y?: number, z?: number): Vector3
---@field Copy fun(self: Vector3): Vector3
---@field Dot fun(a: Vector3, b: Vector3): number
---@field Lerp fun(a: Vector3, b: Vector3, fraction: number): Vector3
---@field Length fun(self: Vector3): number
---@field LengthSquared fun(self: Vector3): number
---@field Normalized fun(self: Vector3): Vector3
---@field Distance fun(a: Vector3, b: Vector3): number
---@field Angle fun(a: Vector3, b: Vector3): number
---@field Cross fun(a: Vector3, b: Vector3): Vector3
---@field ProjectOnPlane fun(self: Vector3, normal: Vector3): Vector3
Vector3 = {}

---@class Vector4
---@field x number
---@field y number
---@field z number
---@field w number
---@operator add(Vector4): Vector4
---@operator sub(Vector4): Vector4
---@operator mul(number|Vector4): Vector4
---@operator div(number): Vector4
---@operator unm: Vector4
---@field New fun(x?: number, y?: number, z?: number, w?: number): Vector4
---@field Copy fun(self: Vector4): Vector4
---@field Dot fun(a: Vector4, b: Vector4): number
---@field Lerp fun(a: Vector4, b: Vector4, fraction: number): Vector4
---@field Length fun(self: Vector4): number
---@field LengthSquared fun(self: Vector4): number
---@field Normalized fun(self: Vector4): Vector4
---@field Distance fun(a: Vector4, b: Vector4): number
---@field Angle fun(a: Vector4, b: Vector4): number
Vector4 = {}

---@class Color
---@field r number
---@field g number
---@field b number
---@field a number
---@operator add(Color): Color
---@operator sub(Color): Color
---@operator mul(number|Color): Color
---@operator div(number): Color
---@operator unm: Color
---@field New fun(r?: number, g?: number, b?: number, a?: number): Color
---@field Copy fun(self: Color): Color
---@field Dot fun(a: Color, b: Color): number
---@field Lerp fun(a: Color, b: Color, fraction: number): Color
Color = {}

---@class Quaternion
---@field x number
---@field y number
---@field z number
---@field w number
---@operator mul(Quaternion): Quaternion
---@operator mul(Vector3): Vector3
---@field New fun(x?: number, y?: number, z?: number, w?: number): Quaternion
---@field Copy fun(self: Quaternion): Quaternion
---@field Dot fun(a: Quaternion, b: Quaternion): number
---@field Lerp fun(a: Quaternion, b: Quaternion, fraction: number): Quaternion
---@field Unit fun(self: Quaternion): Quaternion
---@field Inverse fun(self: Quaternion): Quaternion
---@field AngleAxis fun(degrees: number, axis: Vector3): Quaternion
---@field Euler fun(x: number, y: number, z: number): Quaternion
---@field Look fun(forward: Vector3, up?: Vector3): Quaternion
---@field FromTo fun(from: Vector3, to: Vector3): Quaternion
---@field ToEuler fun(self: Quaternion): Vector3
---@field Angle fun(a: Quaternion, b: Quaternion): number
---@field Slerp fun(a: Quaternion, b: Quaternion, fraction: number): Quaternion
Quaternion = {}
