namespace Engine;

/// <summary>Maps the two ways in which scripts name a file inside the application package to the streaming assets folder.</summary>
public static class PackagePath
{
    /// <summary>Returns the file behind "jar:file://DATA!/assets/NAME" or "DATA!assets/NAME"; any other path is returned unchanged.</summary>
    /// <exception cref="IOException">The name leads out of the package.</exception>
    public static string Resolve(string path)
    {
        foreach (var prefix in (string[])[$"jar:file://{Application.DataFolder}!/assets/", $"{Application.DataFolder}!assets/"])
        {
            if (path.StartsWith(prefix, StringComparison.Ordinal))
                return SafePath.Join(Application.StreamingAssetsFolder, path[prefix.Length..]);
        }
        return path;
    }
}
