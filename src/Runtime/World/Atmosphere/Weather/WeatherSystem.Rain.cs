/*
 * Moves the rain mesh with the camera and exposes the blended rain values of the frame.
 * InitWeatherCycle calls SetUpRain once the configuration is stored, since the height mask comes
 * from it. Update calls UpdateRain last, after UpdateOutputs has renewed the values it reads.
 */
using System.Numerics;

namespace SRPWeatherSystem;

// The rain mesh, and the values of its four layers.
public sealed partial class WeatherSystem
{
    public Color rainColor => shown.rainColor;
    public Vector4 rainSpeed => shown.rainSpeed;
    public Vector4 rainIntensity => shown.rainIntensity;
    public Vector4 rainTexScale => shown.rainTexScale;
    public Vector4 rainDepth => shown.rainDepth;

    /// <summary>The scroll phase of each layer, from 0 to below 1.</summary>
    public Vector4 rainTime { get; private set; }

    public Material? rainMaterial { get; private set; }
    public Vector4 rainHeightMaskMinPos { get; private set; }
    public Vector4 rainHeightMaskMaxPos { get; private set; }

    private void SetUpRain(MeshRenderer renderer)
    {
        renderer.Transform.Rotation = Quaternion.Identity;
        renderer.Transform.LocalScale = Vector3.One;
        // Stays hidden until UpdateRain finds rain; with no queue to play, Update returns before
        // that.
        renderer.ForceRenderingOff = true;
        rainMaterial = renderer.SharedMaterial;
        var mask = weatherConfig.heightMask;
        if (mask == null)
            return;
        var top = mask.cameraPosHeight.Xyz();
        var halfSize = new Vector3(mask.heightmapInfo.X, 0f, mask.heightmapInfo.Y) / 2f;
        // The box hangs down from its top centre by W: (0, 50, 0, 60) with a heightmapInfo of 200
        // by 100 gives the corners (-100, -10, -50) and (100, 50, 50).
        rainHeightMaskMinPos = new Vector4(top - halfSize - Vector3.UnitY * mask.cameraPosHeight.W, 0f);
        rainHeightMaskMaxPos = new Vector4(top + halfSize, 0f);
    }

    private void UpdateRain(Camera renderingCamera, float deltaTime)
    {
        // Comes before the null check, so the phases advance even without a renderer.
        rainTime = SkyPasses.Scroll(rainTime, rainSpeed, deltaTime);
        if (rainMeshRender == null)
            return;
        rainMeshRender.ForceRenderingOff = !EnableRain;
        if (EnableRain)
            rainMeshRender.Transform.Position = (Camera.Main.OrNull() ?? renderingCamera).ViewPosition;
    }
}
