using System.Numerics;

namespace Engine;

/// <summary>A light that reaches what a camera sees.</summary>
/// <param name="Light">The component; may have been destroyed since.</param>
/// <param name="Type">Its kind.</param>
/// <param name="FinalColor">Colour times intensity, as light.</param>
/// <param name="Range">How far it reaches, in metres.</param>
/// <param name="SpotAngle">The whole angle of a spot light's cone, in degrees.</param>
/// <param name="LocalToWorld">Its placement; the third axis is the direction in which it shines.</param>
public readonly record struct VisibleLight(Light? Light, LightType Type, Color FinalColor, float Range, float SpotAngle, Matrix4 LocalToWorld)
{
    /// <summary>Where a spot light's edge begins to fade, as a share of its angle.</summary>
    private const float FullShare = 0.8f;

    /// <summary>For shaders: its place and 1, or the way towards a directional light and 0.</summary>
    public Vector4 Source => Type == LightType.Directional ? new Vector4(TowardsLight, 0f) : new Vector4(LocalToWorld.Position, 1f);

    /// <summary>For shaders: the share that shines towards a point is dot(way from there to the light, xyz) + w, squared, from 0 to 1.</summary>
    public Vector4 Cone
    {
        get
        {
            if (Type != LightType.Spot)
                return Vector4.UnitW;
            var half = Math.Clamp(SpotAngle, 1f, 179f) * 0.5f * (MathF.PI / 180f);
            var (edge, full) = (MathF.Cos(half), MathF.Cos(half * FullShare));
            return new Vector4(TowardsLight, -edge) / (full - edge);
        }
    }

    private Vector3 TowardsLight => -LocalToWorld.Column(2).Xyz().Normalized();
}
