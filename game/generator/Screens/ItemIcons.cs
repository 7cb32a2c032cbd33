/*
 * Describes a set of icons as stacks of SVG paths, each found by its name. An entry chains calls
 * of Solid, Flat and Line on a new Drawing, and these only record the layers, so nothing is parsed
 * or painted until Drawing.Sheet or Render replays them. The order of the calls is the order of
 * painting: a handle comes before the part that covers its end, and lines and highlights follow
 * the shape they lie on. Emoji takes several of its pictures from here by name.
 */
using static Generator.Drawing;

namespace Generator;

/// <summary>The coloured icons of items, skills and menu pages.</summary>
public static class ItemIcons
{
    /// <summary>
    /// These are opaque, as Solid needs: it makes the light and dark ends of its gradient from the
    /// colour by mixing in 35 per cent of white or of ink, and the mix has no transparency. The
    /// gradient spans the bounds of each shape, so a small berry runs from light to dark just as
    /// fully as a large leaf.
    /// </summary>
    private const string Gold = "#f0b848", Red = "#d8403c", Jade = "#4cc090", Wood = "#9a5e34", Paper = "#f4e2b8", Steel = "#b8c8dc", Blue = "#4a78c8";
    /// <summary>
    /// Eight digits put the alpha first: b0 is 176 of 255, about 69 per cent white, and 60 is 96 of
    /// 255, about 38 per cent of the colour that Drawing uses for outlines. Both let the shape
    /// below show through, so they belong in Line or Flat and after the shape they mark.
    /// </summary>
    private const string Shine = "#b0ffffff", Shade = "#602a1620";

