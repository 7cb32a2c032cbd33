using System.Text;

namespace Brennik;

/// <summary>The file functions of scripts. Their strings are written and read as they are, also if they aren't text.</summary>
[ScriptType("Std.IO.File", MessageName = "System.IO.File")]
public static class ScriptFile
{
    [ScriptMember] public static bool Exists(string? path) => File.Exists(path);

    [ScriptMember]
    public static byte[] ReadAllText(string path)
    {
        var bytes = File.ReadAllBytes(path);
        // A text editor's byte order mark isn't part of the text and says how it is encoded.
        return bytes is [0xEF, 0xBB, 0xBF, ..] or [0xFF, 0xFE, ..] or [0xFE, 0xFF, ..] ? Encoding.UTF8.GetBytes(File.ReadAllText(path)) : bytes;
    }

    [ScriptMember] public static byte[] ReadAllBytes(string path) => File.ReadAllBytes(path);

    [ScriptMember] public static void WriteAllText(string path, byte[]? contents) => File.WriteAllBytes(path, contents ?? []);

    [ScriptMember] public static void WriteAllBytes(string path, byte[] bytes) => File.WriteAllBytes(path, bytes);

    [ScriptMember] public static void Copy(string sourceFileName, string destFileName, bool overwrite = false) => File.Copy(sourceFileName, destFileName, overwrite);

    [ScriptMember] public static void Move(string sourceFileName, string destFileName, bool overwrite = false) => File.Move(sourceFileName, destFileName, overwrite);

    [ScriptMember] public static void Delete(string path) => File.Delete(path);
}
