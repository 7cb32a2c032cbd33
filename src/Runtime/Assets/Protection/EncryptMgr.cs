using System.Globalization;
using System.Text;

namespace Brennik;

/// <summary>
/// Obfuscates protected game files and the names of cache folders. The key comes from the platform; without
/// one, paths stay as they are and no file is decrypted.
/// </summary>
[ScriptType(HasNew = true)]
[OutlivesRestart]
public sealed class EncryptMgr
{
    /// <summary>The bytes of a path segment that make up one term of its sum.</summary>
    private const int GroupSize = 4;

    private static readonly Dictionary<string, string> EncryptedPaths = new(StringComparer.Ordinal);
    private static readonly Dictionary<string, string> OriginalPaths = new(StringComparer.Ordinal);

    private static byte[] encryptKey = [];
    private static bool isEncryptAsset;
    private static bool isEncryptPath;

    /// <summary>Asks the platform for the key and enables file and path obfuscation; without a key it disables file obfuscation.</summary>
    [ScriptMember]
    public static void InitEncryptKey()
    {
        var text = ChannelAgent.GetEncryptKey();
        if (string.IsNullOrEmpty(text))
        {
            isEncryptAsset = false;
            return;
        }
        encryptKey = CalcEncryptKey(text);
        isEncryptAsset = isEncryptPath = true;
    }

    [ScriptMember]
    public static void SetIsEncryptPath(bool isEncrypt) => isEncryptPath = isEncrypt;

    [ScriptMember]
    public static bool IsEncryptAsset() => isEncryptAsset;

    /// <summary>Puts a word in front of each name in a relative path. A folder and the path below it can be obfuscated one by one.</summary>
    [ScriptMember]
    public static string GetEncryptPath(string path)
    {
        if (!isEncryptPath || !isEncryptAsset)
            return path;
        if (EncryptedPaths.TryGetValue(path, out var known))
            return known;
        var obfuscated = new StringBuilder();
        var segments = path.Split('/');
        for (var i = 0; i < segments.Length; i++)
        {
            if (segments[i].Length == 0)
                continue;
            if (i > 0)
                obfuscated.Append('/');
            obfuscated.Append(PickWord(segments[i])).Append('_').Append(segments[i]);
        }
        var result = obfuscated.ToString();
        EncryptedPaths.Add(path, result);
        if (!OriginalPaths.TryAdd(result, path))
            Log.Error($"[EncryptMgr]GetEncryptPath calc new path error! {path} {result} {OriginalPaths[result]}");
        return result;
    }

    /// <summary>The text of a protected file; empty if there is none or protection is off.</summary>
    [ScriptMember]
    public static string ReadEncryptFile(string path)
    {
        if (!isEncryptAsset || !File.Exists(path))
            return "";
        using var stream = new EncryptStream(path, FileMode.Open, FileAccess.Read, FileShare.Read, bufferSize: 0, useAsync: false);
        stream.SetEncryptKey(encryptKey);
        using var reader = new StreamReader(stream, new UTF8Encoding(), detectEncodingFromByteOrderMarks: false);
        return reader.ReadToEnd();
    }

    /// <summary>Writes a decrypted copy of a protected file, unless a complete copy exists.</summary>
    /// <returns>False if there is no such file or protection is off.</returns>
    [ScriptMember]
    public static bool DecryptAssetBundle(string path, string targetPath)
    {
        if (!isEncryptAsset || !File.Exists(path))
            return false;
        // The cipher preserves length, so a copy that a crash truncated is detected by its size.
        var copy = new FileInfo(targetPath);
        if (copy.Exists && copy.Length == new FileInfo(path).Length)
            return true;
        using var source = new EncryptStream(path, FileMode.Open, FileAccess.Read, FileShare.Read, bufferSize: 0, useAsync: false);
        source.SetEncryptKey(encryptKey);
        var content = new byte[source.Length];
        source.ReadExactly(content);
        StagingFolder.WriteFile(targetPath, content);
        return true;
    }

    /// <summary>Decrypts a protected file that shipped with the game into the user's data, once.</summary>
    /// <returns>The copy's path; empty if there is no such file or protection is off.</returns>
    [ScriptMember]
    public static string DecryptAgentAssets(string path)
    {
        if (!isEncryptAsset || !File.Exists(path))
            return "";
        var streamingFolder = Application.StreamingAssetsFolder + "/";
        var fullPath = Path.GetFullPath(path);
        if (!fullPath.StartsWith(streamingFolder, StringComparison.Ordinal))
            return "";
        var targetPath = $"{Application.PersistentDataFolder}/AgentAssets/{fullPath[streamingFolder.Length..]}";
        return DecryptAssetBundle(fullPath, targetPath) ? targetPath : "";
    }

    /// <summary>Reads "12,200,7": one byte for each number.</summary>
    private static byte[] CalcEncryptKey(string text) =>
        Array.ConvertAll(text.Split(','), static part => byte.Parse(part, NumberStyles.Integer, CultureInfo.InvariantCulture));

    /// <summary>The word is picked by a sum over the encrypted name; a name too short for a sum is used as its own word.</summary>
    private static string PickWord(string segment)
    {
        var bytes = Encoding.UTF8.GetBytes(segment);
        for (var i = 0; i < bytes.Length; i++)
            bytes[i] ^= encryptKey[i % encryptKey.Length];
        var sum = 0;
        for (var end = GroupSize; end <= bytes.Length; end += GroupSize)
            sum = unchecked(sum + (bytes[2] << 16) + (bytes[end - 2] << 8) + bytes[end - 1]);
        return sum != 0 ? WordLibrary.GetEnWord(sum) : segment;
    }
}
