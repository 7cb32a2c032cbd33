/*
 * Draws a scene of placed models into an image file by following rays from the eye. Add moves the
 * facets of a model into the world and loads the pictures of their finishes; Shoot then builds a
 * search tree of these facets and sends several rays through each pixel. Look finds what a ray
 * meets and adds up the light there, with Opacity letting rays through the gaps in leaves and
 * Bumped bending the normal. Models have to be added before Shoot, as the tree is built from the
 * list at that moment.
 */
namespace Generator;

/// <summary>A quick look at models without the game: traces rays, with one sun, some lamps and hard shadows.</summary>
public sealed class Stage(string textures)
{
    private readonly List<Facet> facets = [];
    private readonly Dictionary<Finish, (Picture? Color, Picture? Normals)> pictures = [];

    public readonly record struct Lamp(Vector3 Position, Vector3 Color, float Range);

    public List<Lamp> Lamps { get; } = [];

    public Vector3 SunDirection { get; set; } = new Vector3(-0.75f, 0.5f, -0.5f).Normalized();

    public Vector3 SunColor { get; set; } = new(2.6f, 2.2f, 1.8f);

    public Vector3 SkyColor { get; set; } = new(0.35f, 0.42f, 0.55f);

    public Vector3 GroundColor { get; set; } = new(0.22f, 0.19f, 0.16f);

    public Func<Vector3, Vector3> Backdrop { get; set; } = _ => new Vector3(0.25f, 0.3f, 0.38f);

    public float Fog { get; set; }

    public void Add(Model model) => Add(model, Matrix4.Identity, Vector3.One);

    public void Add(Model model, Matrix4 pose, Vector3 glow)
    {
        foreach (var facet in model.Facets)
        {
            facets.Add(facet with { A = Placed(facet.A), B = Placed(facet.B), C = Placed(facet.C) });
            if (!pictures.ContainsKey(facet.Finish)) pictures[facet.Finish] = Load(facet.Finish);

            Corner Placed(Corner corner)
            {
                corner.Position = pose.Point(corner.Position);
                corner.Normal = pose.Vector(corner.Normal).Normalized();
                // Glowing facets take the colour of this placement, so one lantern model can shine
                // differently in each place.
                if (facet.Finish == Finish.Glow) corner.Tint = new Color(glow.X, glow.Y, glow.Z);
                return corner;
            }
        }
    }

    public void Shoot(string path, Vector3 eye, Vector3 target, float fieldOfView, int width, int height, int samples = 2)
    {
        var tree = new RayTree(facets);
        var turn = Rotations.Look(target - eye);
        var scale = MathF.Tan(fieldOfView * Maths.DegreesToRadians / 2f);
        Pictures.Save(path, width, height, (x, y) =>
        {
            var sum = Vector3.Zero;
            for (var i = 0; i < samples * samples; i++)
            {
                // Samples lie on an even grid within the pixel; with two per side the offsets are
                // 0.25 and 0.75.
                var (dx, dy) = ((i % samples + 0.5f) / samples, (i / samples + 0.5f) / samples);
                // The field of view spans the height of the picture; the width follows from the
                // aspect ratio below.
                var at = new Vector2((x + dx) / width * 2f - 1f, (y + dy) / height * 2f - 1f) * scale;
                sum += Look(tree, eye, Vector3.Transform(new Vector3(at.X * width / height, at.Y, 1f).Normalized(), turn));
            }

            return new Color(0f, 0f, 0f) + Color.From(new Vector4(Vector3.Min(sum / (samples * samples), Vector3.One), 1f)).ToSrgb();
        });
    }

    private (Picture?, Picture?) Load(Finish finish)
    {
        var name = finish == Finish.Glow ? "lantern-paper" : finish.Name;
        return (Find(name + ".jpg", true) ?? Find(name + ".png", true), Find(name + "-normal.jpg", false));

        Picture? Find(string file, bool isColor) =>
            File.Exists(Path.Combine(textures, file)) ? new Picture(Path.Combine(textures, file), isColor) : null;
    }

