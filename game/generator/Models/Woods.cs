namespace Generator;

/// <summary>The colours that the wood of this court is painted with.</summary>
public static class Woods
{
    public static readonly Color
        Dark = Paint.Hex(0x6B5140),
        Lacquer = Paint.Hex(0xB03A2A),
        Door = Paint.Hex(0x963026),
        Pale = Paint.Hex(0xC9A880),
        Black = Paint.Hex(0x3A302B);
}
