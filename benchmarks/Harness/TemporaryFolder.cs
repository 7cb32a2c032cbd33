namespace Benchmarks;

/// <summary>An empty folder that is deleted with all that it holds when disposed.</summary>
internal sealed class TemporaryFolder : IDisposable
{
    public string Path { get; } = Directory.CreateTempSubdirectory("brennik-bench-").FullName;

    public void Dispose() => Directory.Delete(Path, recursive: true);
}