    private Vector3 Look(RayTree tree, Vector3 eye, Vector3 direction)
    {
        // Hits on foliage count only where the leaf is more than half opaque, so the search goes
        // on through the clear parts.
        var hit = tree.Nearest(eye, direction, 500f, hit => Opacity(tree, hit) > 0.5f);
        var backdrop = Backdrop(direction);
        if (hit.Facet < 0) return backdrop;
        var facet = tree[hit.Facet];
        var (a, b, c) = (facet.A, facet.B, facet.C);
        var first = 1f - hit.B - hit.C;
        var uv = (a.Uv * first + b.Uv * hit.B + c.Uv * hit.C) / facet.Finish.Metres;
        var tint = (a.Tint.ToLinear() * first + b.Tint.ToLinear() * hit.B + c.Tint.ToLinear() * hit.C).ToVector().Xyz();
        var (colors, normals) = pictures[facet.Finish];
        var albedo = (colors?.At(uv).Xyz() ?? new Vector3(0.1f)) * tint;
        // Glowing surfaces return here, before shading and fog, and keep their full colour.
        if (facet.Finish == Finish.Glow) return albedo;

        var normal = (a.Normal * first + b.Normal * hit.B + c.Normal * hit.C).Normalized();
        if (normals is not null) normal = Bumped(facet, normal, normals.At(uv).Xyz() * 2f - Vector3.One);
        var position = eye + direction * hit.Distance;
        // The start moves one centimetre to the side the ray came from, so that the surface does
        // not cast a shadow on itself.
        var start = position + facet.Area.Normalized() * (Vector3.Dot(facet.Area, direction) > 0f ? -0.01f : 0.01f);

        // A normal pointing straight up gets the sky's colour, one pointing down the ground's and
        // a level one half of each.
        var light = Vector3.Lerp(GroundColor, SkyColor, normal.Y * 0.5f + 0.5f);
        light += SunColor * Lit(normal, SunDirection, 300f);
        foreach (var lamp in Lamps)
        {
            var away = lamp.Position - position;
            var distance = away.Length();
            if (distance >= lamp.Range) continue;
            // This brings the lamp smoothly to zero at its range; at half the range the squared
            // factor is still 0.88. Lamps cast no shadows, unlike the sun.
            var window = 1f - MathF.Pow(distance / lamp.Range, 4f);
            light += lamp.Color * (window * window / (distance * distance + 0.1f)) * MathF.Max(0f, Vector3.Dot(normal, away / distance));
        }

        var clear = MathF.Exp(-hit.Distance * Fog);
        // Fog fades towards the backdrop just above the horizon in the same direction, so distant
        // things melt into the sky behind them. With Fog at 0 the surface stays as it is.
        return Vector3.Lerp(Backdrop((direction with { Y = 0.02f }).Normalized()), albedo * light, clear);

        float Lit(Vector3 n, Vector3 towards, float reach)
        {
            var cosine = Vector3.Dot(n, towards);
            return cosine <= 0f ? 0f : cosine * tree.Light(start, towards, reach, h => Opacity(tree, h) > 0.5f ? 1f : 0f);
        }
    }

    private float Opacity(RayTree tree, RayTree.Hit hit)
    {
        var facet = tree[hit.Facet];
        if (facet.Finish != Finish.Foliage) return 1f;
        // The alpha of the colour picture decides, so foliage must have one in the textures
        // folder; other finishes can do without and turn dark grey.
        return pictures[facet.Finish].Color!.At(facet.A.Uv * (1f - hit.B - hit.C) + facet.B.Uv * hit.B + facet.C.Uv * hit.C).W;
    }

    private static Vector3 Bumped(in Facet facet, Vector3 normal, Vector3 bump)
    {
        var (edge1, edge2) = (facet.B.Position - facet.A.Position, facet.C.Position - facet.A.Position);
        var (uv1, uv2) = (facet.B.Uv - facet.A.Uv, facet.C.Uv - facet.A.Uv);
        // Only the sign is needed, since the directions are normalised afterwards. It is -1 where
        // the texture is mirrored on the facet, which turns right and up back to the way u and v
        // grow.
        var area = MathF.Sign(uv1.X * uv2.Y - uv2.X * uv1.Y);
        var right = ((edge1 * uv2.Y - edge2 * uv1.Y) * area).ProjectOnPlane(normal).Normalized();
        var up = ((edge2 * uv1.X - edge1 * uv2.X) * area).ProjectOnPlane(normal).Normalized();
        return (right * bump.X + up * bump.Y + normal * bump.Z).Normalized();
    }
}
