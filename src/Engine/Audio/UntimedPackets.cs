using NVorbis.Contracts;

namespace Engine;

/// <summary>
/// Hides the granule positions of Ogg packets from the Vorbis decoder. It trims the last packet by its position, and loops
/// forever if a corrupt one trims more than the packet holds.
/// </summary>
internal sealed class UntimedPackets(IPacketProvider source) : IPacketProvider
{
    /// <summary>The length of the sound in frames, as the last packet claims it.</summary>
    public long? FinalPosition { get; private set; }

    public bool CanSeek => false;

    public int StreamSerial => source.StreamSerial;

    public IPacket GetNextPacket() => HidePosition(source.GetNextPacket());

    public IPacket PeekNextPacket() => HidePosition(source.PeekNextPacket());

    public long SeekTo(long granulePos, int preRoll, GetPacketGranuleCount getPacketGranuleCount) => throw new NotSupportedException();

    public long GetGranuleCount() => throw new NotSupportedException();

    private IPacket HidePosition(IPacket packet)
    {
        if (packet is NVorbis.DataPacket { IsEndOfStream: true, GranulePosition: { } position } last)
        {
            FinalPosition = position;
            last.GranulePosition = null;
        }
        return packet;
    }
}
