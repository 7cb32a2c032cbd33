/*
 * Works out corner normals and then darkens corner colours by how much of the surroundings hides
 * them. Smooth first gathers the faces around each rounded position, then gives each corner a
 * weighted mean of their normals. Occlude starts its rays along those normals, so corners need
 * them before it runs. Both write their results back by replacing facets in the model.
 */
using System.Collections.Concurrent;

namespace Generator;

/// <summary>The last pass over a model: smooth normals and baked ambient occlusion.</summary>
public static class Shading
{
    private const int Rays = 96;

    public static void Smooth(this Model model)
    {
        // The shape is part of the key, so pieces that merely touch are not smoothed into each
        // other.
        var around = new Dictionary<(Vector3, int), List<(Vector3 Normal, float Weight)>>();
        foreach (var facet in model.Facets)
        {
            var normal = facet.Area.Normalized();
            Add(facet.A, facet.B, facet.C);
            Add(facet.B, facet.C, facet.A);
            Add(facet.C, facet.A, facet.B);

            void Add(in Corner at, in Corner left, in Corner right)
            {
                var key = (Rounded(at.Position), facet.Shape);
                if (!around.TryGetValue(key, out var faces)) around[key] = faces = [];
                var cosine = Vector3.Dot((left.Position - at.Position).Normalized(), (right.Position - at.Position).Normalized());
                // Weighting by the angle at the corner makes the split of a face irrelevant: two
                // triangles of 45 degrees count as much as one of 90. The clamp keeps a cosine
                // rounded just past 1 from giving NaN.
                faces.Add((normal, MathF.Acos(Math.Clamp(cosine, -1f, 1f))));
            }
        }

        for (var i = 0; i < model.Facets.Count; i++)
        {
            var facet = model.Facets[i];
            var own = facet.Area.Normalized();
            model.Replace(i, facet with { A = Smoothed(facet.A), B = Smoothed(facet.B), C = Smoothed(facet.C) });

            Corner Smoothed(Corner corner)
            {
                // A corner that already has a normal keeps it, so normals set by hand survive.
                if (corner.Normal.LengthSquared() > 0f) return corner;
                // Only faces turned at most as far from this one as SmoothCosine allows join in,
                // which keeps sharp edges sharp.
                var sum = Vector3.Zero;
                foreach (var (normal, weight) in around[(Rounded(corner.Position), facet.Shape)])
                    if (Vector3.Dot(own, normal) >= facet.SmoothCosine)
                        sum += normal * weight;
                corner.Normal = sum.Normalized();
                return corner;
            }
        }
    }

    /// <summary>Bakes ambient occlusion into the vertex colours.</summary>
    /// <param name="reach">Metres beyond which nothing hides the sky.</param>
    /// <param name="others">Things that stand around the model and shade it too.</param>
    public static void Occlude(this Model model, float reach, IEnumerable<Facet>? others = null)
    {
        var tree = new OcclusionBvh(model.Facets.Concat(others ?? []));
        // Corners that share a rounded position and normal cast their rays once. The loop's
        // threads share this table, while each replaces only its own facet.
        var known = new ConcurrentDictionary<(Vector3, Vector3), float>();
        Parallel.For(0, model.Facets.Count, i =>
        {
            var facet = model.Facets[i];
            if (facet.Finish == Finish.Glow) return;
            model.Replace(i, facet with { A = Shaded(facet.A), B = Shaded(facet.B), C = Shaded(facet.C) });

            Corner Shaded(Corner corner)
            {
                // Rays start slightly off the surface, so that the corner's own faces do not block
                // them.
                var light = known.GetOrAdd((Rounded(corner.Position), Rounded(corner.Normal)), _ => tree.Openness(corner.Position + corner.Normal * 0.012f, corner.Normal, reach, Rays));
                // An openness of 0 still leaves a quarter of the light, and 1 leaves the tint's
                // full strength.
                var shade = Color.ToSrgb(0.25f + 0.75f * light);
                corner.Tint = corner.Tint.Lit(shade);
                return corner;
            }
        });
    }

    public static Vector3 Rounded(Vector3 v) => new(MathF.Round(v.X, 4), MathF.Round(v.Y, 4), MathF.Round(v.Z, 4));
}
