namespace Brennik;

/// <summary>Shows a whole texture as a disc or a pie, without a mask.</summary>
[ScriptType]
public sealed class CircleRawImage : RawImage
{
    [Saved] internal int fillPercent = 100;
    [Saved] private int segmentCount = 36;

    [ScriptMember]
    public int SegmentCount { get => segmentCount; set => SetAndRebuild(ref segmentCount, value); }

    protected override void PopulateMesh(UiMeshBuilder mesh) => PieMesh.Build(mesh, this, segmentCount, fillPercent, new Rect(0f, 0f, 1f, 1f));
}
