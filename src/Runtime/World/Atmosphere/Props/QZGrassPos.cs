using System.Numerics;

/// <summary>Tracks its object as the first of ten obstacles, in the form of a grass shader's vector array.</summary>
public sealed class QZGrassPos : Behaviour
{
    private const int MaxObstacles = 10;

    public Vector4[] obstaclePositions { get; } = new Vector4[MaxObstacles];

    protected override void OnFrame() => obstaclePositions[0] = new Vector4(Transform.Position, 0f);
}
