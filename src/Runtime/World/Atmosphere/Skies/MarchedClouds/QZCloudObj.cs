/*
 * Supplies the march and merge material with its inputs for each frame, and names the resolution
 * that QZCloudFeature allocates. UpdateMatProperty steps through the pixel offsets, picks a
 * matching ray start offset and moves the clouds on by the elapsed time. Its counters and drift
 * offsets carry over from call to call, so the number of calls matters.
 */
using System.Numerics;

/// <summary>The materials of ray-marched clouds, and the jitter that visits each pixel of a 4 x 4 block once in 16 frames.</summary>
public sealed class QZCloudObj : FeatureObj
{
    private const float SequenceUnit = 1f / 16f;
    private const int FallbackResolution = 1024;

    private static readonly int[] haltonSequence = [8, 4, 12, 2, 10, 6, 14, 1];
    private static readonly int[,] bayerOffsets = { { 0, 8, 2, 10 }, { 12, 4, 14, 6 }, { 3, 11, 1, 9 }, { 15, 7, 13, 5 } };
    /// <summary>
    /// Holds each pair from (0, 0) to (3, 3) once; dropping or repeating one would leave a pixel of
    /// the block without fresh samples.
    /// </summary>
    private static readonly (int X, int Y)[] offset =
        [(2, 1), (1, 2), (2, 0), (0, 1), (2, 3), (3, 2), (3, 1), (0, 3), (1, 0), (1, 1), (3, 3), (0, 0), (2, 2), (1, 3), (3, 0), (0, 2)];

    private static readonly int JitterId = Shader.Id("_uJitter");
    private static readonly int SizeId = Shader.Id("_uSize");
    private static readonly int RaymarchOffsetId = Shader.Id("_uRaymarchOffset");
    private static readonly int MovementSpeedId = Shader.Id("_uCloudsMovementSpeed");
    private static readonly int TurbulenceSpeedId = Shader.Id("_uCloudsTurbulenceSpeed");
    private static readonly int BaseOffsetId = Shader.Id("_uBaseCloudOffset");
    private static readonly int DetailOffsetId = Shader.Id("_uDetailCloudOffset");
    private static readonly int BaseNoiseId = Shader.Id("_uBaseNoise");
    private static readonly int DetailNoiseId = Shader.Id("_uDetailNoise");

    public int[] presetResolutions = [1024, 2048, 2048, 2048];
    public CloudPerformance performance = CloudPerformance.High;
    public float baseCloudOffset;
    public float detailCloudOffset;
    /// <summary>
    /// Assigned by QZCloudCS when it is enabled and discarded by it on destruction, so it is only
    /// borrowed here.
    /// </summary>
    [NotSaved] public RenderTexture? _baseNoiseTexture;
    public Texture3D? _detailNoiseTexture;

    /// <summary>The dome's material, which shows the finished clouds.</summary>
    public Material? matRender;

    private int haltonSequenceIndex;
    private int frameIndex;

    /// <summary>
    /// The cast turns a negative value into a huge one, so a single comparison catches both ends.
    /// High reads index 2, which is 2048 by default.
    /// </summary>
    internal int Resolution => (uint)performance < presetResolutions.Length ? presetResolutions[(int)performance] : FallbackResolution;

    /// <summary>
    /// Call it once for each rendered frame: a second call would skip a pixel of the block and add
    /// the drift twice.
    /// </summary>
    public override void UpdateMatProperty()
    {
        if (mat == null)
            return;
        // Steps before reading, so the first call uses entry 1. The second sequence advances when
        // this one wraps, and the pair repeats after 16 * 8 = 128 calls.
        frameIndex = (frameIndex + 1) % offset.Length;
        if (frameIndex == 0)
            haltonSequenceIndex = (haltonSequenceIndex + 1) % haltonSequence.Length;
        var (x, y) = offset[frameIndex];
        mat.SetVector(JitterId, new Vector4(x, y, 0f, 0f));
        mat.SetFloat(SizeId, Resolution);
        // Ranges from 1/16 to 29/16. On the first call the offset is (1, 2), so the result is (8 +
        // 14) / 16 = 1.375.
        mat.SetFloat(RaymarchOffsetId, (haltonSequence[haltonSequenceIndex] + bayerOffsets[x, y]) * SequenceUnit);
        // Scaled by the frame's duration, so the drift does not depend on the frame rate: a speed
        // of 2 over 0.02 seconds adds 0.04.
        baseCloudOffset += mat.GetFloat(MovementSpeedId) * Time.DeltaTime;
        mat.SetFloat(BaseOffsetId, baseCloudOffset);
        mat.SetTexture(BaseNoiseId, _baseNoiseTexture);
        mat.SetFloat(DetailOffsetId, detailCloudOffset);
        detailCloudOffset += mat.GetFloat(TurbulenceSpeedId) * Time.DeltaTime;
        mat.SetTexture(DetailNoiseId, _detailNoiseTexture);
    }
}
