/*
 * Runs HttpRequest against small servers on the loopback address and against local files, and
 * checks what is sent, what comes back and how failures are told apart. A server is given a
 * handler that gets the request's text and the stream to answer on, so a test can stall, cut or
 * flood a response. Results reach the main thread only while frames run; Finish therefore sends a
 * request and runs frames until it is done. Handlers that record requests put them into one shared
 * list, whose indexes follow the order of arrival.
 */
using System.IO.Compression;
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Engine.Tests;

public sealed class HttpRequestTests : EngineTest
{
    /// <summary>
    /// Server handlers add to this list, so a test should read it after the requests concerned have
    /// finished.
    /// </summary>
    private readonly List<string> received = [];

    [Fact]
    public void Progress_changes_only_between_frames()
    {
        // Holds the server back after the first character, which is 3 bytes in UTF-8. The second
        // character and two exclamation marks make up the other 5 of the 8 bytes, hence the
        // progress of 3/8.
        var goOn = new TaskCompletionSource();
        using var server = new LoopbackServer(async (_, stream) =>
        {
            await stream.WriteAsync(LoopbackServer.Head(200, "Content-Length: 8\r\nX-Kind: lantern"));
            await stream.WriteAsync("灯"u8.ToArray());
            await goOn.Task;
            await stream.WriteAsync("笼!!"u8.ToArray());
        });
        using var request = HttpRequest.Get(server.Address).Send();
        // Gives the response time to arrive while no frame runs; the properties must still show
        // nothing of it.
        Thread.Sleep(100);
        Assert.Equal((0, 0ul, 0f, false), (request.ResponseCode, request.BytesReceived, request.Progress, request.IsDone));
        RunUntil(() => request.BytesReceived > 0);
        Assert.Equal((200, 3ul, 3f / 8f, false), (request.ResponseCode, request.BytesReceived, request.Progress, request.IsDone));
        goOn.SetResult();
        Thread.Sleep(100);
        Assert.False(request.IsDone);
        RunUntil(() => request.IsDone);
        Assert.Equal((8ul, 1f, "灯笼!!", null), (request.BytesReceived, request.Progress, request.Text, request.Error));
        Assert.Equal("lantern", request.GetResponseHeader("x-kind"));
        Assert.False(request.IsNetworkError || request.IsHttpError);
    }

    [Fact]
    public void Sends_method_headers_in_order_and_body()
    {
        using var server = Recording("ok");
        var request = new HttpRequest(server.Address + "/api?x=1", "POST", "{}"u8.ToArray());
        request.SetHeader("X-Key", "k");
        request.SetHeader("X-Region", "r");
        request.SetHeader("Content-Type", "application/json; charset=UTF-8");
        Finish(request);
        // The whole text is encoded as one value, so even its = and & are escaped, ü becomes its
        // two UTF-8 bytes and the space a plus.
        var form = Finish(HttpRequest.PostForm(server.Address, "a=1&b=ü 2"));
        Finish(HttpRequest.Put(server.Address, [0, 255]));
        Assert.Equal("ok", form.Text);

        Assert.StartsWith("POST /api?x=1 HTTP/1.1\r\n", received[0]);
        Assert.Contains("X-Key: k\r\nX-Region: r\r\n", received[0]);
        Assert.Contains("Content-Type: application/json; charset=UTF-8\r\n", received[0]);
        Assert.EndsWith("\r\n\r\n{}", received[0]);
        Assert.Contains("Content-Type: application/x-www-form-urlencoded\r\n", received[1]);
        Assert.EndsWith("\r\n\r\na%3D1%26b%3D%C3%BC+2", received[1]);
        Assert.StartsWith("PUT / ", received[2]);
        Assert.EndsWith("\r\n\r\n\0\u00ff", received[2]);
    }

    [Fact]
    public void An_error_status_is_no_network_error_and_keeps_its_body()
    {
        using var server = Recording("not here", 404);
        var request = Finish(HttpRequest.Get(server.Address));
        Assert.Equal((404, true, false, "not here"), (request.ResponseCode, request.IsHttpError, request.IsNetworkError, request.Text));
        Assert.Equal("404 Test", request.Error);
    }

