namespace Brennik;

/// <summary>Waits until the file of a bundle is on disk.</summary>
[ScriptOpen]
public sealed class WaitUpdateAssetBundle : WaitInstruction
{
    private readonly DownloadedBundle? task;
    private readonly string? error;

    /// <summary>A download that was refused.</summary>
    internal WaitUpdateAssetBundle(string error) => this.error = error;

    /// <param name="task">The download; null if the file was there already.</param>
    internal WaitUpdateAssetBundle(DownloadedBundle? task) => this.task = task;

    public string? Error => error ?? task?.Error;

    public bool StillWaiting => task is { IsOver: false };

    public override bool KeepWaiting => StillWaiting;

    /// <summary>From 0 to 1.</summary>
    public float Progress => task?.Progress ?? 0f;

    /// <summary>Bytes per second.</summary>
    public int DownloadSpeed => task?.DownloadSpeed ?? 0;

    public int BytesDownloaded => task?.BytesDownloaded ?? 0;

    /// <summary>Always 0: the sizes are in the size list.</summary>
    public int ContentLength => 0;
}
