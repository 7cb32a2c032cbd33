using System.Diagnostics;
using System.Net;

namespace Packer.Tests;

public sealed class ContentServerTests : IDisposable
{
    private readonly HttpClient client = new();
    private readonly DirectoryInfo root = Directory.CreateTempSubdirectory("content-server");

    private string Served => Path.Join(root.FullName, "served");

    public void Dispose()
    {
        client.Dispose();
        root.Delete(recursive: true);
    }

    [Fact]
    public async Task Files_come_whole_and_nothing_outside_the_folder_does()
    {
        Write("ui/main", "bundle");
        Write("../secret", "secret");
        using var server = new ContentServer(Served);
        Assert.Equal("bundle", await client.GetStringAsync($"{server.Url}/ui/main?v=123", TestContext.Current.CancellationToken));
        Assert.Equal(HttpStatusCode.NotFound, await Status($"{server.Url}/ui/none"));
        Assert.Equal(HttpStatusCode.NotFound, await Status($"{server.Url}/%2e%2e/secret"));
    }

    [Fact]
    public async Task A_fault_applies_to_the_given_number_of_requests()
    {
        Write("a", new string('a', 100_000));
        using var server = new ContentServer(Served);
        server.Break("a", new Fault { Status = 503, Times = 2 });
        Assert.Equal(HttpStatusCode.ServiceUnavailable, await Status($"{server.Url}/a"));
        Assert.Equal(HttpStatusCode.ServiceUnavailable, await Status($"{server.Url}/a"));
        Assert.Equal(HttpStatusCode.OK, await Status($"{server.Url}/a"));
        server.Break("a", new Fault { CutAfter = 5000, Times = 1 });
        await Assert.ThrowsAsync<HttpRequestException>(() => client.GetByteArrayAsync($"{server.Url}/a", TestContext.Current.CancellationToken));
        Assert.Equal(100_000, (await client.GetByteArrayAsync($"{server.Url}/a", TestContext.Current.CancellationToken)).Length);
    }

    [Fact]
    public async Task Latency_and_throttling_delay_the_response()
    {
        Write("a", new string('a', 40_000));
        using var server = new ContentServer(Served) { Delay = TimeSpan.FromMilliseconds(100), BytesPerSecond = 200_000 };
        var start = Stopwatch.GetTimestamp();
        await client.GetByteArrayAsync($"{server.Url}/a", TestContext.Current.CancellationToken);
        Assert.InRange(Stopwatch.GetElapsedTime(start).TotalSeconds, 0.25, 10);
    }

    private void Write(string name, string content)
    {
        var path = Path.GetFullPath(Path.Join(Served, name));
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, content);
    }

    private async Task<HttpStatusCode> Status(string url) => (await client.GetAsync(url, TestContext.Current.CancellationToken)).StatusCode;
}
