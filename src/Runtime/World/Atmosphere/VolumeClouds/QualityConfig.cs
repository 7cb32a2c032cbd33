using System.Numerics;

namespace SRPWeatherSystem;

/// <summary>How volume clouds are drawn at one quality level.</summary>
[Saved]
public struct QualityConfig
{
    public DownSample downSample;
    public bool enableRadial;

    /// <summary>The radial streaks' centre on the screen, their step and their strength.</summary>
    public Vector4 radialCenter;
}
