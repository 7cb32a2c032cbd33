namespace Engine;

/// <summary>The head of a server's answer.</summary>
/// <param name="Code">The status code.</param>
/// <param name="Status">Code and reason as text.</param>
/// <param name="Length">Bytes of the body; -1 if the server doesn't tell.</param>
/// <param name="Headers">By name, whatever its case.</param>
internal sealed record HttpAnswer(int Code, string Status, long Length, Dictionary<string, string> Headers);
