namespace Generator;

/// <summary>Ray-traces the lightmap and the shadow mask of an unwrapped model, for one or several times of day.</summary>
public sealed class LightmapBaker
{
    /// <summary>The light that a white texel stands for; the scene's lightmap must name the same range.</summary>
    public const float Range = 4f;

    private const int SkyRays = 192;
    private const float SkyDistance = 12f;
    private const int SunRays = 16;
    private const float SunAngularRadius = 0.03f;
    private const float SunDistance = 10_000f;
    private const float RayOffset = 0.02f;
    private const int DilationSteps = 3;

    private readonly int size;
    private readonly OcclusionBvh occluders;

    // The surface point that each texel lights; null for texels outside all charts.
    private readonly (Vector3 Position, Vector3 Normal)?[] points;

    public LightmapBaker(Model model, int size, Model? surroundings = null)
    {
        this.size = size;
        // Lights sit behind glowing paper, which mustn't block them.
        occluders = new OcclusionBvh(model.Facets.Concat(surroundings?.Facets ?? []).Where(facet => facet.Finish != Finish.Glow));
        points = new (Vector3, Vector3)?[size * size];
        foreach (var facet in model.Facets) Rasterize(facet);
    }

    /// <summary>Writes NAME-lightmap.png and NAME-shadowmask.png, with two times of day side by side or four in a square.</summary>
    public void Write(string pathPrefix, params BakedLighting[] timesOfDay)
    {
        WriteLightmap(pathPrefix, timesOfDay);
        WriteAtlas(pathPrefix + "-shadowmask.png", timesOfDay, (lighting, position, _) => Color.White.Lit(SunVisibility(lighting, position)));
    }

    /// <summary>Writes the lightmap alone, for a sun that moves.</summary>
    public void WriteLightmap(string pathPrefix, params BakedLighting[] timesOfDay) =>
        WriteAtlas(pathPrefix + "-lightmap.png", timesOfDay, (lighting, position, normal) => Color.From(new Vector4(Irradiance(lighting, position, normal) / Range, 1f)).ToSrgb());

    private void Rasterize(Facet facet)
    {
        var (a, b, c) = (facet.A.LightmapUv * size, facet.B.LightmapUv * size, facet.C.LightmapUv * size);
        var (min, max) = (Vector2.Min(a, Vector2.Min(b, c)), Vector2.Max(a, Vector2.Max(b, c)));
        for (var y = (int)min.Y; y <= (int)max.Y; y++)
        {
            for (var x = (int)min.X; x <= (int)max.X; x++)
            {
                var center = new Vector2(x + 0.5f, y + 0.5f);
                var weights = new Vector3(Vector2.Cross(b - center, c - center), Vector2.Cross(c - center, a - center), Vector2.Cross(a - center, b - center)) / Vector2.Cross(b - a, c - a);
                if (weights is { X: >= 0f, Y: >= 0f, Z: >= 0f }) points[y * size + x] = Interpolate(weights);
            }
        }

        // A face smaller than a texel may cover no texel centre at all.
        var centroid = (a + b + c) / 3f;
        points[(int)centroid.Y * size + (int)centroid.X] ??= Interpolate(new Vector3(1f / 3f));

        (Vector3, Vector3) Interpolate(Vector3 weights) => (
            facet.A.Position * weights.X + facet.B.Position * weights.Y + facet.C.Position * weights.Z + facet.Area.Normalized() * RayOffset,
            (facet.A.Normal * weights.X + facet.B.Normal * weights.Y + facet.C.Normal * weights.Z).Normalized());
    }

    private Vector3 Irradiance(BakedLighting lighting, Vector3 position, Vector3 normal)
    {
        var openness = occluders.Openness(position, normal, SkyDistance, SkyRays);
        // The lower half of the sphere is ground, even where the model has none.
        var result = Vector3.Lerp(lighting.Bounce, lighting.Sky, openness * (0.75f + 0.25f * normal.Y));
        foreach (var light in lighting.Lights)
        {
            var distance = Vector3.Distance(light.Position, position);
            var direction = (light.Position - position) / distance;
            var window = MathF.Max(1f - MathF.Pow(distance / light.Range, 4f), 0f);
            var strength = MathF.Max(Vector3.Dot(normal, direction), 0f) * window * window / MathF.Max(distance * distance, 0.01f);
            if (strength > 0f) result += light.Color * (strength * occluders.Light(position, direction, distance));
        }

        return result;
    }

    private float SunVisibility(BakedLighting lighting, Vector3 position) =>
        occluders.Openness(position, lighting.TowardsSun, SunDistance, SunRays, SunAngularRadius);

    private void WriteAtlas(string path, BakedLighting[] timesOfDay, Func<BakedLighting, Vector3, Vector3, Color> shade)
    {
        var (width, height) = (Math.Min(timesOfDay.Length, 2) * size, (timesOfDay.Length + 1) / 2 * size);
        var rgba = new byte[width * height * 4];
        for (var tile = 0; tile < timesOfDay.Length; tile++)
        {
            var lighting = timesOfDay[tile];
            var texels = new Color?[points.Length];
            Parallel.For(0, points.Length, i => texels[i] = points[i] is { } point ? shade(lighting, point.Position, point.Normal) : null);
            for (var step = 0; step < DilationSteps; step++) texels = Dilate(texels);
            for (var i = 0; i < texels.Length; i++)
            {
                var color = Color32.From(texels[i] ?? Color.Black);
                var offset = ((tile / 2 * size + i / size) * width + tile % 2 * size + i % size) * 4;
                (rgba[offset], rgba[offset + 1], rgba[offset + 2], rgba[offset + 3]) = (color.R, color.G, color.B, byte.MaxValue);
            }
        }

        File.WriteAllBytes(path, ImageFile.EncodePng(new ImageData(width, height, rgba)));
    }

    /// <summary>Fills each empty texel with the average of its filled neighbours, which hides the seams of the charts.</summary>
    private Color?[] Dilate(Color?[] texels)
    {
        var grown = (Color?[])texels.Clone();
        for (var i = 0; i < texels.Length; i++)
        {
            if (texels[i] is not null) continue;
            var (sum, count) = (Vector4.Zero, 0);
            for (var neighbour = 0; neighbour < 9; neighbour++)
            {
                var (x, y) = (i % size + neighbour % 3 - 1, i / size + neighbour / 3 - 1);
                if (x >= 0 && x < size && y >= 0 && y < size && texels[y * size + x] is { } color) (sum, count) = (sum + color.ToVector(), count + 1);
            }

            if (count > 0) grown[i] = Color.From(sum / count);
        }

        return grown;
    }
}
