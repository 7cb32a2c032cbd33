namespace Runtime.Tests.Host;

/// <summary>Compares what scripts find in the client with the list of names that the games' scripts count on.</summary>
public sealed class ScriptApiTests : HostTest
{
    [Fact]
    public void Every_listed_name_exists()
    {
        Play("");
        var listed = File.ReadAllLines(Path.Join(AppContext.BaseDirectory, "script-api.txt"));
        // A module that only holds nested types is a plain table; a class has a metatable.
        var missing = listed.Where(name => Lua($"""
            local at = _G
            for part in ("{name}"):gmatch("[^.]+") do at = at and at[part] end
            return getmetatable(at) ~= nil
            """) is not true);
        Assert.Equal("", string.Join(' ', missing));
    }
}
