using System.Net;
using System.Net.Sockets;
using SrpEngine;
using SrpEngine.Modules;
using NetClient = SrpEngine.Modules.NetClient;

namespace Runtime.Tests.Platform.Network;

/// <summary>The server, the line and the name server break under requests of each kind.</summary>
public sealed class BrokenNetworkTests : AssetTest
{
    private readonly KeepAliveServer server;

    public BrokenNetworkTests()
    {
        server = new KeepAliveServer(name =>
        {
            if (name == "last")
            {
                // The server answers this one, and crashes at the next.
                server!.Crashes = 1;
                Thread.Sleep(300);
            }
            return File.Exists($"{DownloadFolder}/{name}") ? File.ReadAllBytes($"{DownloadFolder}/{name}") : name is "ok" or "last" ? "ok"u8.ToArray() : null;
        });
        HttpConnections.Forget();
        NetConnection.Probes = 1;
        SRPScheduler.Instance.Initialize();
        Scheduler.AddFrameListener(SRPScheduler.Instance.Update);
    }

    public override void Dispose()
    {
        HostNames.LookUp = Dns.GetHostAddresses;
        HttpConnections.Patience = TimeSpan.FromMinutes(1);
        HttpConnections.Forget();
        NetConnection.Probes = NetConnection.UsualProbes;
        server.Dispose();
        SRPScheduler.Instance.Dispose();
        base.Dispose();
    }

    /// <summary>What only reads is sent once more if its connection was an old one. The rest may have been done, so it arrives once.</summary>
    [Theory]
    [InlineData("GET", true)]
    [InlineData("HEAD", true)]
    [InlineData("POST", false)]
    [InlineData("PUT", false)]
    [InlineData("PATCH", false)]
    [InlineData("DELETE", false)]
    [InlineData("UNLOCK", false)]
    public void A_request_meets_what_breaks(string method, bool isRepeated)
    {
        HttpConnections.Patience = TimeSpan.FromSeconds(isRepeated ? 0.5 : 60);
        Assert.Equal((1, null), Try(method));

        server.CloseConnections();
        Thread.Sleep(50);
        Assert.Equal((1, null), Try(method));

        server.Crashes = 1;
        var (arrivals, error) = Try(method);
        Assert.Equal((isRepeated ? 2 : 1, isRepeated), (arrivals, error is null));

        HttpConnections.Forget();
        server.Crashes = 1;
        (arrivals, error) = Try(method);
        Assert.Equal((1, true), (arrivals, error is not null));

        Keep(method, connections: 4);
        server.LoseLine();
        (arrivals, error) = Try(method, timeout: isRepeated ? 0 : 1);
        Assert.Equal((isRepeated ? 1 : 0, isRepeated), (arrivals, error is null));
        for (var n = 0; n < 4; n++)
            Assert.Equal((1, null), Try(method));

        BreakNames();
        HttpConnections.Forget();
        Assert.Equal((1, null), Try(method, "game.test"));
    }

    /// <summary>It waits for a connection of its own, and gets the one of a request that has just ended.</summary>
    [Theory]
    [InlineData("GET", 2)]
    [InlineData("POST", 1)]
    public void A_request_that_takes_over_a_connection_meets_a_crash(string method, int expected)
    {
        var lookups = 0;
        HostNames.LookUp = _ =>
        {
            Thread.Sleep(lookups++ * 1000);
            return [IPAddress.Loopback];
        };
        new HttpRequest($"http://{method}.test:{server.Port}/last", method).Send();
        RunUntil(() => server.Crashes == 1);
        Assert.Equal(expected, Try(method, $"{method}.test").Arrivals);
    }

    /// <summary>The network may have changed, or the server may just be ending its idle connections, and nobody may send a purchase again.</summary>
    [Theory]
    [InlineData("GET")]
    [InlineData("POST")]
    public void A_request_after_a_pause_uses_no_old_connection(string method)
    {
        Keep(method, connections: 4);
        Thread.Sleep(3000);
        server.LoseLine();
        Assert.Equal((1, null), Try(method, timeout: 5));
    }

    [Fact]
    public void A_download_arrives_whatever_breaks()
    {
        HttpConnections.Patience = TimeSpan.FromSeconds(0.5);
        AssetManager.DownloadingURL = $"http://127.0.0.1:{server.Port}";
        Keep("GET", connections: 2);
        server.LoseLine();
        Assert.Equal("hello", LoadText("words", "hello.txt"));

        server.Crashes = 2;
        BreakNames();
        AssetManager.DownloadingURL = $"http://game.test:{server.Port}";
        Assert.Equal("city", LoadText("maps", "city.txt"));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_lost_line_ends_the_game_connection_whether_or_not_it_sends(bool sends)
    {
        BreakNames();
        var (client, isConnected, hasEnded) = (new NetClient(), false, false);
        client.DisconnectEvent += () => hasEnded = true;
        client.Connect("game.test", server.Port, connected => isConnected = connected);
        RunUntil(() => isConnected);
        client.StartReceive();
        client.SetKeepAlive(1, 1000, 1000);
        RunSeconds(0.1f);
        server.LoseLine();
        if (sends)
            client.SendMsg([1]);
        RunUntil(() => hasEnded);
        Assert.Contains("timed out", Assert.Single(TakeErrors()));
    }

    /// <summary>Sends a request to the end.</summary>
    /// <returns>How often it has arrived, and the error.</returns>
    private (int Arrivals, string? Error) Try(string method, string host = "127.0.0.1", int timeout = 0)
    {
        var before = server.Requests;
        var request = new HttpRequest($"http://{host}:{server.Port}/ok", method) { Timeout = timeout };
        request.Send();
        RunUntil(() => request.IsDone);
        return (server.Requests - before, request.Error);
    }

    private void Keep(string method, int connections)
    {
        var requests = Enumerable.Range(0, connections).Select(_ => new HttpRequest($"http://127.0.0.1:{server.Port}/ok", method).Send()).ToArray();
        RunUntil(() => Array.TrueForAll(requests, static request => request.IsDone));
    }

    /// <summary>The name server knows the game's server, whose first address leads nowhere, and leaves all other questions open.</summary>
    private void BreakNames()
    {
        // A server whose queue of connections is full ignores further ones.
        var nowhere = new Socket(SocketType.Stream, ProtocolType.Tcp);
        nowhere.Bind(new IPEndPoint(IPAddress.Parse("127.0.0.2"), server.Port));
        nowhere.Listen(0);
        for (var n = 0; n < 4; n++)
            _ = new Socket(SocketType.Stream, ProtocolType.Tcp).ConnectAsync(nowhere.LocalEndPoint!);
        HostNames.LookUp = static host =>
        {
            if (host != "game.test")
                Thread.Sleep(3000);
            return host == "game.test" ? [IPAddress.Parse("127.0.0.2"), IPAddress.Loopback] : throw new SocketException((int)SocketError.TryAgain);
        };
        for (var n = 0; n < 100; n++)
            HttpRequest.Get($"http://picture{n}.test/").Send();
    }
}
