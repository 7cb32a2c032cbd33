namespace Scripting.Tests;

public sealed class ErrorTests : ScriptTest
{
    public ErrorTests()
    {
        State.Start();
        State["c"] = new Counter(5);
        State["gone"] = Gone();
        Run("Counter = Samples.Counter");
    }

    private static GameObject Gone()
    {
        var gone = new GameObject("gone");
        EngineObject.DestroyNow(gone);
        return gone;
    }

    [Theory]
    [InlineData("c:Kind()", "invalid arguments to method: Scripting.Tests.Counter.Kind")]
    [InlineData("c:Throw()", "invalid arguments to method: Scripting.Tests.Counter.Throw")]
    [InlineData("Engine.GameObject('a')", "attempt to call 'Engine.GameObject' (a table value)")]
    [InlineData("Counter.New(1, 2)", "invalid arguments to ctor method: Scripting.Tests.Counter.New")]
    [InlineData("Counter.New({})", "bad argument #1 to 'New' (number expected, got table)")]
    [InlineData("Counter.Twice('x')", "bad argument #1 to 'Twice' (number expected, got string)")]
    [InlineData("c:Throw(nil)", "bad argument #1 to 'Throw' (string expected, got nil)")]
    [InlineData("c:NameOf(Samples.Countr)", "bad argument #1 to 'NameOf' (class expected, got nil: some exist only after require, see script-api.lua)")]
    [InlineData("c:NameOf(c)", "bad argument #1 to 'NameOf' (class expected, got Counter)")]
    [InlineData("c:Ask(c.Missing)", "bad argument #1 to 'Ask' (function expected, got nil)")]
    [InlineData("c:Sum(nil)", "bad argument #1 to 'Sum' (table expected, got nil)")]
    [InlineData("c.Changed = c.Changed + c.Missing", "bad argument #1 to 'Changed' (function expected, got nil)")]
    [InlineData("c:Turn(1 / 0, 1)", "bad argument #1 to 'Turn' (finite number expected, got infinity)")]
    [InlineData("c:Turn(1e300, 1)", "bad argument #1 to 'Turn' (finite number expected, got infinity)")]
    [InlineData("c:Turn(0 / 0, 1)", "bad argument #1 to 'Turn' (number expected, got NaN)")]
    [InlineData("c.Position = Vector3.New(0 / 0, 1, 1)", "bad argument #1 to 'Position' (finite numbers expected)")]
    [InlineData("c:TitleOf()", "invalid arguments to method: Scripting.Tests.Counter.TitleOf")]
    [InlineData("Counter.Mad = 1", "'Scripting.Tests.Counter' has no variable 'Mad' that can be written")]
    [InlineData("Samples.SpecialCounter.Mad = 1", "'Scripting.Tests.SpecialCounter' has no variable 'Mad' that can be written")]
    [InlineData("iter(nil)", "bad argument #1 to 'iter' (collection expected, got nil)")]
    [InlineData("Time.Scale = 0 / 0", "bad argument #1 to 'Scale' (number expected, got NaN)")]
    [InlineData("Time.DeltaTime = 1", "'Engine.Time' has no variable 'DeltaTime' that can be written")]
    [InlineData("Wait.Run(5)", "bad argument #1 to 'Run' (function expected, got number)")]
    [InlineData("table.foreach({}, nil)", "bad argument #2 to 'foreach' (function expected, got nil)")]
    [InlineData("error(select(2, coroutine.resume(coroutine.create(function() Wait.For(5) end))), 0)", "bad argument #1 to 'For' (wait object expected, got number)")]
    [InlineData("c:Sum({ 1, {} })", "bad argument #1 to 'Sum' (item 2: number expected, got table)")]
    [InlineData("c:Ask(5)", "bad argument #1 to 'Ask' (function expected, got number)")]
    [InlineData("c.Position = 5", "bad argument #1 to 'Position' (Vector3 expected, got number)")]
    [InlineData("c.Position = {}", "bad argument #1 to 'Position' (Vector3 expected, got a table without x)")]
    [InlineData("c.ReadOnly = 1", "'Scripting.Tests.Counter' has no variable 'ReadOnly' that can be written")]
    [InlineData("c.Missing = 1", "'Scripting.Tests.Counter' has no variable 'Missing' that can be written")]
    [InlineData("Counter.Throw(nil, 'x')", "attempt to index Throw on a nil value")]
    [InlineData("Counter.Throw({}, 'x')", "bad self to 'Throw' (Scripting.Tests.Counter expected, got table)")]
    [InlineData("Engine.GameObject.Find({})", "bad argument #1 to 'Find' (string expected, got table)")]
    [InlineData("Engine.GameObject.New('x', Engine.Camera, Engine.BoxCollider)", "bad argument #3 to 'New' (class expected, got nil: some exist only after require, see script-api.lua)")]
    [InlineData("c:Throw('broken')", "broken")]
    [InlineData("c.Names[7] = 'x'", "Index was out of range. Must be non-negative and less than the size of the collection. (Parameter 'index')")]
    [InlineData("local t = { f = c.Throw } t.f(c, 'deep')", "deep")]
    [InlineData("c:Ask(function() error('inner') end)", "inner")]
    [InlineData("c:Ask(function() return {} end)", "bad result #1 of a script function (number expected, got table)")]
    [InlineData("reflect('System.Diagnostics.Process')", "type 'System.Diagnostics.Process' is not open to scripts")]
    public void Errors_say_what_and_where(string code, string message) => Assert.Equal($"test:1: {message}", Fail(code));