    [Fact]
    public void Any_incomplete_response_is_a_network_error()
    {
        // These servers promise 100 bytes and send none, stay silent for longer than the timeout
        // of 1 second, and redirect without end.
        using var cut = new LoopbackServer((_, stream) => stream.WriteAsync(LoopbackServer.Head(200, "Content-Length: 100")).AsTask());
        using var silent = new LoopbackServer((_, _) => Task.Delay(10_000));
        using var circle = new LoopbackServer((_, stream) => stream.WriteAsync(LoopbackServer.Head(302, "Location: /again\r\nContent-Length: 0\r\nConnection: close")).AsTask());
        // Port 0 lets the system pick a free port; once the listener has stopped, connections to
        // that port are refused.
        var refusing = new TcpListener(IPAddress.Loopback, 0);
        refusing.Start();
        var closedPort = ((IPEndPoint)refusing.LocalEndpoint).Port;
        refusing.Stop();

        var requests = new[]
        {
            HttpRequest.Get(cut.Address),
            new HttpRequest(silent.Address) { Timeout = 1 },
            HttpRequest.Get(circle.Address),
            HttpRequest.Get($"http://127.0.0.1:{closedPort}"),
            HttpRequest.Get(""),
            HttpRequest.Get("/etc/hostname"),
            HttpRequest.Get("gopher://127.0.0.1/"),
            HttpRequest.Get("http://:x/"),
            HttpRequest.Get("file:///no/such/file"),
        };
        // All are sent before any is awaited, so the test takes about as long as its slowest
        // request.
        foreach (var request in requests)
            request.Send();
        RunUntil(() => requests.All(static request => request.IsDone));
        Assert.All(requests, static request =>
        {
            Assert.True(request.IsNetworkError, request.Url);
            Assert.NotEqual("", request.Error ?? "");
            Assert.Empty(request.Data);
        });
    }

    /// <summary>
    /// The first length doesn't fit into 32 bits and shows at once that the body is too long. The
    /// second response names no length, so the limit can only be noticed by counting what arrives.
    /// </summary>
    [Theory]
    [InlineData("Content-Length: 9000000000")]
    [InlineData("Connection: close")]
    public void A_body_that_never_ends_is_given_up_before_it_fills_the_memory(string header)
    {
        using var server = new LoopbackServer(async (_, stream) =>
        {
            // Only a write that fails ends the loop below, as it does once the client has given up
            // the connection.
            await stream.WriteAsync(LoopbackServer.Head(200, header));
            while (true)
                await stream.WriteAsync(new byte[1 << 16]);
        });
        UnpackLimit.Megabytes = 2;
        var request = Finish(HttpRequest.Get(server.Address));
        // The limit is static, so it is put back before an assertion can fail and leave it to
        // other tests.
        UnpackLimit.Megabytes = UnpackLimit.DefaultMegabytes;
        Assert.Equal("The response is longer than the limit of 2 MB.", request.Error);
        Assert.True(request.IsNetworkError && request.IsTooLong);
        Assert.InRange(request.BytesReceived, 0ul, 2ul << 20);
    }

    [Fact]
    public void Connections_that_the_server_has_dropped_lose_no_request()
    {
        // No server handler answers before eight requests have arrived, so the client can't reuse
        // a connection and has to open eight, which it may then keep for later requests.
        const int count = 8;
        using var all = new CountdownEvent(count);
        using var server = new LoopbackServer(async (_, stream) =>
        {
            // Signal throws once the count is zero, and the last request may come on a new
            // connection.
            if (!all.IsSet)
                all.Signal();
            await Task.Run(all.Wait);
            await stream.WriteAsync(LoopbackServer.Head(200, "Content-Length: 0"));
            // Closing while the rest of the next request is unread resets the connection.
            await stream.ReadExactlyAsync(new byte[1]);
        });
        var requests = Enumerable.Range(0, count).Select(_ => HttpRequest.Get(server.Address).Send()).ToArray();
        RunUntil(() => Array.TrueForAll(requests, static request => request.IsDone));
        // This request may meet several dead connections in a row and still has to reach the
        // server on a new one.
        Assert.Null(Finish(HttpRequest.Get(server.Address)).Error);
    }

    /// <summary>After a while a busy server resets connections that it hasn't taken from its queue.</summary>
    [Theory]
    [InlineData("GET", 2)]
    [InlineData("POST", 1)]
    public void A_reset_connection_loses_no_GET_and_repeats_no_POST(string method, int expected)
    {
        using var server = new LoopbackServer(async (request, stream) =>
        {
            received.Add(request);
            // Closing with a timeout of 0 resets the connection instead of ending it in order,
            // after the request has been read.
            if (received.Count == 1)
                ((NetworkStream)stream).Socket.Close(0);
            else
                await stream.WriteAsync(LoopbackServer.Full(200, "ok"));
        });
        // A GET can be repeated without harm, so the server sees it twice and the second answer
        // counts. A POST may already have had its effect, so it is seen once and ends as a network
        // error.
        Assert.Equal(expected == 1, Finish(new HttpRequest(server.Address, method)).IsNetworkError);
        Assert.Equal(expected, received.Count);
    }

