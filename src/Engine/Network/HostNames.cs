using System.Collections.Concurrent;
using System.Net;

namespace Engine;

/// <summary>
/// Looks up the addresses of servers. Each lookup has a thread of its own: the system's call blocks for many seconds when no name server
/// answers, and a page of portraits would take all the threads that loads and the game server's messages need.
/// </summary>
public static class HostNames
{
    private static readonly ConcurrentDictionary<string, Lazy<Task<IPAddress[]>>> Running = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>The system's blocking call; tests put a name server of their own in its place.</summary>
    internal static Func<string, IPAddress[]> LookUp { get; set; } = Dns.GetHostAddresses;

    public static Task<IPAddress[]> Resolve(string host, CancellationToken cancel) =>
        IPAddress.TryParse(host, out var address) ? Task.FromResult<IPAddress[]>([address]) : Running.GetOrAdd(host, Start).Value.WaitAsync(cancel);

    // Lazy, so that a lookup that ends at once finds its entry to remove.
    private static Lazy<Task<IPAddress[]>> Start(string host) => new(() => Task.Factory.StartNew(
        () =>
        {
            try
            {
                return LookUp(host);
            }
            finally
            {
                Running.TryRemove(host, out _);
            }
        },
        CancellationToken.None,
        TaskCreationOptions.LongRunning,
        TaskScheduler.Default));
}
