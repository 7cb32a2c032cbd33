using System.Numerics;
using System.Runtime.InteropServices;

namespace SrpEngine;

/// <summary>Draws one light's flare: sprites on the line through the light and the screen's centre, which fade as the light is hidden.</summary>
public sealed class SRPLensFlare : IFeature
{
    private const float fadeoutTime = 0.1f;
    private const float SunDistance = 10000f;
    private const float NearestLight = 0.25f;
    private const float InvisibleOffset = 1.5f;

    private static readonly int textureId = Shader.Id("_BaseMap");

    private readonly ShaderCheck check = new("lens flare");
    private readonly PropertyBlock propertyBlock = new();
    private readonly List<Vector3> vertList = [];
    private readonly List<Vector2> uvList = [];
    private readonly List<Color> colorList = [];
    private readonly List<int> triangleList = [];
    private Transform? lightTransform;
    private FlareLightData lightData = new();
    private Mesh? mesh;
    private float fadeoutScale;

    // The light on screen: pixels, and metres of depth.
    private Vector3 sourceCoordinate;

    public void SetLightData(Transform lightTransform, FlareLightData? lightData) =>
        (this.lightTransform, this.lightData, fadeoutScale) = (lightTransform, lightData ?? new FlareLightData(), 0f);

    public void ReleaseMesh() => EngineObject.Destroy(mesh);

    public void Execute(PassEvent passEvent, PipelineContext pipelineContext)
    {
        var asset = lightData.asset;
        if (lightTransform == null || !check.Has(asset.OrNull()?.flareSprite, "texture"))
            return;
        var camera = pipelineContext.camera;
        var light = lightData.directional ? camera.ViewPosition - lightTransform.Forward * SunDistance : lightTransform.Position;
        sourceCoordinate = camera.WorldToScreen(light);
        var step = Time.UnscaledDeltaTime / fadeoutTime;
        fadeoutScale = Math.Clamp(fadeoutScale + (CheckIn(camera, light) ? step : -step), 0f, 1f);
        if (fadeoutScale > 0f && sourceCoordinate.Z > 0f && asset!.spriteBlocks.Count > 0)
            DrawMesh(pipelineContext, asset);
    }

    private bool CheckIn(Camera camera, Vector3 light)
    {
        var area = camera.PixelRect;
        var (x, y) = (sourceCoordinate.X - area.X, sourceCoordinate.Y - area.Y);
        var toLight = light - camera.ViewPosition;
        return x >= 0f && x <= area.Width && y >= 0f && y <= area.Height
            && Vector3.Dot(toLight, camera.ViewForward) >= NearestLight
            && !Physics.Raycast(camera.ViewPosition, toLight.Normalized(), out _, toLight.Length(), lightData.ignoreLayers);
    }

    private void DrawMesh(PipelineContext context, LensFlareAsset asset)
    {
        var material = context.resources.featureMaterials.lensFlare;
        if (material == null)
            return;
        var camera = context.camera;
        var origin = camera.ViewPosition + camera.ViewForward * 0.1f;
        vertList.Clear();
        uvList.Clear();
        colorList.Clear();
        triangleList.Clear();
        foreach (var sprite in asset.spriteBlocks)
            AddQuad(camera, origin, asset, sprite);

        mesh = mesh.OrNull() ?? new Mesh { HideFlags = HideFlags.DontUnload };
        mesh.Clear();
        mesh.SetVertices(CollectionsMarshal.AsSpan(vertList));
        mesh.SetUv(0, CollectionsMarshal.AsSpan(uvList));
        mesh.SetColors(CollectionsMarshal.AsSpan(colorList));
        mesh.SetTriangles(CollectionsMarshal.AsSpan(triangleList), 0);
        propertyBlock.SetTexture(textureId, asset.flareSprite);
        var cmd = CommandBuffer.Get("LansFlare");
        cmd.DrawMesh(mesh, Matrix4.Translation(origin), material, 0, 0, propertyBlock);
        context.Run(cmd);
    }

    private void AddQuad(Camera camera, Vector3 origin, LensFlareAsset asset, in SpriteData sprite)
    {
        var area = camera.PixelRect;
        var source = new Vector2(sourceCoordinate.X, sourceCoordinate.Y);
        var outwards = source - new Vector2(area.X + camera.PixelWidth / 2, area.Y + camera.PixelHeight / 2);
        var center = source + outwards * sprite.offset;
        var block = sprite.block;
        var growth = asset.fadeWithScale ? fadeoutScale * 0.5f + 0.5f : 1f;
        var half = new Vector2(block.Width * asset.flareSprite!.Width, block.Height * asset.flareSprite.Height) * (0.5f * sprite.scale * growth);
        var (topLeft, topRight) = (new Vector2(-half.X, half.Y), half);
        if (sprite.useRotation)
        {
            var (sin, cos) = MathF.SinCos(MathF.Atan2(-outwards.X, outwards.Y) + MathF.PI / 4f);
            (topLeft, topRight) = (new Vector2(-sin, cos) * half.Length(), new Vector2(cos, sin) * half.Length());
        }

        var first = vertList.Count;
        var color = ColorOf(asset, sprite);
        foreach (var corner in (ReadOnlySpan<Vector2>)[topLeft, -topRight, topRight, -topLeft])
        {
            var index = vertList.Count - first;
            vertList.Add(camera.ScreenToWorld(new Vector3(center + corner, sourceCoordinate.Z)) - origin);
            uvList.Add(new Vector2(block.X + index % 2 * block.Width, block.Y + index / 2 * block.Height));
            colorList.Add(color);
        }
        triangleList.AddRange((ReadOnlySpan<int>)[first, first + 3, first + 1, first, first + 2, first + 3]);
    }

    private Color ColorOf(LensFlareAsset asset, in SpriteData sprite)
    {
        var tint = (sprite.useLightColor ? lightData.color.ToVector() : Vector4.One) * lightData.Brightness * sprite.color.ToVector();
        var alpha = sprite.color.A * (asset.fadeWithAlpha ? fadeoutScale : 1f) * (InvisibleOffset - Math.Abs(sprite.offset)) / InvisibleOffset;
        return new Color(tint.X, tint.Y, tint.Z, Math.Max(alpha, 0f)).ToLinear();
    }
}
