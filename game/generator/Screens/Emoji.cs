/*
 * Holds the chat's pictures as a fixed list of drawings, made when the class is first used. Most
 * start from Face, a shaded disc, and add eyes and mouths as strokes and flat shapes; the last
 * four are icons borrowed from ItemIcons.
 */
using static Generator.Drawing;

namespace Generator;

/// <summary>The chat's emoji, in the order of the keys in lua/stops/ui/emoji.lua.</summary>
public static class Emoji
{
    public const int Columns = 4;

    private const string Ink = "#4a2818", Yellow = "#fcc83c", Red = "#e8404c";
    /// <summary>
    /// Each string starts with its own M, so they can be joined to one path without a separator.
    /// </summary>
    private const string Eyes = "M17 18 V21 M31 18 V21", HappyEyes = "M12.5 20 Q16.5 14.5 20.5 20 M27.5 20 Q31.5 14.5 35.5 20", Smile = "M14 29 Q24 39 34 29";
    private const float Pen = 2.8f;

    /// <summary>
    /// The borrowed icons are the same objects as in ItemIcons, so a layer added to one here would
    /// show there too.
    /// </summary>
    public static IReadOnlyList<Drawing> All { get; } =
    [
        Face().Line(Eyes + Smile, Ink, Pen),
        Face().Line(HappyEyes, Ink, Pen).Flat("M12 26 H36 C35 43 13 43 12 26 Z", Ink).Flat("M14.5 27.5 H33.5 L32.5 31 H15.5 Z", "#ffffff"),
        Face().Line("M17 18 V21 M27.5 20 Q31.5 17 35.5 20 " + Smile, Ink, Pen),
        Face().Flat("M7 16 H41 L39 25 Q33 29 27 25 L25.5 20 H22.5 L21 25 Q15 29 9 25 Z", "#202030").Line("M18 34 Q26 38 32 32", Ink, Pen),
        Face().Line(Eyes, Ink, Pen).Flat(Ellipse(24, 33, 4.5f, 6), Ink),
        Face().Line(Eyes + "M16 35 Q24 28 32 35", Ink, Pen).Solid("M35 23 C42 32 39 36 35 36 C31 36 29 32 35 23 Z", "#58b0f0"),
        Face("#f07848").Line("M12 15 L21 20 M36 15 L27 20 M17 22 V24 M31 22 V24 M17 35 Q24 30 31 35", Ink, Pen),
        new Drawing().Solid("M24 43 C-6 24 8 -2 24 14 C40 -2 54 24 24 43 Z", Red).Line("M10 19 Q10.5 13 16 13", "#b0ffffff", 2f),
        ItemIcons.All["lantern"],
        ItemIcons.All["tea"],
        ItemIcons.All["peach"],
        ItemIcons.All["sword"],
    ];

    private static Drawing Face(string color = Yellow) => new Drawing().Solid(Circle(24, 24, 21), color);
}
