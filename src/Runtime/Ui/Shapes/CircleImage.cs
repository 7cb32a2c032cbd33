using System.Numerics;

namespace Brennik;

/// <summary>Shows a sprite as a disc or a pie, without a mask.</summary>
[ScriptType("Brennik.CircleImage")]
public sealed class CircleImage : Image
{
    [Saved] internal int fillPercent = 100;
    [Saved] private int segmentCount = 36;

    [ScriptMember]
    public int SegmentCount { get => segmentCount; set => SetAndRebuild(ref segmentCount, value); }

    protected override void PopulateMesh(UiMeshBuilder mesh)
    {
        var uv = ActiveSprite != null ? ActiveSprite.OuterUv : Vector4.Zero;
        PieMesh.Build(mesh, this, segmentCount, fillPercent, new Rect(uv.X, uv.Y, uv.Z - uv.X, uv.W - uv.Y));
    }
}
