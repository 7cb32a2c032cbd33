namespace Scripting;

/// <summary>The Lua library that every game's scripts build on: maths types, per-frame beats and coroutine waits.</summary>
/// <remarks>The packer puts these files into a script bundle of each game, so they are loaded and patched like any other script.</remarks>
public static class BaseScripts
{
    private const string Folder = "base/";
    private const string Extension = ".lua";

    /// <summary>The file names, such as "base/start.lua".</summary>
    public static IEnumerable<string> Names =>
        typeof(BaseScripts).Assembly.GetManifestResourceNames().Where(name => name.StartsWith(Folder, StringComparison.Ordinal));

    /// <summary>Returns the source of a base script, named with or without its extension, or null if there is no such script.</summary>
    public static byte[]? Read(string name)
    {
        var fileName = name.EndsWith(Extension, StringComparison.Ordinal) ? name : name + Extension;
        return Names.Contains(fileName) ? ScriptState.Resource(fileName) : null;
    }
}