    /// <summary>A server whose queue of connections is full ignores further ones, like a firewall.</summary>
    [Fact]
    public void A_server_that_cannot_be_reached_is_told_from_one_that_is_slow()
    {
        using var full = new Socket(SocketType.Stream, ProtocolType.Tcp);
        full.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        full.Listen(0);
        // These connections fill the queue, from which nothing is ever accepted. Their tasks
        // aren't awaited, because some may not complete before the sockets are disposed.
        var waiting = Enumerable.Range(0, 4).Select(static _ => new Socket(SocketType.Stream, ProtocolType.Tcp)).ToArray();
        foreach (var socket in waiting)
            _ = socket.ConnectAsync(full.LocalEndPoint!, TestContext.Current.CancellationToken).AsTask();
        using var slow = new LoopbackServer(async (_, stream) =>
        {
            await Task.Delay(1200);
            await stream.WriteAsync(LoopbackServer.Full(200, "late"));
        });
        Assert.True(Finish(new HttpRequest($"http://{full.LocalEndPoint}") { ConnectTimeout = 0.2f }).IsUnreachable);
        Assert.True(Finish(new HttpRequest("http://127.0.0.1:1")).IsUnreachable);
        // ConnectTimeout covers the connecting alone: the answer comes after 1.2 seconds, later
        // than that limit of 1 second, and is still read.
        Assert.Equal("late", Finish(new HttpRequest(slow.Address) { ConnectTimeout = 1f }).Text);
        // This request fails as well, but after the server took the connection, so it isn't
        // unreachable.
        Assert.False(Finish(new HttpRequest(slow.Address) { StallTimeout = 0.2f }).IsUnreachable);
        Array.ForEach(waiting, static socket => socket.Dispose());
    }

    [Fact]
    public void Follows_redirects_and_reads_local_files()
    {
        using var server = new LoopbackServer((request, stream) => stream.WriteAsync(request.StartsWith("GET /old")
            ? LoopbackServer.Head(301, "Location: /new\r\nContent-Length: 0\r\nConnection: close")
            : LoopbackServer.Full(200, "found")).AsTask());
        Assert.Equal("found", Finish(HttpRequest.Get(server.Address + "/old")).Text);

        var file = Path.GetTempFileName();
        // The byte order mark at the start must not become part of Text.
        File.WriteAllText(file, "\ufeff图 local");
        Assert.Equal("图 local", Finish(HttpRequest.Get("file://" + file)).Text);
        // The device reports a length of 0 but never ends when read; the request must finish
        // without bytes and without an error.
        Assert.False(Finish(HttpRequest.Get("file:///dev/zero")) is { IsNetworkError: true } or { BytesReceived: > 0 });
        File.Delete(file);
    }

    [Fact]
    public void A_login_follows_redirects_on_its_own_server_and_never_to_another()
    {
        using var other = Recording("other");
        using var server = new LoopbackServer((request, stream) =>
        {
            received.Add(request);
            // Cookies aren't kept apart by port, and the other server differs only in that.
            // Calling it localhost makes it another host, for which the stored cookies don't
            // count.
            var target = request.Split(' ')[1] switch
            {
                "/shop" => "/shop/",
                "/away" => other.Address.Replace("127.0.0.1", "localhost"),
                _ => "",
            };
            return stream.WriteAsync(target.Length > 0
                ? LoopbackServer.Head(302, $"Location: {target}\r\nContent-Length: 0\r\nConnection: close")
                : LoopbackServer.Head(200, "Set-Cookie: sid=anna; Path=/\r\nSet-Cookie: lang=de; Path=/\r\nContent-Length: 0\r\nConnection: close")).AsTask();
        });
        // Fills the cookie store with sid=anna and lang=de, and takes index 0 of the list.
        Finish(HttpRequest.Get(server.Address));
        var request = new HttpRequest(server.Address + "/shop", "POST", "{}"u8.ToArray());
        request.SetHeader("Authorization", "Bearer token");
        request.SetHeader("Cookie", "sid=bob");
        request.SetHeader("Content-Type", "application/json");
        Finish(request);
        // The 302 turns the POST into a GET without a body, so the headers that describe a body
        // have to go too.
        Assert.StartsWith("GET /shop/ ", received[2]);
        Assert.DoesNotContain("Content-", received[2]);
        Assert.All(received[1..], static request => Assert.Contains("Authorization: Bearer token\r\n", request));
        // A cookie set by the caller replaces the stored one of the same name, while the stored
        // lang is still added.
        Assert.All(received[1..], static request => Assert.Contains("Cookie: sid=bob; lang=de\r\n", request));

        request = HttpRequest.Get(server.Address + "/away");
        request.SetHeader("Authorization", "Bearer token");
        request.SetHeader("Cookie", "sid=bob");
        request.SetHeader("X-Kind", "lantern");
        Assert.Equal("other", Finish(request).Text);
        Assert.Contains("X-Kind: lantern", received[^1]);
        // The last entry is what the other server got: ordinary headers go along, credentials
        // don't.
        Assert.DoesNotContain("Authorization", received[^1]);
        Assert.DoesNotContain("Cookie", received[^1]);
    }

