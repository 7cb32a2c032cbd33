namespace Scripting.Tests;

/// <summary>The scripts that every game has, as they lie in the source tree.</summary>
internal static class GameScripts
{
    public static byte[]? Read(string name)
    {
        var path = Path.Join(AppContext.BaseDirectory, "lua", Path.ChangeExtension(name, ".lua"));
        return File.Exists(path) ? File.ReadAllBytes(path) : null;
    }
}
