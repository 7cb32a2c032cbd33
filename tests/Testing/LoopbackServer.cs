/*
 * Serves HTTP on the loopback address for tests. The constructor starts the listener and the
 * accept loop, which hands a connection to Serve without waiting for it, so requests can overlap.
 * Serve collects a request until IsWhole accepts it, then lets the test's delegate write the
 * answer, for which Head and Full build bytes.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Testing;

/// <summary>A web server on a free port whose answers are written byte by byte by the test; each connection carries one request.</summary>
public sealed class LoopbackServer : IDisposable
{
    /// <summary>
    /// Port 0 lets the system pick a free port; Address reads the real one once the listener has
    /// started.
    /// </summary>
    private readonly TcpListener listener = new(IPAddress.Loopback, 0);
    private readonly Func<string, Stream, Task> answer;

    /// <param name="answer">Gets the whole request as a string, one character per byte, and the stream to answer into.</param>
    public LoopbackServer(Func<string, Stream, Task> answer)
    {
        this.answer = answer;
        listener.Start();
        _ = Accept();
    }

    public string Address => $"http://127.0.0.1:{((IPEndPoint)listener.LocalEndpoint).Port}";

    public static byte[] Head(int code, string headers) => Encoding.Latin1.GetBytes($"HTTP/1.1 {code} Test\r\n{headers}\r\n\r\n");

    /// <summary>
    /// Content-Length counts bytes, not characters: a body of "é" has 2.
    /// </summary>
    public static byte[] Full(int code, string body) =>
        [.. Head(code, $"Content-Length: {Encoding.UTF8.GetByteCount(body)}\r\nConnection: close"), .. Encoding.UTF8.GetBytes(body)];

    public void Dispose() => listener.Dispose();

    private async Task Accept()
    {
        // Disposing the listener makes the pending accept throw, which is how the loop ends.
        try
        {
            while (true)
                _ = Serve(await listener.AcceptTcpClientAsync());
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException or InvalidOperationException)
        {
        }
    }

    private async Task Serve(TcpClient client)
    {
        using (client)
        {
            var stream = client.GetStream();
            var request = new StringBuilder();
            while (!IsWhole(request.ToString()))
            {
                var buffer = new byte[4096];
                var count = await stream.ReadAsync(buffer);
                // The client closed the connection before its request was complete, so the
                // delegate isn't called.
                if (count == 0)
                    return;
                // Latin-1 turns each byte into one character, so IsWhole can compare string
                // lengths with Content-Length.
                request.Append(Encoding.Latin1.GetString(buffer, 0, count));
            }
            try
            {
                await answer(request.ToString(), stream);
            }
            catch (IOException)
            {
                // The client has hung up.
            }
        }
    }

    private static bool IsWhole(string request)
    {
        var end = request.IndexOf("\r\n\r\n", StringComparison.Ordinal);
        if (end < 0)
            return false;
        var length = request[..end].Split("\r\n").FirstOrDefault(static line => line.StartsWith("Content-Length:", StringComparison.OrdinalIgnoreCase));
        // The 4 skips the blank line's separator. With "Content-Length: 5", at least 5 characters
        // must follow it; without that header, the end of the headers is enough.
        return request.Length - end - 4 >= (length is null ? 0 : int.Parse(length["Content-Length:".Length..]));
    }
}