    /// <summary>
    /// A 301 turns POST into GET, a 307 keeps the method, a 302 leaves PUT alone, and a 303 turns
    /// DELETE into GET but keeps HEAD. Methods are sent in capitals, however the caller wrote them.
    /// </summary>
    [Theory]
    [InlineData("post", 301, "GET")]
    [InlineData("Post", 307, "POST")]
    [InlineData("put", 302, "PUT")]
    [InlineData("delete", 303, "GET")]
    [InlineData("head", 303, "HEAD")]
    public void A_redirect_changes_the_method_as_in_browsers_however_it_is_written(string method, int code, string expected)
    {
        using var server = new LoopbackServer((request, stream) =>
        {
            received.Add(request);
            // The second answer still has a Location, which must not be followed with status 200.
            var status = received.Count == 1 ? code : 200;
            return stream.WriteAsync(LoopbackServer.Head(status, "Location: /next\r\nContent-Length: 0\r\nConnection: close")).AsTask();
        });
        Finish(new HttpRequest(server.Address, method));
        Assert.StartsWith($"{method.ToUpperInvariant()} / ", received[0]);
        Assert.StartsWith($"{expected} /next ", received[1]);
    }

    [Fact]
    public void Answers_that_are_compressed_unasked_or_not_modified_can_be_read()
    {
        using var server = new LoopbackServer(async (request, stream) =>
        {
            received.Add(request);
            var body = new MemoryStream();
            // The gzip stream writes its end when it is disposed, so the block has to close before
            // the body is measured; leaveOpen keeps the memory stream usable for that.
            using (var gzip = new GZipStream(body, CompressionMode.Compress, leaveOpen: true))
                gzip.Write("lantern"u8);
            await stream.WriteAsync(request.StartsWith("GET /same")
                ? LoopbackServer.Head(304, "Location: /elsewhere\r\nConnection: close")
                : [.. LoopbackServer.Head(200, $"Content-Encoding: gzip\r\nContent-Length: {body.Length}\r\nConnection: close"), .. body.ToArray()]);
        });
        Assert.Equal("lantern", Finish(HttpRequest.Get(server.Address)).Text);
        Assert.Contains("Accept-Encoding: identity\r\n", received[0]);
        var request = HttpRequest.Get(server.Address);
        // A caller who asks for gzip gets the bytes as they came, here with the two that begin
        // each gzip file. Without such a header the request asks for identity and unpacks a
        // compressed answer itself.
        request.SetHeader("accept-encoding", "gzip");
        Assert.Equal([0x1F, 0x8B], Finish(request).Data[..2]);
        // A 304 has neither a body nor a length; its Location isn't followed and it is no error.
        var same = Finish(HttpRequest.Get(server.Address + "/same"));
        Assert.Equal((304, null), (same.ResponseCode, same.Error));
    }

    [Fact]
    public void The_end_of_no_request_gets_lost_among_many()
    {
        var file = Path.GetTempFileName();
        File.WriteAllText(file, "lantern");
        // An end that falls between two steps of the delivery is rare, hence 40,000 requests in
        // all.
        for (var round = 0; round < 400; round++)
        {
            var requests = Enumerable.Range(0, 100).Select(_ => HttpRequest.Get("file://" + file).Send()).ToArray();
            // Without the rest of a frame the main thread is there as often as possible when a request ends.
            var end = DateTime.UtcNow.AddSeconds(20);
            while (!Array.TrueForAll(requests, static request => request.IsDone))
            {
                // Turns a lost end into a failure after 20 seconds instead of an endless loop.
                Assert.True(DateTime.UtcNow < end);
                MainThread.Deliver();
            }
        }
        File.Delete(file);
    }

    [Fact]
    public void A_line_break_in_a_header_does_not_start_another_one()
    {
        using var server = Recording("ok");
        var request = HttpRequest.Get(server.Address);
        // Sent as it is, this value would reach the server as two headers. The request has to fail
        // before anything is sent, so the list stays empty.
        request.SetHeader("X-Name", "a\r\nX-Forged: 1");
        Assert.True(Finish(request).IsNetworkError);
        Assert.Empty(received);
    }