    [Fact]
    public void An_overloaded_function_lists_what_it_takes_and_got()
    {
        State["thing"] = new GameObject("thing");
        Run("gone = Engine.GameObject.New('gone') Engine.EngineObject.DestroyNow(gone)");
        Assert.StartsWith(
            "test:1: invalid arguments to method: Scripting.Tests.Counter.Pick\n\tit takes (string, number?) or (boolean), not (GameObject, nil, a destroyed object)\nstack traceback:",
            Assert.Throws<ScriptException>(() => Run("c:Pick(thing, nil, gone)")).Message);
    }

    [Fact]
    public void Whoever_catches_an_error_gets_its_value_even_through_CSharp()
    {
        Assert.Equal(7.0, Run("local _, thrown = pcall(c.Ask, c, function() error({ code = 7 }) end) return thrown.code"));
        Run("failure = { code = 7 }");
        Assert.StartsWith("{ code = 7 }\nstack traceback:\n\ttest:1:", Assert.Throws<ScriptException>(() => Run("error(failure)")).Message);
        Assert.Contains("test:2:", Assert.Throws<ScriptException>(() => Run("\nerror(failure)")).Message);
    }

    [Fact]
    public void A_destroyed_object_is_null()
    {
        Assert.Null(State["gone"]);
        var thing = new GameObject("thing");
        State["thing"] = thing;
        Run("name = thing.Name");
        EngineObject.DestroyNow(thing);
        Assert.Equal(true, Run("return is_null(thing) and is_null(nil) and not is_null(c)"));
        Assert.Equal("test:1: attempt to index Name on a nil value (a destroyed object)", Fail("return thing.Name"));
        Assert.Equal("test:1: attempt to index SetActive on a nil value (a destroyed object)", Fail("thing:SetActive(true)"));
        Run("c.Anything = thing local other = Engine.GameObject.New('other') other.Name = nil assert(other.Name == '')");
        Assert.Equal(true, Run("return c.Anything == nil"));
    }

    [Fact]
    public void An_error_has_its_traceback_and_its_cause()
    {
        Run("function fail() c:Throw('broken') end");
        var error = Assert.Throws<ScriptException>(() => Run("c:Ask(function() fail() end)"));
        Assert.Contains("test:1: broken\nstack traceback:", error.Message);
        Assert.Contains("in function 'fail'", error.Message);
        Assert.Single(error.Message.Split("stack traceback:").Skip(1));
        Assert.IsType<InvalidOperationException>(error.InnerException);
    }

    [Theory]
    [InlineData("debug.traceback('why')", "why\nstack traceback:\n\ttest:1: in function 'f'\n\ttest:1: in main chunk")]
    [InlineData("debug.traceback()", "stack traceback:\n\ttest:1: in function 'f'\n\ttest:1: in main chunk")]
    [InlineData("debug.traceback('why', 2)", "why\nstack traceback:\n\ttest:1: in main chunk")]
    [InlineData("debug.traceback(coroutine.create(print))", "stack traceback:")]
    [InlineData("debug.traceback(7)", "7\nstack traceback:\n\ttest:1: in function 'f'\n\ttest:1: in main chunk")]
    [InlineData("debug.traceback(c) == c and 'itself'", "itself")]
    public void A_scripts_own_traceback_has_its_frames_only(string call, string expected) =>
        Assert.Equal(expected, Run($"local function f() local text = {call} return text end local text = f() return text"));

