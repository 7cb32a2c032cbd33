using System.Net;
using System.Net.Sockets;
using System.Runtime.InteropServices;
using System.Text;

namespace Runtime.Tests.Platform.Network;

/// <summary>A web server that keeps its connections for further requests, and can lose them in the ways of real networks.</summary>
internal sealed class KeepAliveServer : IDisposable
{
    private readonly TcpListener listener = new(IPAddress.Loopback, 0);
    private readonly List<Socket> connections = [];
    private readonly Func<string, byte[]?> read;
    private int requests;

    /// <param name="read">The body for a path, or null if there is none.</param>
    public KeepAliveServer(Func<string, byte[]?> read)
    {
        this.read = read;
        listener.Start();
        _ = Accept();
    }

    public int Port => ((IPEndPoint)listener.LocalEndpoint).Port;

    /// <summary>Whole requests that have arrived.</summary>
    public int Requests => Volatile.Read(ref requests);

    /// <summary>This many requests are taken and never answered, as the server closes their connections.</summary>
    public int Crashes { get; set; }

    /// <summary>Whatever is sent over the present connections is lost, as after a change of network. New ones work.</summary>
    public void LoseLine()
    {
        // A filter that accepts no byte of any packet: one instruction, "return 0".
        var filter = GCHandle.Alloc(new byte[] { 6, 0, 0, 0, 0, 0, 0, 0 }, GCHandleType.Pinned);
        var program = new byte[16];
        program[0] = 1;
        BitConverter.TryWriteBytes(program.AsSpan(8), (long)filter.AddrOfPinnedObject());
        foreach (var connection in Take())
            connection.SetRawSocketOption(1, 26, program);
        filter.Free();
    }

    public void CloseConnections()
    {
        foreach (var connection in Take())
            connection.Close();
    }

    public void Dispose()
    {
        listener.Dispose();
        CloseConnections();
    }

    private Socket[] Take()
    {
        lock (connections)
        {
            Socket[] all = [.. connections];
            connections.Clear();
            return all;
        }
    }

    private async Task Accept()
    {
        try
        {
            while (true)
            {
                var connection = await listener.AcceptSocketAsync();
                lock (connections)
                    connections.Add(connection);
                _ = Serve(connection);
            }
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException or InvalidOperationException)
        {
        }
    }

    private async Task Serve(Socket connection)
    {
        try
        {
            await using var stream = new NetworkStream(connection, ownsSocket: true);
            using var reader = new StreamReader(stream, Encoding.Latin1);
            while (await reader.ReadLineAsync() is { } line)
            {
                var length = 0;
                while (await reader.ReadLineAsync() is { Length: > 0 } header)
                {
                    if (header.StartsWith("Content-Length:", StringComparison.Ordinal))
                        length = int.Parse(header["Content-Length:".Length..]);
                }
                if (length > 0)
                    await reader.ReadBlockAsync(new char[length]);
                Interlocked.Increment(ref requests);
                if (Crashes > 0)
                {
                    Crashes--;
                    return;
                }
                var body = read(line.Split(' ')[1].TrimStart('/').Split('?')[0]);
                await stream.WriteAsync(Encoding.ASCII.GetBytes($"HTTP/1.1 {(body is null ? 404 : 200)} Test\r\nContent-Length: {body?.Length ?? 0}\r\n\r\n"));
                if (!line.StartsWith("HEAD", StringComparison.Ordinal))
                    await stream.WriteAsync(body);
            }
        }
        catch (Exception e) when (e is IOException or ObjectDisposedException)
        {
        }
        finally
        {
            lock (connections)
                connections.Remove(connection);
        }
    }
}
