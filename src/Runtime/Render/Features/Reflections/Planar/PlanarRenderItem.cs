/*
 * Ties one renderer to its reflection texture. A MaterialLayer swaps in a variant of the first
 * material, and ShowReflection writes the texture and its keyword to the variants. The planar
 * passes assign the texture, ask GetViewportRect how much of it to draw, and call ShowReflection
 * once it is filled. Dispose gives back both the texture and the materials.
 */
using System.Numerics;

namespace SrpEngine.Feature;

/// <summary>A reflective renderer, with a variant of its material that gets the reflection texture and follows all else that scripts do.</summary>
internal sealed class PlanarRenderItem
{
    private const string REFLECT_KEYWORD = "ENABLE_REFLECT";
    private const string DayNightKeyword = "DAYNIGHT_ON";

    private static readonly int TextureId = Shader.Id("_WaterRefelctionTexture");

    public readonly Transform transform;
    public readonly string reflectionTextureName;
    /// <summary>
    /// Assigned by the passes and released here. ShowReflection has to follow a change, or the
    /// materials keep the old texture.
    /// </summary>
    public RenderTexture? reflectionTexture;

    private readonly MeshRenderer renderer;
    private readonly bool isDayNight;
    private readonly MaterialLayer materials;

    public PlanarRenderItem(MeshRenderer renderer, int number, bool isDayNight)
    {
        (this.renderer, transform, this.isDayNight) = (renderer, renderer.Transform, isDayNight);
        reflectionTextureName = $"_ReflectionTexture{number}";
        // Only slot 0 gets a variant; the other slots keep their material.
        materials = new MaterialLayer((material, slot) => slot == 0 ? Reflect(material) : material, MaterialRank.Reflection);
        materials.Set(renderer);
    }

    /// <summary>The part of a camera's viewport, from 0 to 1, that the renderer's bounds can cover.</summary>
    public Rect GetViewportRect(Camera camera)
    {
        var (bounds, viewProjection) = (renderer.Bounds, camera.Projection * camera.WorldToCamera);
        Span<Vector4> corners = stackalloc Vector4[8];
        for (var i = 0; i < corners.Length; i++)
        {
            // Each bit of the index picks a side on one axis: 5 is 101 in binary, which gives (1,
            // -1, 1).
            var side = new Vector3(i & 1, (i >> 1) & 1, i >> 2) * 2f - Vector3.One;
            corners[i] = viewProjection * new Vector4(bounds.Center + bounds.Extents * side, 1f);
        }

        // The corners beyond the near plane count, and the points at which their edges pass through it.
        var (min, max) = (Vector2.One, Vector2.Zero);
        for (var i = 0; i < corners.Length; i++)
        {
            // In clip space the near plane lies at z = -w, so a negative sum means that the corner
            // is in front of it, on the camera's side.
            var depth = corners[i].Z + corners[i].W;
            if (depth < 0f)
                continue;
            Include(corners[i]);
            for (var axis = 0; axis < 3; axis++)
            {
                // Flipping one bit gives the corner at the other end of an edge.
                var neighbour = corners[i ^ (1 << axis)];
                var neighbourDepth = neighbour.Z + neighbour.W;
                // The fraction is where the depth reaches zero: depths of 3 and -1 give 3 / 4.
                // Dividing a corner on the wrong side by its w could put it at a false place on
                // screen, so this point is used instead.
                if (neighbourDepth < 0f)
                    Include(Vector4.Lerp(corners[i], neighbour, depth / (depth - neighbourDepth)));
            }
        }
        // If no corner counted, min is still 1 and max 0. Raising max to min gives an empty
        // rectangle and not an inverted one.
        return Rect.FromMinMax(min, Vector2.Max(min, max));

        void Include(Vector4 clip)
        {
            // Maps -1..1 to 0..1 and clamps: 0.5 becomes 0.75, and 3 becomes 2 and then 1.
            var point = Vector2.Clamp(new Vector2(clip.X, clip.Y) / clip.W * 0.5f + new Vector2(0.5f), Vector2.Zero, Vector2.One);
            (min, max) = (Vector2.Min(min, point), Vector2.Max(max, point));
        }
    }

    public void ShowReflection()
    {
        foreach (var material in materials.StandIns)
            ShowReflection(material);
    }

    public void ReleaseReflection()
    {
        if (reflectionTexture == null)
            return;
        RenderTexture.ReleaseTemporary(ref reflectionTexture);
        // Run after the release, so that the materials let go of a texture that the pool may hand
        // to another user.
        ShowReflection();
    }

    public void Dispose()
    {
        // Goes first, while the layer still has the variants that need updating.
        ReleaseReflection();
        materials.Clear();
    }

    private Material Reflect(Material original)
    {
        var material = Material.StandInFor(original);
        if (isDayNight)
            material.SetKeyword(DayNightKeyword, true);
        // A variant made while a texture is already assigned shows it at once.
        ShowReflection(material);
        return material;
    }

    private void ShowReflection(Material material)
    {
        material.SetTexture(TextureId, reflectionTexture);
        material.SetKeyword(REFLECT_KEYWORD, reflectionTexture != null);
    }
}
