using NVorbis.Contracts;
using IPacketProvider = NVorbis.Contracts.IPacketProvider;

namespace Engine;

/// <summary>
/// The packets of the first stream in an Ogg file, without those that lie on damaged pages. It goes through the file once, while the
/// decoder's own reader can be made to search the same bytes forever.
/// </summary>
internal sealed class OggPackets : IPacketProvider
{
    private readonly IEnumerator<Packet> packets;
    private Packet? next;

    public OggPackets(byte[] file) => packets = Read(file).GetEnumerator();

    /// <summary>The length of the sound in frames, once its last page has been read.</summary>
    public long? FrameCount { get; private set; }

    public bool CanSeek => false;

    public int StreamSerial => 0;

    public IPacket GetNextPacket()
    {
        var packet = PeekNextPacket();
        next = null;
        return packet;
    }

    public IPacket PeekNextPacket() => (next ??= packets.MoveNext() ? packets.Current : null)!;

    public long SeekTo(long granulePos, int preRoll, GetPacketGranuleCount getPacketGranuleCount) => throw new NotSupportedException();

    public long GetGranuleCount() => throw new NotSupportedException();

    private IEnumerable<Packet> Read(byte[] file)
    {
        var packet = new List<byte>();
        OggPage? previous = null;
        foreach (var page in OggPage.Read(file))
        {
            if ((previous is { } known && page.Stream != known.Stream) || !page.IsIntact)
                continue;
            // Of a packet that lies on a missing page too, the rest is of no use.
            var isCut = page.IsContinuation && page.Number != previous?.Number + 1;
            if (isCut || !page.IsContinuation)
                packet.Clear();
            previous = page;
            if (page.IsLast)
                FrameCount = page.Position;
            var lastEnd = page.Segments.LastIndexOfAnyExcept(byte.MaxValue);
            var at = page.BodyAt;
            for (var i = 0; i < page.Segments.Length; i++)
            {
                var length = page.Segments[i];
                packet.AddRange(file.AsSpan(at, length));
                at += length;
                if (length == byte.MaxValue)
                    continue;
                if (packet.Count > 0 && !isCut)
                    yield return new Packet([.. packet]) { GranulePosition = i == lastEnd ? page.Position : null };
                packet.Clear();
                isCut = false;
            }
        }
    }

    private sealed class Packet(byte[] data) : NVorbis.DataPacket
    {
        private int position;

        protected override int TotalBits => data.Length * 8;

        public override void Reset()
        {
            position = 0;
            base.Reset();
        }

        protected override int ReadNextByte() => position < data.Length ? data[position++] : -1;
    }
}
