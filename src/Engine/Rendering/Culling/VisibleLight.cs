using System.Numerics;

namespace Engine;

/// <summary>A light that reaches what a camera sees.</summary>
/// <param name="Light">The component; may have been destroyed since.</param>
/// <param name="Type">Directional, point or spot.</param>
/// <param name="FinalColor">Colour times intensity, in linear space.</param>
/// <param name="Range">How far it reaches, in metres.</param>
/// <param name="SpotAngle">The full angle of a spot light's cone, in degrees.</param>
/// <param name="LocalToWorld">Its transform; the light shines along the z axis.</param>
public readonly record struct VisibleLight(Light? Light, LightType Type, Color FinalColor, float Range, float SpotAngle, Matrix4 LocalToWorld)
{
    /// <summary>The inner cone angle of a spot light, as a fraction of the outer one.</summary>
    private const float InnerAngleFraction = 0.8f;

    /// <summary>For shaders: (position, 1), or (direction towards the light, 0) for a directional light.</summary>
    public Vector4 Source => Type == LightType.Directional ? new Vector4(TowardsLight, 0f) : new Vector4(LocalToWorld.Position, 1f);

    /// <summary>For shaders: spot attenuation is saturate(dot(direction to the light, xyz) + w), squared.</summary>
    public Vector4 Cone
    {
        get
        {
            if (Type != LightType.Spot)
                return Vector4.UnitW;
            var half = Math.Clamp(SpotAngle, 1f, 179f) * 0.5f * (MathF.PI / 180f);
            var (edge, full) = (MathF.Cos(half), MathF.Cos(half * InnerAngleFraction));
            return new Vector4(TowardsLight, -edge) / (full - edge);
        }
    }

    /// <summary>The attenuation of a point or spot light, as in lighting.glsl.</summary>
    public static float Falloff(float squaredDistance, float range)
    {
        var ratio = squaredDistance / MathF.Max(range * range, 0.0001f);
        var window = MathF.Max(1f - ratio * ratio, 0f);
        return window * window / MathF.Max(squaredDistance, 0.01f);
    }

    private Vector3 TowardsLight => -LocalToWorld.Column(2).Xyz().Normalized();
}
