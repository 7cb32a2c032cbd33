using System.Numerics;

namespace SRPWeatherSystem;

// The rain mesh, and the values of its four layers.
public sealed partial class WeatherSystem
{
    private static readonly Vector4 BelowOne = new(MathF.BitDecrement(1f));

    public Color rainColor { get; private set; }
    public Vector4 rainSpeed { get; private set; }
    public Vector4 rainIntensity { get; private set; }
    public Vector4 rainTexScale { get; private set; }
    public Vector4 rainDepth { get; private set; }

    /// <summary>The scroll phase of each layer, from 0 to below 1.</summary>
    public Vector4 rainTime { get; private set; }

    public Material? rainMaterial { get; private set; }
    public Vector4 rainHeightMaskMinPos { get; private set; }
    public Vector4 rainHeightMaskMaxPos { get; private set; }

    private void SetUpRain(MeshRenderer renderer)
    {
        renderer.Transform.Rotation = Quaternion.Identity;
        renderer.Transform.LocalScale = Vector3.One;
        renderer.ForceRenderingOff = true;
        rainMaterial = renderer.SharedMaterial;
        var mask = weatherConfig.heightMask;
        if (mask == null)
            return;
        var top = mask.cameraPosHeight.Xyz();
        var halfSize = new Vector3(mask.heightmapInfo.X, 0f, mask.heightmapInfo.Y) / 2f;
        rainHeightMaskMinPos = new Vector4(top - halfSize - Vector3.UnitY * mask.cameraPosHeight.W, 0f);
        rainHeightMaskMaxPos = new Vector4(top + halfSize, 0f);
    }

    private void UpdateRain(Camera renderingCamera, float deltaTime)
    {
        var phase = rainTime + rainSpeed * deltaTime;
        // The fractional part of a tiny negative number rounds to 1.
        rainTime = Vector4.Min(phase - Vector4.Round(phase, MidpointRounding.ToNegativeInfinity), BelowOne);
        if (rainMeshRender == null)
            return;
        rainMeshRender.ForceRenderingOff = !EnableRain;
        if (EnableRain)
            rainMeshRender.Transform.Position = (Camera.Main.OrNull() ?? renderingCamera).Transform.Position;
    }
}
