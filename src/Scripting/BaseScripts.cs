namespace Scripting;

/// <summary>The Lua library that every game's scripts build on: maths types, per-frame beats and coroutine waits.</summary>
/// <remarks>
/// The program reads its own, whatever version a game was packed with. The packer adds them to each game all the same, since programs of
/// earlier builds look for them there. So they call only what those programs offer in "scripting.host".
/// </remarks>
public static class BaseScripts
{
    private const string Folder = "base/";
    private const string Extension = ".lua";

    /// <summary>The file names, such as "base/start.lua".</summary>
    public static IReadOnlyList<string> Names { get; } =
        [.. typeof(BaseScripts).Assembly.GetManifestResourceNames().Where(name => name.StartsWith(Folder, StringComparison.Ordinal))];

    /// <summary>Returns the source of a base script, named in any case, with or without its extension, or null if there is no such script.</summary>
    public static byte[]? Read(string name)
    {
        var fileName = name.EndsWith(Extension, StringComparison.Ordinal) ? name : name + Extension;
        return Names.FirstOrDefault(known => known.Equals(fileName, StringComparison.OrdinalIgnoreCase)) is { } found ? ScriptState.Resource(found) : null;
    }
}
