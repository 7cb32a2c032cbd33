namespace SrpEngine;

/// <summary>Reads, changes and writes asset files in their text form. For tools.</summary>
public static class SrpFileUti
{
    private const string Readable = "isReadable: 1";
    private const string Unreadable = "isReadable: 0";

    /// <summary>Says in the text of an asset whether its data stays readable for programs.</summary>
    public static void SetReadable(ref string fileString, bool readable) =>
        fileString = readable ? fileString.Replace(Unreadable, Readable) : fileString.Replace(Readable, Unreadable);

    public static string OpenFile(string filePath) => File.ReadAllText(filePath);

    /// <summary>Replaces the content of a file that exists.</summary>
    public static void SaveFile(string filePath, string fileString)
    {
        using var file = new StreamWriter(filePath, new FileStreamOptions { Mode = FileMode.Truncate, Access = FileAccess.Write });
        file.Write(fileString);
    }
}
