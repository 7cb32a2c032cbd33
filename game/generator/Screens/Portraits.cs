using static Generator.Drawing;

namespace Generator;

/// <summary>Square portraits of the player and two companions, to be cut to a circle.</summary>
public static class Portraits
{
    private const string Skin = "#f8d4b4", Ink = "#2a1620", Gold = "#f0b848";

    public static IReadOnlyDictionary<string, Drawing> All { get; } = new Dictionary<string, Drawing>
    {
        ["player"] = Bust(backdrop: "#d88850", robe: "#3c8c94", hair: "#302838").Line("M17 8.5 L32 5", Gold, 1.5f),
        ["plum"] = Bust(backdrop: "#6a5aa8", robe: "#e06888", hair: "#583030").Solid(Circle(32.5f, 13, 3.4f), "#f8a0b8").Flat(Circle(32.5f, 13, 1), Gold),
        ["crane"] = Bust(backdrop: "#3c7868", robe: "#50608c", hair: "#d8dce4").Solid("M18.5 31 Q24 27 29.5 31 Q28 39 24 43 Q20 39 18.5 31 Z", "#d8dce4"),
    };

    private static Drawing Bust(string backdrop, string robe, string hair) => new Drawing()
        .Flat("M0 0 H48 V48 H0 Z", backdrop).Flat(Circle(24, 22, 18), "#30ffffff")
        .Solid(Ellipse(24, 8, 5, 4.5f), hair).Solid("M12 24 C9 5 39 5 36 24 L37 40 H11 Z", hair)
        .Solid("M5 50 C6 39 15 38 20 35 H28 C33 38 42 39 43 50 Z", robe).Flat("M20.5 31 H27.5 V36 L24 41 L20.5 36 Z", "#e0b090")
        .Line("M19.5 35.5 L24 42 M28.5 35.5 L20 48", "#f4ead8", 2f)
        .Flat("M15 20 C15 10 33 10 33 20 C33 29 28 34 24 34 C20 34 15 29 15 20 Z", Skin)
        .Flat("M14 24 C11 7 37 7 34 24 C32 19 28 18 26 14.5 C23 18 16 19 14 24 Z", hair)
        .Flat(Ellipse(20, 24.5f, 1.2f, 1.6f) + Ellipse(28, 24.5f, 1.2f, 1.6f), Ink).Line("M17.8 23.6 Q20 22.2 21.6 23.4 M30.2 23.6 Q28 22.2 26.4 23.4", Ink, 0.8f)
        .Flat(Ellipse(18.5f, 27.8f, 1.8f, 1) + Ellipse(29.5f, 27.8f, 1.8f, 1), "#50f06060").Line("M22.4 30 Q24 31.2 25.6 30", "#b04040", 0.9f);
}
