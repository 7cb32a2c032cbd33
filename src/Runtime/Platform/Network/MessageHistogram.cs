using System.Buffers.Binary;
using System.Text;

namespace SrpEngine.Modules;

/// <summary>Counts messages by type, the number in their first two bytes, for a line in the log.</summary>
internal sealed class MessageHistogram
{
    private readonly Dictionary<ushort, int> counts = [];

    public void Add(ReadOnlySpan<byte> body)
    {
        // A shorter message counts as if zeros followed.
        Span<byte> head = stackalloc byte[2];
        body[..Math.Min(body.Length, 2)].CopyTo(head);
        var type = BinaryPrimitives.ReadUInt16LittleEndian(head);
        counts[type] = counts.GetValueOrDefault(type) + 1;
    }

    /// <summary>The total and then the types, the most frequent first.</summary>
    public string Report(string title)
    {
        var line = new StringBuilder($"{title}:{counts.Values.Sum()}\t");
        foreach (var info in counts.Select(static pair => new MsgInfo(pair.Key, pair.Value)).OrderByDescending(static info => info.count))
            line.Append($"[{info.msgType}] {info.count}\t");
        return line.ToString();
    }
}