    /// <summary>
    /// Coordinates run from 0 to 48 with y downwards. A second contour in one path cuts a hole, as
    /// the square in the coin does, because Drawing fills by the even-odd rule. A stroke of 0.1
    /// such as "V17.1" makes a dot as wide as the pen, thanks to the round caps. An arc whose ends
    /// lie two radii apart is a half circle, like the notches of the ticket, from 20 to 28 with
    /// radius 4. A repeated key replaces the earlier entry without an error, and a lookup of a
    /// missing one throws.
    /// </summary>
    public static IReadOnlyDictionary<string, Drawing> All { get; } = new Dictionary<string, Drawing>
    {
        ["brush"] = new Drawing()
            .Solid("M39 4 L44 9 L23 30 L18 25 Z", Wood).Solid("M20 22 L26 28 L22 32 L16 26 Z", Gold)
            .Solid("M16 26 L22 32 C20 41 11 41 4 44 C8 37 7 28 16 26 Z", Paper).Flat("M7.5 35 C9 38 12 38 15 39.5 L4 44 Z", "#3a4a90"),
        ["coin"] = new Drawing()
            .Solid(Circle(24, 24, 19) + " M19 19 H29 V29 H19 Z", Gold).Line(Circle(24, 24, 15.5f), Shade, 1f)
            .Line("M21.5 13.5 H26.5 M24 11.5 V16 M21.5 34.5 H26.5 M24 32 V36.5 M12 22 H16 M12 26 H16 M32 22 H36 M32 26 H36", "#8a5a18"),
        ["compass"] = new Drawing()
            .Solid(Circle(24, 24, 20), Gold).Solid(Circle(24, 24, 15.5f), "#2c4a7c").Line("M24 10 V13 M24 35 V38 M10 24 H13 M35 24 H38", Paper)
            .Solid("M34 14 L27.5 27.5 L20.5 20.5 Z", Red).Solid("M14 34 L27.5 27.5 L20.5 20.5 Z", Paper),
        ["fan"] = new Drawing()
            .Solid("M24 40 L3 20 A29 29 0 0 1 45 20 Z", Paper).Flat("M3.8 20 A29 29 0 0 1 44.2 20 L40 24 A23 23 0 0 0 8 24 Z", "#e8789c")
            .Line("M24 40 L10 15 M24 40 L19 11.5 M24 40 L29 11.5 M24 40 L38 15", Shade, 1f).Solid("M24 41 L16 32.5 A12 12 0 0 1 32 32.5 Z", Wood).Solid(Circle(24, 40, 2.5f), Gold),
        ["gear"] = new Drawing()
            .Solid("M20 4 H28 L29 10 L33.6 12.6 L39.3 10.5 L43.3 17.5 L38.6 21.4 V26.6 L43.3 30.5 L39.3 37.5 L33.6 35.4 L29 38 L28 44 H20 L19 38 L14.4 35.4 "
                + "L8.7 37.5 L4.7 30.5 L9.4 26.6 V21.4 L4.7 17.5 L8.7 10.5 L14.4 12.6 L19 10 Z " + Circle(24, 24, 7), Steel).Line(Circle(24, 24, 10.5f), Shade, 1f),
        ["gourd"] = new Drawing()
            .Solid("M21.5 3 H26.5 V10 H21.5 Z", Wood).Solid("M19 22 A8 8 0 1 1 29 22 A12 12 0 1 1 19 22 Z", "#e8903c")
            .Line("M18.5 22 H29.5 C35 22 37 26 38 31", Red, 2.4f).Line("M16 33 A8 8 0 0 1 19 27", Shine, 1.8f),
        ["hammer"] = new Drawing()
            .Solid("M26 18 L30.5 22.5 L9.5 44 L4.5 39 Z", Wood).Solid("M25 3 L45 23 L36 32 L16 12 Z", Steel).Line("M29 7.5 L20.5 16 M40.5 19 L32 27.5", Gold, 2f),
        ["hat"] = new Drawing()
            .Line("M14 31 C15 44 33 44 34 31 M24 41 L21 46 M24 41 L27 46", Red, 1.8f).Solid("M24 7 L46 29 C36 36 12 36 2 29 Z", "#e0b468")
            .Line("M24 8 L12 32 M24 8 V34 M24 8 L36 32 M9 22.5 C17 27.5 31 27.5 39 22.5", Shade, 1f).Solid("M24 5 L29.5 12.5 Q24 15 18.5 12.5 Z", Red),
        ["herb"] = new Drawing()
            .Line("M24 44 V20", "#4c8a3c", 2.4f).Solid("M24 38 C11 40 5 32 4 23 C15 22 23 28 24 38 Z", "#58b850").Solid("M24 34 C37 36 43 28 44 19 C33 18 25 24 24 34 Z", "#58b850")
            .Line("M22 36 L10 27 M26 32 L38 23", Shade, 1f).Solid(Circle(19, 16, 5), Red).Solid(Circle(28, 14, 5), Red).Solid(Circle(22.5f, 8.5f, 4.5f), Red),
        ["horseshoe"] = new Drawing()
            .Solid("M11 5 H20 V10 C12 22 14 35 24 35 C34 35 36 22 28 10 V5 H37 C46 22 44 44 24 44 C4 44 2 22 11 5 Z", Gold)
            .Line("M13 14 V14.1 M10.5 24 V24.1 M13 34 V34.1 M35 14 V14.1 M37.5 24 V24.1 M35 34 V34.1 M24 39.5 V39.6", "#6a4010", 2.4f),
        ["jade"] = new Drawing()
            .Line("M24 2 V8 M24 34 V38", Red, 2f).Solid(Circle(24, 21, 15) + Circle(24, 21, 4.5f), Jade).Line(Circle(24, 21, 10), Shade, 1f)
            .Line("M12 18 A12.5 12.5 0 0 1 20 9.3", Shine, 1.6f).Solid("M22 38 H26 L29 46 H19 Z", Red),
        ["lantern"] = new Drawing()
            .Line("M24 2 V8 M24 38 V46 M21 39 L20.5 45 M27 39 L27.5 45", Gold, 1.6f).Solid(Ellipse(24, 22, 18, 14), Red).Flat(Ellipse(24, 22, 8, 10), "#70ffd070")
            .Line(Ellipse(24, 22, 11, 14) + Ellipse(24, 22, 4, 14), Shade, 1f).Solid("M17 6 H31 V10.5 H17 Z", Gold).Solid("M17 33.5 H31 V38 H17 Z", Gold),
        ["letter"] = new Drawing()
            .Solid("M22 19 H39 Q45 19 45 25 V33 Q45 39 40 39 L41 45 L33 39 H22 Q17 39 17 33 Z", Jade)
            .Solid("M10 5 H31 Q38 5 38 12 V22 Q38 29 31 29 H17 L8 36 L9.5 29 Q3 29 3 22 V12 Q3 5 10 5 Z", Paper).Line("M12.5 17 V17.1 M20.5 17 V17.1 M28.5 17 V17.1", Wood, 4f),
        ["mirror"] = new Drawing()
            .Solid("M21.5 32 H26.5 L27.5 46 H20.5 Z", Wood).Solid(Circle(24, 19, 16), Gold).Solid(Circle(24, 19, 12), "#88c8e8").Line("M17 20 L25 12 M21 23 L29 15", Shine, 1.8f),
        ["peach"] = new Drawing()
            .Solid("M25 5 C31 11 42 15 42 28 C42 40 30 43 24 40 C18 43 6 40 6 28 C6 16 18 13 25 5 Z", "#f8909c").Line("M25 7 C31 18 30 30 24 39", Shade, 1.2f)
            .Solid("M24 41 C18 33 8 34 3 40 C9 46 19 46 24 41 Z", "#58b850").Solid("M24 41 C30 33 40 34 45 40 C39 46 29 46 24 41 Z", "#58b850").Line("M11 27 Q11 21 16 18", Shine, 1.8f),
        ["potion"] = new Drawing()
            .Solid("M20 3 H28 V10 H20 Z", Wood).Solid("M19.5 10 H28.5 V17 A14.5 14.5 0 1 1 19.5 17 Z", "#c0dcec")
            .Flat("M12.2 28 Q18 25 24 28 T35.8 28 A12.2 12.2 0 1 1 12.2 28 Z", "#e83850").Solid("M17.5 8.5 H30.5 V12.5 H17.5 Z", Gold).Line("M15.5 31 Q16 37 21 39", Shine, 1.8f),
        ["pouch"] = new Drawing()
            .Solid("M18 16 L12 5 Q18 8 24 4 Q30 8 36 5 L30 16 Z", "#c87840").Solid("M18 15 H30 C40 22 45 34 40 41 C36 46 12 46 8 41 C3 34 8 22 18 15 Z", "#c87840")
            .Line("M17 15.5 H31 M29 16 L35 23 M29 16 L29.5 24", Red, 2.6f).Solid(Circle(23, 33, 6.5f) + " M21 31 H25 V35 H21 Z", Gold),
        ["scroll"] = new Drawing()
            .Solid("M10 10 H38 V38 H10 Z", Paper).Line("M31 16 V31 M25 16 V27 M19 16 V23", "#5a4038", 1.8f).Flat("M15 28 H20 V33 H15 Z", Red)
            .Solid("M7 5 H41 A3.5 3.5 0 0 1 41 12 H7 A3.5 3.5 0 0 1 7 5 Z", Blue).Solid("M7 36 H41 A3.5 3.5 0 0 1 41 43 H7 A3.5 3.5 0 0 1 7 36 Z", Blue),
        ["sword"] = new Drawing()
            .Solid("M44 4 L42.5 13 L20 34 L14 28 L35 5.5 Z", Steel).Line("M41 7 L18 30", Shine, 1f).Solid("M13 31 L17 35 L9 43 L5 39 Z", Red)
            .Solid("M11 23 Q19 26 22 29.5 L25 37 L21 38 L10 27 Z", Gold).Solid(Circle(6.5f, 41.5f, 3.5f), Gold),
        ["tea"] = new Drawing()
            .Line("M36 21 C47 18 46 35 35 35", Blue, 3f).Solid("M13 25 L7 17 L2.5 18 C6 23 5 34 14 36 Z", "#dce8f4").Solid("M17 17 H31 C42 24 39 38 32 42 H16 C9 38 6 24 17 17 Z", "#dce8f4")
            .Line("M12 30 Q16 25 20 30 T28 30 T36 30", Blue, 2f).Solid("M16 17 Q24 7 32 17 Z", Blue).Solid(Circle(24, 10, 2.5f), Gold),
        ["ticket"] = new Drawing()
            .Solid("M3 12 H45 V20 A4 4 0 0 0 45 28 V36 H3 V28 A4 4 0 0 0 3 20 Z", Red).Line("M35 15 V17 M35 20.5 V22.5 M35 26 V28 M35 31 V33", Paper, 1.2f)
            .Solid("M20 15 L22.6 21 L29 21.5 L24.2 25.8 L25.6 32 L20 28.8 L14.4 32 L15.8 25.8 L11 21.5 L17.4 21 Z", Gold),
    };
}