    [Fact]
    public void Scripts_can_catch_errors_of_both_sides() => Assert.Equal(
        "test:2: broken|test:3: inner",
        Run("""
            local _, first = pcall(function()
              c:Throw('broken') end)
            local _, second = pcall(c.Ask, c, function() error('inner') end)
            return first .. "|" .. second:match("[^\n]*")
            """));

    /// <summary>The stack may run out in Lua, in C# or anywhere between.</summary>
    [Theory]
    [InlineData("return 1 + f(n + 1)")]
    [InlineData("c.Text = 'x' .. n return 1 + f(n + 1)")]
    [InlineData("c.Position = c.Position return #c:Join('a', '-', 1, 2, 3, 4, 5, 6, 7, 8, 9, 10) + f(n + 1)")]
    [InlineData("return n % 50 == 0 and c:Ask(function() return f(n + 1) end) + 1 or 1 + f(n + 1)")]
    public void Endless_recursion_is_an_error_like_any_other(string body) =>
        Assert.Matches("stack overflow|error in error handling", Recurse(body));

    /// <summary>Each level takes some of the program's own stack, which must not run out.</summary>
    [Theory]
    [InlineData("return 1 + coroutine.wrap(f)(n + 1)")]
    [InlineData("local done, result = coroutine.resume(coroutine.create(f), n + 1) return done and 1 + result or error(result, 0)")]
    [InlineData("return #('x'):gsub('x', function() return f(n + 1) end)")]
    [InlineData("return #('x'):gsub('x', setmetatable({}, { __index = function() return f(n + 1) end }))")]
    [InlineData("return c:Ask(function() return coroutine.wrap(function() return #('x'):gsub('x', f) end)() end)")]
    public void Endless_recursion_through_coroutines_and_callbacks_names_its_place(string body) =>
        Assert.StartsWith("test:1: stack overflow", Recurse(body));

    private string Recurse(string body)
    {
        Run($"function f(n) {body} end");
        var error = Assert.Throws<ScriptException>(() => Run("f(1)")).Message;
        Assert.Equal(5.0, Run("return c.Value"));
        return error;
    }

    [Fact]
    public void Endless_recursion_that_catches_its_errors_and_branches_comes_to_an_end()
    {
        Assert.Equal("test:1: stack overflow: functions call each other without end", Fail("function f() Wait.Run(f) Wait.Run(f) end f()"));
        Assert.NotEmpty(TakeErrors());
        Assert.Equal(2.0, Run("return coroutine.wrap(function() return 2 end)()"));
    }

    [Fact]
    public void An_error_that_recurs_in_every_frame_is_logged_once_for_each_of_its_texts()
    {
        Run("""
            n = 0
            UpdateBeat:Add(function() c.Nothing = 1 end)
            UpdateBeat:Add(function() n = n + 1 error('item ' .. n .. ' is missing') end)
            """);
        for (var i = 0; i < 12; i++)
        {
            State.StepUpdate(0.1f, 0.1f);
            Frame.Run();
        }
        var errors = TakeErrors();
        Assert.Single(errors, error => error.Contains("'Nothing'", StringComparison.Ordinal));
        Assert.Equal(10, errors.Count(error => error.Contains("is missing", StringComparison.Ordinal)));
    }

    [Fact]
    public void An_error_in_a_finaliser_is_logged_wherever_it_comes_up()
    {
        Run("""
            for i = 1, 3 do
              getmetatable(newproxy(true)).__gc = function() error('last words') end
              require('ffi').gc(require('ffi').new('int[1]'), function() c:Throw('last call') end)
            end
            """);
        // Only C# asks for memory here, outside any protected call.
        for (var i = 0; i < 100_000; i++)
            State["text"] = $"text {i}";
        var errors = TakeErrors();
        Assert.Equal(3, errors.Count(error => error.StartsWith("test:2: last words", StringComparison.Ordinal)));
        Assert.Equal(3, errors.Count(error => error.Contains("last call", StringComparison.Ordinal)));
    }
}
