using System.Numerics;
using SrpEngine;

namespace SRPWeatherSystem;

/// <summary>What the full-screen passes of weather, sun shafts and volume clouds share.</summary>
internal static class SkyPasses
{
    // The passes of the weather and the sun shaft materials.
    public const int Composite = 0;
    public const int Blur = 1;
    public const int Layer = 2;

    /// <summary>The value of "_Depth_Reversed_Z": our depth buffers are never reversed.</summary>
    public const float ReversedDepth = 0f;

    private static readonly Vector4 BelowOne = new(MathF.BitDecrement(1f));
    private static readonly int SunTempId = Shader.Id("_SunTempTex");

    /// <summary>Moves texture offsets on, each from 0 to below 1. Unlike a speed times the time, they don't leap when the speed changes.</summary>
    public static Vector4 Scroll(Vector4 offset, Vector4 speed, float deltaTime)
    {
        offset += speed * deltaTime;
        // The fractional part of a tiny negative number rounds to 1.
        return Vector4.Min(offset - Vector4.Round(offset, MidpointRounding.ToNegativeInfinity), BelowOne);
    }

    /// <summary>Makes the other intermediate target the camera's, and returns the frame so far with it.</summary>
    public static (RenderTexture Source, RenderTexture Destination) SwapTargets(PipelineContext context)
    {
        var source = RenderTarget.Instance.GetIntermediateColorRT()!;
        // No clear: the composite overwrites every pixel, and transparents still need the depth buffer.
        return (source, RenderTarget.Instance.NextIntermediateColorRT(context, RenderBufferAction.ColorOnlyStore));
    }

    public static RenderTextureDescriptor Reduced(RenderTexture full, DownSample divisor, RenderTextureFormat format) =>
        new(Math.Max(full.Width / Divisor(divisor), 1), Math.Max(full.Height / Divisor(divisor), 1), format) { Linear = true };

    public static int Divisor(DownSample divisor) => Math.Max((int)divisor, 1);

    public static Matrix4 InverseViewProjection(Camera camera) => (camera.Projection * camera.WorldToCamera).Inverse();

    /// <summary>Acquires "_SunTex" and blurs "_WeatherTex" radially into it, with a radius that grows from blit to blit.</summary>
    public static void BlurShafts(CommandBuffer commands, Material material, RenderTextureDescriptor size, int iterations, float radius, bool isRadiusGlobal)
    {
        var shafts = TargetId.Named(WeatherShaderID.SunTexID);
        commands.AcquireTarget(WeatherShaderID.SunTexID, size);
        if (iterations <= 0)
        {
            commands.SetTarget(shafts);
            commands.Clear(depth: false, color: true, Color.Clear);
        }
        for (var i = 0; i < iterations; i++)
        {
            commands.AcquireTarget(SunTempId, size);
            commands.Blit(i == 0 ? TargetId.Named(WeatherShaderID.WeatherTexID) : shafts, TargetId.Named(SunTempId), material, Blur);
            SetRadius(radius * (2 * i + 1));
            commands.Blit(TargetId.Named(SunTempId), shafts, material, Blur);
            commands.ReleaseTarget(SunTempId);
            SetRadius(radius * (2 * i + 2));
        }

        void SetRadius(float value)
        {
            if (isRadiusGlobal)
                commands.SetGlobalVector(WeatherShaderID.BlurRadius4ID, new Vector4(value, value, 0f, 0f));
            else
                material.SetVector(WeatherShaderID.BlurRadius4ID, new Vector4(value, value, 0f, 0f));
        }
    }
}
