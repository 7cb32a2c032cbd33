namespace Generator;

/// <summary>A roof over a regular plan, hollow towards its tip, with corners that sweep up. The eaves are at height 0.</summary>
/// <param name="Radius">From the middle to a corner.</param>
/// <param name="Lift">How far the corners rise above the eaves.</param>
public sealed record SweptRoof(int Sides, float Radius, float Height, float Lift, float Thickness)
{
    private const int ColumnsForSide = 4;

    public void Build(Model model)
    {
        var columns = Sides * ColumnsForSide;
        model.Sheet(columns, 3, (u, v) => At(u, v, Thickness));
        model.Sheet(columns, 1, (u, v) => At(u, 0f, Thickness * v));
        // Sooty below, or it would shine like the lamp under it.
        model.Sheet(columns, 1, (u, v) => At(u, 0.6f - 0.6f * v, 0f) with { Tint = Paint.Hex(0x1C1814) });
    }

    private Corner At(float around, float up, float above)
    {
        // 0 in the middle of a side, 1 at a corner.
        var corner = MathF.Abs(around * Sides % 1f - 0.5f) * 2f;
        var half = MathF.PI / Sides;
        var reach = Radius * MathF.Cos(half) / MathF.Cos(corner * half) * (1f - up * 0.9f);
        var (sin, cos) = MathF.SinCos(around % 1f * MathF.Tau);
        var height = Height * (0.45f * up + 0.55f * up * up) + Lift * MathF.Pow(corner, 3f) * (1f - up) * (1f - up) + above;
        return new Corner(new Vector3(reach * sin, height, -reach * cos), new Vector2(around * MathF.Tau * Radius, up * Radius * 1.2f + above));
    }
}
