namespace Engine;

/// <summary>The application's identity and folders, set at start-up. Folders are absolute paths with "/" and no trailing separator.</summary>
public sealed record ApplicationInfo
{
    public string ProductName { get; init; } = "Brennik";

    public string CompanyName { get; init; } = "";

    /// <summary>May be empty.</summary>
    public string Version { get; init; } = "";

    /// <summary>The store or installer that installed the application; may be empty.</summary>
    public string InstallerName { get; init; } = "";

    public bool IsDevelopmentBuild { get; init; }

    /// <summary>The scripts and download lists are made for phones, so that is what the program says it is.</summary>
    public Platform Platform { get; init; } = Platform.Android;

    /// <summary>The program's own files.</summary>
    public string DataFolder { get; init => field = Clean(value); } = Clean(AppContext.BaseDirectory);

    /// <summary>Files that come with the program and are only read; below the data folder by default.</summary>
    public string StreamingAssetsFolder { get => field ?? DataFolder + "/StreamingAssets"; init => field = Clean(value); }

    /// <summary>Files that the program writes and finds again in its next run; in the user's own data by default.</summary>
    public string PersistentDataFolder { get => field ?? Clean(Path.Join(UserData, ProductName)); init => field = Clean(value); }

    private static string UserData =>
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify);

    private static string Clean(string folder) => Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder)).Replace('\\', '/');
}
