using System.Net;

namespace Engine;

/// <summary>The proxy that the system names, but not for servers on this machine: none could reach them.</summary>
internal sealed class OutsideProxy : IWebProxy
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
