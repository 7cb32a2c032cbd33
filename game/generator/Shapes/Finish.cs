namespace Generator;

/// <summary>A material that models are made of: its name, and how many metres its texture covers.</summary>
/// <param name="Opacity">Fraction of light that a face of it holds back; leaves let some through.</param>
public sealed record Finish(string Name, float Metres = 1f, float Opacity = 1f)
{
    public static readonly Finish
        Paving = new("paving", 4f),
        Plaster = new("plaster", 3f),
        RoofTiles = new("roof-tiles", 1.2f),
        Pebbles = new("pebbles"),
        Moss = new("moss", 2f),
        Meadow = new("meadow", 6f),
        Trail = new("trail", 6f),
        Granite = new("granite", 1.5f),
        Wood = new("wood"),
        Bark = new("bark"),
        Water = new("water", 2f),
        Ornament = new("ornament"),
        Plaque = new("plaque"),
        Foliage = new("foliage", Opacity: 0.45f),
        Fir = new("fir", Opacity: 0.8f),
        Glow = new("lantern-glow"),
        Halo = new("halo"),
        Hills = new("hills");
}
