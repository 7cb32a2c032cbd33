using System.Numerics;

namespace Brennik;

/// <summary>The filled polygon that shows the values of a radar chart.</summary>
[ScriptType]
public sealed class RadarChartPolygon : RadarChart
{
    [Saved] private float[]? volumes;

    /// <summary>The value of a spoke, at most the maximum; 0 if it has none.</summary>
    [ScriptMember] public float GetVolume(int index) => volumes is not null && index >= 0 && index < volumes.Length ? MathF.Min(volumes[index], maxVolume) : 0f;

    [ScriptMember]
    public void SetVolume(int index, float value)
    {
        if (volumes is null || index >= volumes.Length)
            Array.Resize(ref volumes, index + 1);
        volumes[index] = value;
        MarkVerticesDirty();
    }

    protected override void PopulateMesh(UiMeshBuilder mesh)
    {
        if (volumes is null || maxVolume == 0f)
            return;
        AddVertex(mesh, Vector2.Zero);
        for (var i = 0; i < verticesCount; i++)
        {
            AddVertex(mesh, Spoke(i) * (GetVolume(i) * Radius));
            mesh.AddTriangle(0, i + 1, (i + 1) % verticesCount + 1);
        }
    }
}
