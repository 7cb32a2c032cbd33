namespace Brennik;

/// <summary>Reads script files from the developer's folders instead of bundles.</summary>
internal static class LocalScripts
{
    private static string[] SearchPaths =>
    [
        .. RuntimeGUIMgr.Instance.IsDebugLuaAB() ? [WorkingCopy.ExtractedLuaFolder] : Array.Empty<string>(),
        WorkingCopy.LuaFolder, LuaConst.luaDir, LuaConst.bindingLuaDir, LuaConst.luaResDir,
    ];

    /// <summary>The file's content, or null. Files under "lib/" may be encrypted.</summary>
    public static byte[]? Read(string fileName)
    {
        if (!fileName.EndsWith(".lua", StringComparison.Ordinal))
            fileName += ".lua";
        foreach (var folder in SearchPaths)
        {
            if (!SafePath.TryJoin(folder, fileName, out var path) || !File.Exists(path))
                continue;
            var content = File.ReadAllBytes(path);
            return fileName.StartsWith("lib/", StringComparison.Ordinal) ? Encrypter.Decrypt(content) : content;
        }
        return null;
    }
}
