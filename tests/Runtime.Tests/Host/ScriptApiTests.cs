using Scripting;

namespace Runtime.Tests.Host;

/// <summary>Compares what scripts find in the client with the list of names that the games' scripts count on.</summary>
public sealed class ScriptApiTests : HostTest
{
    [Fact]
    public void Every_class_of_the_list_that_is_open_has_its_name()
    {
        Play("");
        var listed = File.ReadAllLines(Path.Join(AppContext.BaseDirectory, "script-api.txt"));
        var existing = typeof(GameRoot).Assembly.GetTypes().Where(type => type.IsDefined(typeof(ScriptTypeAttribute), inherit: false)).Select(type => type.Name).ToHashSet();
        var missing = listed.Where(name => Lua($"""
            local at = _G
            for part in ("{name}"):gmatch("[^.]+") do at = at and at[part] end
            return at ~= nil
            """) is not true).ToArray();
        TestContext.Current.TestOutputHelper!.WriteLine($"{listed.Length - missing.Length} of {listed.Length} classes; still to come: {string.Join(' ', missing)}");
        Assert.DoesNotContain(missing, name => existing.Contains(name[(name.LastIndexOf('.') + 1)..]));
    }
}
