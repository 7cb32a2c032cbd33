namespace Scripting.Tests;

/// <summary>Ordinary scripts that some versions of LuaJIT compile wrongly. Each counts its wrong results.</summary>
public sealed class CompiledCodeTests : ScriptTest
{
    [Theory]
    [InlineData("The length of a list with two names", """
        local list, wrong = {}, 0
        local bag = { list = list }
        for i = 1, 1000 do
          local before = #list
          table.insert(bag.list, i)
          if #list ~= before + 1 then wrong = wrong + 1 end
        end
        return wrong
        """)]
    [InlineData("A field that was constant in the last table and differs in the next", """
        local door, opened = { open = false }, 0
        for i = 1, 2000 do
          if door.open then opened = opened + 1 end
          if i % 2 == 1 then door = { open = true } else door = { open = false } end
        end
        return 1000 - opened
        """)]
    [InlineData("A variable of an outer function that has ended", """
        local sets, wrong = {}, 0
        for n = 1, 40 do
          local calls = ("place({ x = 0 }) "):rep(150 + n)
          local place, get = loadstring("local position local function place(p) position = p end " .. calls
            .. "return place, function() return position end")()
          sets[n] = { place, get }
        end
        for round = 1, 200 do
          for _, s in ipairs(sets) do pcall(s[1], { x = round, y = 1, z = 2 }) end
          for k = 1, 10 do
            local junk = {}
            for i = 1, 200 do junk[i] = { x = i, y = k, z = 0 } end
            for _, s in ipairs(sets) do
              if s[2]().x ~= round then wrong = wrong + 1 end
            end
          end
        end
        return wrong
        """)]
    [InlineData("Nested loops in a function that isn't called by a script", """
        local units, wrong = {}, 0
        for i = 1, 8 do units["u" .. i] = { buffs = { fire = 1, ice = 2, wind = 3 } } end
        ;("x"):rep(100000):gsub(".", function()
          local count = 0
          for _, unit in pairs(units) do
            for name, time in pairs(unit.buffs) do unit.buffs[name] = time + 1 end
            count = count + 1
          end
          if count ~= 8 then wrong = wrong + 1 end
        end)
        return wrong
        """)]
    [InlineData("table.foreach in a function that isn't called by a script", """
        local units, wrong = {}, 0
        for i = 1, 8 do units["u" .. i] = { fire = 1, ice = 2, wind = 3 } end
        ;("x"):rep(100000):gsub(".", function()
          local count = 0
          table.foreach(units, function(_, buffs)
            table.foreach(buffs, function(name, time) buffs[name] = time + 1 end)
            count = count + 1
          end)
          if count ~= 8 then wrong = wrong + 1 end
        end)
        return wrong
        """)]
    public void Scripts_stay_right_when_they_run_often(string what, string script)
    {
        Assert.Equal((what, 0.0), (what, Run(script)));
        // Many games begin with this call, and so does the end of a hook.
        Run("jit.on()");
        State.SetCallHook(static (_, _) => { });
        State.SetCallHook(null);
        Assert.Equal((what, 0.0), (what, Run(script)));
    }

    [Theory]
    [InlineData("LuaJIT 2.1.0-beta3", false)]
    [InlineData("LuaJIT 2.1.1693350652", false)]
    [InlineData("LuaJIT 2.1.1703358377", true)]
    [InlineData("LuaJIT 2.1.ROLLING", true)]
    public void Only_versions_with_the_last_fix_may_compile(string version, bool mayCompile) => Assert.Equal(mayCompile, LuaLibrary.CompilesRightly(version));
}
