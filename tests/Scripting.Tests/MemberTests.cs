namespace Scripting.Tests;

public sealed class MemberTests : ScriptTest
{
    private readonly Counter counter = new(5);

    public MemberTests()
    {
        State.Start();
        State["c"] = counter;
        State["special"] = new SpecialCounter();
        State["hidden"] = new HiddenCounter();
        Run("Counter, Span = Samples.Counter, Samples.Span");
    }

    [Theory]
    [InlineData("c.Value", 5.0)]
    [InlineData("Counter.New(7).Value", 7.0)]
    [InlineData("Counter.New().Value", 0.0)]
    [InlineData("Counter.Limit", 100.0)]
    [InlineData("Counter.Twice(4)", 8.0)]
    [InlineData("Counter.Shade.Dark", 5.0)]
    [InlineData("(function() local sum = 0 for _, value in pairs(Samples.Mood) do sum = sum + (tonumber(value) or 0) end return sum end)()", 3.0)]
    [InlineData("Counter.Shade.IntToEnum(1) == Counter.Shade.Light", true)]
    [InlineData("c.Secret", null)]
    [InlineData("c:Kind(true)", "bool")]
    [InlineData("c:Kind(1)", "float")]
    [InlineData("c:Kind(1LL)", "long")]
    [InlineData("c:Kind(Vector3.New())", "vector")]
    [InlineData("c:Kind(print)", "function")]
    [InlineData("c:Kind('a')", "other a")]
    [InlineData("special:Kind('a')", "text")]
    [InlineData("special:Kind(1)", "float")]
    [InlineData("hidden:Kind('a')", "text")]
    [InlineData("Samples.SpecialCounter.New().Value", 0.0)]
    [InlineData("c:Turn(5, 0 / 0)", 5.0)]
    [InlineData("c:Turn(5, 1 / 0, nil)", 5.0)]
    [InlineData("c:Turn(5, 1, print)", 6.0)]
    [InlineData("c:TitleOf(nil)", "none")]
    [InlineData("c:Join('a')", "a")]
    [InlineData("c:Join('a', '+', 1, 'b')", "a+1+b")]
    [InlineData("select('#', c:Split(5))", 3.0)]
    [InlineData("select(2, c:Split(5, nil, nil))", 2.0)]
    [InlineData("select(3, c:Split(5)).x", 1.0)]
    [InlineData("c:Sum({1, 2, 3})", 6.0)]
    [InlineData("c:NameOf(Counter)", "Counter")]
    [InlineData("c:NameOf(typeof(c))", "Counter")]
    [InlineData("c:Ask(function(n, s) return n * #s + 0.9 end)", 3.0)]
    [InlineData("c:Ask(function() end)", 0.0)]
    [InlineData("c.Span.Length", 1.0)]
    [InlineData("Span.New(1, 4).Length", 3.0)]
    [InlineData("Span.New(1, 4) == Span.New(1, 4)", true)]
    [InlineData("#c.Names", 2.0)]
    [InlineData("c.Names[1]", "b")]
    [InlineData("c.Names.Count", 2.0)]
    [InlineData("c.Names.Nothing", null)]
    [InlineData("c.Ages.ann", 7.0)]
    [InlineData("c.Ages.bob", null)]
    [InlineData("c.Chain.Count", 2.0)]
    [InlineData("c:Add(2)", 7.0)]
    [InlineData("special.label", "none")]
    [InlineData("c:Next('ab')", "b")]
    [InlineData("tostring(Counter)", "Scripting.Tests.Counter")]
    [InlineData("c == c.Changed", false)]
    public void Members_are_found_by_name_and_arguments(string code, object? result) => Assert.Equal(result, Run("return " + code));

