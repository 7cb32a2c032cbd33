namespace Brennik;

/// <summary>The progress of a script update.</summary>
public enum DownloadState
{
    /// <summary>The manifests and the hash list were requested.</summary>
    WAIT = 0,

    /// <summary>Bundles are being downloaded.</summary>
    ING = 1,

    /// <summary>The update has succeeded or failed, or none was started; logins are allowed.</summary>
    FINISH = 2,
}
