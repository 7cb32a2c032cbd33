namespace Brennik;

/// <summary>File operations for scripts: folders, and the bodies of finished web requests.</summary>
[ScriptType]
public static partial class RuntimeAssetHelper
{
    /// <summary>Makes the folder that a file is to stand in.</summary>
    [ScriptMember]
    public static void InsureDirectory(string path) => SrpEngine.FilesUtility.InsureDirectory(path);
}
