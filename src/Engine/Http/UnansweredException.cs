using System.Net.Sockets;

namespace Engine;

/// <summary>A connection to a web server broke before an answer came. Whether the server has done what it was asked for is unknown.</summary>
/// <param name="cause">What went wrong.</param>
/// <param name="wasKept">The connection has served an earlier request, so it may have been dead for long.</param>
internal sealed class UnansweredException(IOException cause, bool wasKept) : Exception(cause.Message, cause)
{
    public bool WasKept => wasKept;

    /// <summary>The server has confirmed nothing for too long, or has reset the connection, as a full one does with those in its queue.</summary>
    public bool WasLost => GetBaseException() is SocketException;
}