    [Theory]
    [InlineData("c.Position = Vector3.New(1, 2, 3) + c.Position return c.Position.y", 2.0)]
    [InlineData("c.Position = { x = 4, y = 0, z = 0 } return c.Position.x", 4.0)]
    [InlineData("c.Tint = Color.New(1, 0, 0) return c.Tint.a", 1.0)]
    [InlineData("c.Tint = { r = 1, g = 0, b = 0 } return c.Tint.a", 1.0)]
    [InlineData("c.Shade = 5 return c.Shade == Counter.Shade.Dark", true)]
    [InlineData("c.Layers = 2 ^ 32 - 1 return c.Layers", 4294967295.0)]
    [InlineData("c.Long = 2 ^ 53 - 1 return c.Long", 9007199254740991.0)]
    [InlineData("c.Long = 9007199254740993LL return tostring(c.Long)", "9007199254740993LL")]
    [InlineData("c.Long = -9007199254740993LL return tostring(c.Long)", "-9007199254740993LL")]
    [InlineData("c.Unsigned = 18446744073709551615ULL return tostring(c.Unsigned)", "18446744073709551615ULL")]
    [InlineData("c.Value = 2.9 return c.Value", 2.0)]
    [InlineData("c.Text = 'ä中' return #c.Text", 5.0)]
    [InlineData("c.Text = 12 return c.Text", "12")]
    [InlineData("c.Text = ('勇者'):sub(1, 4) return c.Text", "勇\ufffd")]
    [InlineData("return c:Join('勇者', ' ', ('勇者'):sub(1, 4))", "勇者 勇\ufffd")]
    [InlineData("c.Value = 1 / 0 return c.Value", 2147483647.0)]
    [InlineData("c.Value = 0 / 0 return c.Value", 0.0)]
    [InlineData("c.Long = -1 / 0 return tostring(c.Long)", "-9223372036854775808LL")]
    [InlineData("c.Tint = { r = 1, g = 1 / 0, b = 0 / 0 } return c.Tint.g", double.PositiveInfinity)]
    [InlineData("c.Text = nil return c.Text", null)]
    [InlineData("c.Bytes = '\\0\\255' return c.Bytes == '\\0\\255'", true)]
    [InlineData("c.Perhaps = 3 local had = c.Perhaps c.Perhaps = nil return had + (c.Perhaps or 10)", 13.0)]
    [InlineData("c.Rule = function(n) return n + 1 end return c.Rule(4)", 5.0)]
    [InlineData("c.Rule = print c.Rule = nil return c.Rule", null)]
    [InlineData("c:Greeter('ann')() return c.Text", "hello ann")]
    [InlineData("local s = c.Span s.End = 9 s:Move(1) return s.End * 10 + c.Span.End", 102.0)]
    [InlineData("c.label = 'big' return c.label", "BIG")]
    [InlineData("c.Names[0] = 'z' local t = '' for i, name in iter(c.Names) do t = t .. i .. name end return t", "0z1b")]
    [InlineData("c.Ages.bob = 9 c.Ages.ann = nil local t = '' for name, age in iter(c.Ages) do t = t .. name .. age end return t", "bob9")]
    [InlineData("local t = 0 for i, number in iter(c.Chain) do t = t * 10 + number + i end return t", 46.0)]
    [InlineData("Counter.Made = 50 Counter.New() return Counter.Made", 51.0)]
    [InlineData("local t = { 1, 2, 3, 4, 5 } c:KeepEven(t) return table.concat(t, ' ')", "2 4 2")]
    [InlineData("local t = {} t[c.Names] = 1 return t[c.Names]", 1.0)]
    public void Properties_keep_what_scripts_give_them(string code, object? result) => Assert.Equal(result, Run(code));

    [Theory]
    [InlineData("true")]
    [InlineData("'text'")]
    [InlineData("'\\255 no text'")]
    [InlineData("{ 1 }")]
    [InlineData("print")]
    [InlineData("coroutine.create(print)")]
    [InlineData("Vector3.New(1, 2, 3)")]
    [InlineData("5000000000000000001LL")]
    [InlineData("io.stdout")]
    [InlineData("('勇者'):sub(1, 4)")]
    [InlineData("c")]
    public void Any_value_round_trips(string value) =>
        Assert.Equal(true, Run($"local value = {value} c.Anything = value return rawequal(c.Anything, value) or c.Anything == value"));

    [Fact]
    public void Scripts_subscribe_to_events_and_unsubscribe()
    {
        Run("""
            heard = 0
            function hear(value) heard = heard + value end
            c.Changed = c.Changed + hear
            c.Changed = c.Changed + hear
            Counter.AnyChanged = Counter.AnyChanged + hear
            c.Value = 1
            c.Changed = c.Changed - hear
            c.Value = 10
            Counter.AnyChanged = Counter.AnyChanged - hear
            c.Changed = c.Changed - hear
            c.Value = 100
            """);
        Assert.Equal(23.0, State["heard"]);
        const string misuse = "The event 'Scripting.Tests.Counter.Changed' can only appear on the left hand side of += or -= when used outside of the type 'Scripting.Tests.Counter'";
        foreach (var code in (string[])["c.Changed(1)", "return c.Changed.Method", "c.Changed = hear", "c.Changed = Counter.AnyChanged + hear"])
            Assert.Equal($"test:1: {misuse}", Fail(code));
    }

