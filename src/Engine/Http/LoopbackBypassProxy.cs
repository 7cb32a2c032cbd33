using System.Net;

namespace Engine;

/// <summary>The system proxy, bypassed for loopback addresses, which no proxy could reach.</summary>
internal sealed class LoopbackBypassProxy : IWebProxy
{
    private readonly IWebProxy system = HttpClient.DefaultProxy;

    public ICredentials? Credentials
    {
        get => system.Credentials;
        set => system.Credentials = value;
    }

    public Uri? GetProxy(Uri destination) => IsBypassed(destination) ? null : system.GetProxy(destination);

    public bool IsBypassed(Uri host) => host.IsLoopback || system.IsBypassed(host);
}
