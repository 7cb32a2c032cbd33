namespace Runtime.Tests;

/// <summary>The working copy that the tests were built in.</summary>
internal static class Repository
{
    public static string Folder { get; } = Find();

    private static string Find()
    {
        var at = new DirectoryInfo(AppContext.BaseDirectory);
        while (!File.Exists(Path.Join(at!.FullName, "Brennik.slnx")))
            at = at.Parent;
        return at.FullName;
    }
}