    [Fact]
    public void A_setter_can_call_back_into_scripts_that_call_setters_again()
    {
        Run("""
            depth = 0
            c.Changed = c.Changed + function(value)
              depth = depth + 1
              local inner = coroutine.wrap(function()
                if value > 0 then c.Value = value - 1 end
                return c.Position.x
              end)
              local x = inner()
              depth = depth + x
            end
            c.Value = 60
            """);
        Assert.Equal(61.0, State["depth"]);
        Assert.Equal(0, counter.Value);
        Assert.Contains("stack overflow", Fail("c.Value = 100000"));
        Assert.Equal(6.0, Run("c.Value = 5 return c.Value + 6"));
    }

    [Fact]
    public void The_host_reads_and_writes_tables()
    {
        Run("data = { levels = { { name = 'a' }, { name = 'b' } } }");
        var levels = State.FindTable("data.levels");
        Assert.Equal(2, levels.Length);
        Assert.Equal("b", levels.Get<ScriptTable>(2).Get<string>("name"));
        Assert.Equal("field 'name': number expected, got string", Assert.Throws<ScriptException>(() => levels.Get<ScriptTable>(1).Get<int>("name")).Message);
        levels[3] = "c";
        Assert.Equal("c", Run("return data.levels[3]"));
        Assert.Equal("Lua table data.nothing not exists", Assert.Throws<ScriptException>(() => State.FindTable("data.nothing")).Message);
        Assert.Null(State.FindFunction("data.nothing"));
    }

    [Fact]
    public void A_function_of_the_host_traverses_tables()
    {
        State.SetFunction("join", static stack =>
        {
            var text = "";
            stack.PushNil();
            while (stack.Next(1))
            {
                text += $"{stack.String(stack.Count - 1)}={stack.String(stack.Count)} ";
                stack.Pop();
            }
            stack.Push(text);
            return 1;
        });
        Assert.Equal("1=a 2=b 3=7 x=y ", Run("return join({ 'a', 'b', 7, x = 'y' })"));
    }

    [Theory]
    [InlineData("reflect('Scripting.Tests.Library').Main:Lend('x') ~= nil", true)]
    [InlineData("typeof(reflect('Scripting.Tests.Library').Main) == reflect('Scripting.Tests.Library')", true)]
    [InlineData("reflect('Scripting.Tests.Library').Main.Secret", null)]
    [InlineData("reflect('Scripting.Tests.Library').Main.Convert", null)]
    [InlineData("reflect('Scripting.Tests.Library').Main:Lend('x').Title", null)]
    [InlineData("reflect('Scripting.Tests.Library').Main.Kind == reflect('Scripting.Tests.Library')", true)]
    [InlineData("tostring(Samples.Text.Builder.New():Append('a'):Append(1))", "a1")]
    [InlineData("Samples.Text.Builder.Clear", null)]
    [InlineData("(function(list) list:Add(5) list[0] = list[0] + 1 return list[0] * #list end)(Samples.List_int.New())", 6.0)]
    [InlineData("Samples.Shelf_Book.Instance.KindOfBooks", "Book")]
    [InlineData("Samples.Twin.New().Name", "second")]
    [InlineData("Samples.Twin.Brother.Name", "first")]
    [InlineData("Samples.Rare", null)]
    [InlineData("require('Samples.Rare').New().Value + Samples.Rare.New().Value", 2.0)]
    public void Types_have_the_names_that_their_attributes_give(string code, object? result) => Assert.Equal(result, Run("return " + code));

    [Fact]
    public void A_delegate_type_binds_a_function_to_its_self()
    {
        Run("""
            me = { heard = "" }
            function me:hear(text) self.heard = self.heard .. text end
            local callback = Samples.Action_string(me.hear, me)
            callback("a")
            assert(callback == Samples.Action_string(me.hear, me) and callback ~= Samples.Action_string(me.hear))
            local all = {}
            for _, self in ipairs({ 1, 2, "1", true, false }) do all[#all + 1] = Samples.Action_string(me.hear, self) end
            for i, one in ipairs(all) do for j, other in ipairs(all) do assert((one == other) == (i == j)) end end
            assert(all[2] == Samples.Action_string(me.hear, 2))
            c.Anything = callback
            """);
        ((Action<string>)counter.Anything!)("b");
        Assert.Equal("ab", Run("return me.heard"));
    }

    [Fact]
    public void Every_class_can_be_built()
    {
        foreach (var path in ScriptCatalog.Paths)
            Run($"local class = package.preload['{path}'] and require('{path}') or {path} assert(class.NoSuchMember == nil)");
    }
}
