/*
 * Checks that an assignment such as c.Position.x = 5 reaches the object that returned the copy, or
 * fails with a message that fits the cause. The constructor starts the state and gives scripts one
 * Counter, both as c and inside the table holder. Two theories cover the writes that succeed and
 * those that fail. The facts check that plain tables see unchanged accesses and that a script full
 * of variables still runs.
 */
namespace Scripting.Tests;

/// <summary>Assignments to a field of a value that C# has returned as a copy.</summary>
public sealed class ValueWriteTests : ScriptTest
{
    public ValueWriteTests()
    {
        State.Start();
        State["c"] = new Counter();
        // A plain table around the same counter, for paths that begin in a table; some cases add
        // fields or a metatable to it.
        Run("holder = { c = c }");
    }

    /// <summary>
    /// A copy kept in a local stays separate, so p.x = 5 leaves c.Position.x at 0. Text in strings
    /// and comments must stay untouched: the long string after # has 18 characters. When the right
    /// side itself sets y to 3, the later write of x must keep it, which gives 4 * 10 + 3 = 43.
    /// </summary>
    [Theory]
    [InlineData("c.Position.x = 5 return c.Position.x", 5.0)]
    [InlineData("c.Position . --[[ the height ]] y\n= 5 return c.Position.y", 5.0)]
    [InlineData("c.Position.x, c.Position.y = 3, 4 return c.Position.x * 10 + c.Position.y", 34.0)]
    [InlineData("holder.c.Position['x'] = 5 return c.Position.x", 5.0)]
    [InlineData("local function get() return c end get().Position.x = 5 return c.Position.x", 5.0)]
    [InlineData("c.Tint.g = 0.5 return c.Tint.g", 0.5)]
    [InlineData("c.Span.End = 7 return c.Span.End", 7.0)]
    [InlineData("c.Path[1].x = 5 return c.Path[1].x", 5.0)]
    [InlineData("c.Path[1] = Vector3.New(5) return c.Path[1].x", 5.0)]
    [InlineData("local path = c.Path path[0].x = 5 return path[0].x - c.Path[0].x", 5.0)]
    [InlineData("local p = c.Position p.x = 5 return c.Position.x", 0.0)]
    [InlineData("loadstring('c.Position.x = 5')() return c.Position.x", 5.0)]
    [InlineData("local parts = { 'c.Position', '.x = 5' } load(function() return table.remove(parts, 1) end)() return c.Position.x", 5.0)]
    [InlineData("holder.Position = { x = 1 } local p = holder.Position holder.Position.x = 5 return p.x", 5.0)]
    [InlineData("holder.get = function(self) return self end holder:get().x = 5 return holder.x", 5.0)]
    [InlineData("setfenv(function() c.Position.x = 5 end, { c = c })() return c.Position.x", 5.0)]
    [InlineData("local a = ... c.Position.x = #[==[ c.Position.x = 1 ]==] return c.Position.x", 18.0)]
    [InlineData("(function() c.Position.x = 5 end)() return c.Position.x", 5.0)]
    [InlineData("do (c).Position.x = 5 end return c.Position.x", 5.0)]
    [InlineData("\uFEFF#!lua\nc.Position.x = 5 return c.Position.x", 5.0)]
    [InlineData("local i, name = 1, 'y' c.Path[i][name] = 5 return c.Path[1].y", 5.0)]
    [InlineData("Engine.SceneEnvironment.AmbientLight.r = 0.25 return Engine.SceneEnvironment.AmbientLight.r", 0.25)]
    [InlineData("c.Position.x = (function() c.Position.y = 3 return 4 end)() return c.Position.x * 10 + c.Position.y", 43.0)]
    public void They_reach_the_object(string code, double result) => Assert.Equal(result, Run(code));

    /// <summary>
    /// Start has no setter, Position accepts finite numbers only, and the result of a method has no
    /// place to be written back to. For nil values and errors raised at level 2, the script must
    /// still see the usual message with its own line.
    /// </summary>
    [Theory]
    [InlineData("c.Position.q = 5", "'Vector3' has no variable 'q' that can be written")]
    [InlineData("c.Position.x = 0 / 0", "bad argument #1 to 'Position' (finite numbers expected)")]
    [InlineData("c.Start.x = 5", "'Scripting.Tests.Counter' has no variable 'Start' that can be written")]
    [InlineData("c:GetPosition().x = 5", "GetPosition returns a copy, which nobody else would see change: keep it in a variable, and pass it on when it is complete")]
    [InlineData("holder.Position.x = 5", "attempt to index field 'Position' (a nil value)")]
    [InlineData("c.GetPosition(c).x = 5", "GetPosition returns a copy, which nobody else would see change: keep it in a variable, and pass it on when it is complete")]
    [InlineData("local lost lost.Position.x = 5", "attempt to index local 'lost' (a nil value)")]
    [InlineData("setmetatable(holder, { __index = function(_, name) error('no ' .. name, 2) end }) holder.Position.x = 5", "no Position")]
    [InlineData("holder.get = function() error('not now', 2) end holder:get().x = 5", "not now")]
    public void Or_they_fail(string code, string message) => Assert.Equal($"test:1: {message}", Fail(code));

    /// <summary>Tables and their metatables see the same steps, in the same order and on the same lines, as with names that no C# value has.</summary>
    [Fact]
    public void Tables_notice_nothing()
    {
        // Each metamethod returns t, so the chains can go on, and records its step through note.
        // There, level 1 is note itself, 2 the metamethod and 3 the code that triggered it, whose
        // line is recorded. The statement is spread over several lines so that a shifted line
        // number shows.
        const string code = """
            local seen, t = {}
            local function note(what)
              seen[#seen + 1] = what .. debug.getinfo(3, "l").currentline
            end
            t = setmetatable({}, {
              __index = function(_, name) note("get " .. tostring(name)) return t end,
              __newindex = function(_, name) note("set " .. name) end,
              __call = function() note("call") return t end,
            })
            t.a
              .Position[t.key and 1]
              .x, t.b
              :find(t.c).x =
              t.d
            t.Position.x = 1
            return table.concat(seen, " ")
            """;
        // Running the script under names that no C# value has gives the expected record. The names
        // in that record are then turned back, so that both can be compared as strings.
        var plain = code.Replace("Position", "Place", StringComparison.Ordinal).Replace(".x", ".other", StringComparison.Ordinal);
        var seen = Assert.IsType<string>(Run(plain)).Replace("Place", "Position", StringComparison.Ordinal).Replace("other", "x", StringComparison.Ordinal);
        Assert.Equal(seen, Run(code));
    }

    /// <summary>The added function needs room for a variable.</summary>
    [Fact]
    public void A_script_may_have_as_many_variables_as_Lua_allows()
    {
        // Lua allows 200 local variables in a function, and v0 to v199 use them all. The result is
        // 199 + 5 = 204.
        var variables = string.Join(' ', Enumerable.Range(0, 200).Select(i => $"local v{i} = {i}"));
        Assert.Equal(204.0, Run($"{variables} c.Position.x = 5 return v199 + c.Position.x"));
    }
}
