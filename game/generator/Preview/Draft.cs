/*
 * Renders one picture of a scene described in a text file, so that models can be looked at from
 * the command line. Run reads the file line by line: a known first word changes a setting of the
 * stage or camera, and any other word is taken as the name of a model that Make builds. The
 * picture is taken after the last line, so settings may stand anywhere; a repeated setting
 * replaces the earlier one, while lamps and models add up.
 */
using System.Globalization;
namespace Generator;
static class Draft
{
    /// <summary>
    /// An unknown name throws, so a misspelt setting also ends the run before a picture is made.
    /// </summary>
    static Model Make(string n) => n switch
    {
        "stone-lantern" => Lanterns.Stone(), "hanging-lantern" => Lanterns.Hanging(), "lantern-post" => Lanterns.Post(), "floating-lantern" => Lanterns.Floating(),
        "gate" => Gate.Build(), "wall" => Walls.Plain("wall", 0f), "moon-gate" => Walls.Moon(), "wall-corner" => Walls.Corner(),
        "pine" => Plants.Pine(), "maple" => Plants.MapleTree(), "bamboo" => Plants.Bamboo(), "grass" => Plants.Grass(), "fallen-leaves" => Plants.FallenLeaves(),
        "court" => Grounds.Court(), "moss-bed" => Grounds.Bed(), "pond" => Grounds.Pond(), "bench" => Furniture.Bench(), "tea-table" => Furniture.TeaTable(),
        "pagoda" => Distance.Pagoda(), "hills" => Distance.Hills(),
        "rock" => Stones.Rock("rock", new Vector3(1.6f, 1.1f, 1.2f), 4), "tall-rock" => Stones.Rock("tall-rock", new Vector3(1.1f, 2.4f, 0.9f), 8),
        _ => throw new ArgumentException(n),
    };

    public static void Run(string textures, string list, string output)
    {
        var stage = new Stage(textures);
        var models = new Dictionary<string, Model>();
        Vector3 eye = default, target = default; float fov = 45; int w = 667, h = 384, s = 1;
        Vector3 top = new(0.05f, 0.08f, 0.18f), horizon = new(0.85f, 0.42f, 0.22f), glow = new(1f, 0.5f, 0.2f);
        var lines = File.ReadAllLines(list).Select(l => l.Split('#')[0].Split(' ', StringSplitOptions.RemoveEmptyEntries)).Where(p => p.Length > 0).ToList();
        foreach (var p in lines)
        {
            // Numbers that are left out read as 0 unless a default is given, so a camera line
            // needs its field of view and a size line all three values.
            float F(int i, float d = 0) => i < p.Length ? float.Parse(p[i], CultureInfo.InvariantCulture) : d;
            Vector3 V(int i) => new(F(i), F(i + 1), F(i + 2));
            switch (p[0])
            {
                case "camera": eye = V(1); target = V(4); fov = F(7); break;
                case "size": w = (int)F(1); h = (int)F(2); s = (int)F(3); break;
                case "sun": stage.SunDirection = V(1).Normalized(); stage.SunColor = V(4); break;
                case "ambient": stage.SkyColor = V(1); stage.GroundColor = V(4); break;
                case "sky": top = V(1); horizon = V(4); glow = V(7); break;
                case "fog": stage.Fog = F(1); break;
                case "lamp": stage.Lamps.Add(new(V(1), V(4), F(7))); break;
                default:
                    // A model is built, smoothed and shaded once per name, and further lines only
                    // place it again.
                    if (!models.TryGetValue(p[0], out var m))
                    {
                        m = models[p[0]] = Make(p[0]);
                        m.Smooth();
                        if (p[0] == "court") m.Occlude(2.5f, Grounds.Surroundings().Facets);
                        else if (p[0] != "hills" && p[0] != "pagoda") m.Occlude(1.5f);
                    }
                    // The order is position, turn, scale, glow: "rock 2 0 1 90 1.5" stands at (2,
                    // 0, 1), turned by 90 and half as large again.
                    stage.Add(m, Matrix4.Placement(V(1), Rotations.Euler(0, F(4), 0), new Vector3(F(5, 1))), p.Length > 6 ? V(6) : new Vector3(1f, 0.75f, 0.45f));
                    break;
            }
        }
        var sun = stage.SunDirection;
        stage.Backdrop = d =>
        {
            var height = MathF.Pow(MathF.Abs(d.Y), 0.55f);
            var c = Vector3.Lerp(horizon, top, height);
            var t = MathF.Max(0, Vector3.Dot(d, sun));
            // Straight at the sun this adds 1.25 times the glow, and 45 degrees away only about
            // 0.06.
            return c + glow * (MathF.Pow(t, 24) + 0.25f * MathF.Pow(t, 4));
        };
        stage.Shoot(output, eye, target, fov, w, h, s);
    }
}