    [Fact]
    public void A_handler_gets_every_byte_in_chunks_with_back_pressure_while_frames_are_slow()
    {
        const int size = 32 * 1024 * 1024;
        using var server = new LoopbackServer(async (_, stream) =>
        {
            await stream.WriteAsync(LoopbackServer.Head(200, $"Content-Length: {size}"));
            // Each of the 256 blocks has 131,072 bytes, filled with its own number, so the byte
            // expected at any index is that index divided by the block size.
            var block = new byte[size / 256];
            for (var i = 0; i < 256; i++)
            {
                Array.Fill(block, (byte)i);
                await stream.WriteAsync(block);
            }
        });
        var handler = new Collector(new byte[10_000], size);
        var request = new HttpRequest(server.Address, handler: handler).Send();
        // No frame runs in this time, so the handler takes nothing and the download has to pause
        // instead of piling up the 32 MB.
        Thread.Sleep(500);
        Frame.Run();
        // The rest waits at the server, or in the system's own buffers.
        Assert.InRange(request.BytesReceived, 0ul, size / 2ul);
        RunUntil(() => request.IsDone);
        Assert.Null(request.Error);
        Assert.Equal(size, handler.ContentLength);
        Assert.Equal(size, handler.Taken);
        // The step doesn't divide the block size, so the roughly 32 samples in a block fall on
        // changing offsets.
        for (var i = 0; i < size; i += 4099)
            Assert.Equal((byte)(i / (size / 256)), handler.Data[i]);
    }

    [Fact]
    public void A_handler_that_refuses_or_a_caller_that_disposes_aborts_the_request()
    {
        using var server = new LoopbackServer(async (_, stream) =>
        {
            await stream.WriteAsync(LoopbackServer.Head(200, "Content-Length: 1000000"));
            // Sending takes at least 5 seconds and stops at 100,000 of the promised 1,000,000
            // bytes, so neither request can succeed.
            for (var i = 0; i < 1000; i++)
            {
                await stream.WriteAsync(new byte[100]);
                await Task.Delay(5);
            }
        });
        // The first chunk of 100 bytes fits into the 150; the second would make 200 and is
        // refused. After that no third call may come.
        var refusing = new Collector(new byte[100], limit: 150);
        var refused = new HttpRequest(server.Address, handler: refusing).Send();
        var released = HttpRequest.Get(server.Address).Send();
        RunUntil(() => released.BytesReceived > 0);
        released.Dispose();
        RunUntil(() => refused.IsDone && released.IsDone);
        Assert.True(refused.IsNetworkError && released.IsNetworkError);
        Assert.Equal(2, refusing.Calls);
        // Bytes had arrived before Dispose, but an aborted request must not hand out part of a
        // body.
        Assert.Empty(released.Data);
    }

    /// <summary>
    /// Returns the request it was given, finished but not checked for success. Waiting without
    /// frames would never end, as IsDone changes only while they run.
    /// </summary>
    private static HttpRequest Finish(HttpRequest request)
    {
        request.Send();
        RunUntil(() => request.IsDone);
        return request;
    }

    private LoopbackServer Recording(string body, int code = 200) => new((request, stream) =>
    {
        // Recorded before the answer is written, so the entry is there when the client sees its
        // request finished.
        received.Add(request);
        return stream.WriteAsync(LoopbackServer.Full(code, body)).AsTask();
    });

    /// <summary>
    /// Keeps what it is given in an array of limit bytes and refuses a chunk that doesn't fit. The
    /// buffer goes to the base class, and its size bounds the chunks.
    /// </summary>
    private sealed class Collector(byte[] buffer, int limit) : DownloadHandler(buffer)
    {
        public byte[] Data { get; } = new byte[limit];

        public int Taken { get; private set; }

        public int Calls { get; private set; }

        public long ContentLength { get; private set; }

        public override void ReceiveContentLength(long contentLength) => ContentLength = contentLength;

        /// <summary>
        /// Takes the first dataLength bytes of data, as the rest of the array isn't part of the
        /// chunk. A chunk that would overflow Data is counted in Calls but not copied, not even in
        /// part, and the false returned aborts the request.
        /// </summary>
        public override bool ReceiveData(byte[] data, int dataLength)
        {
            Assert.True(MainThread.IsCurrent);
            Calls++;
            if (Taken + dataLength > Data.Length)
                return false;
            data.AsSpan(0, dataLength).CopyTo(Data.AsSpan(Taken));
            Taken += dataLength;
            return true;
        }
    }
}
