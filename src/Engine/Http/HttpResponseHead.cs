namespace Engine;

/// <summary>The status line and headers of an HTTP response.</summary>
/// <param name="Code">The status code.</param>
/// <param name="Status">Code and reason as text.</param>
/// <param name="Length">Bytes of the body; -1 if unknown.</param>
/// <param name="Headers">The headers, keyed case-insensitively by name.</param>
internal sealed record HttpResponseHead(int Code, string Status, long Length, Dictionary<string, string> Headers);
