namespace SrpEngine.PinchFace;

/// <summary>One clip of a face: a matrix for each bone in each frame, and the bone texture baked from them.</summary>
[Saved]
public sealed class AnimClipData
{
    /// <summary>The clip's position in its <see cref="AnimData"/>.</summary>
    public int animIndex;

    public string animName = "";

    /// <summary>Frames per second.</summary>
    public float frameRate;

    public int frameLength;
    public bool isLooping;

    /// <summary>The size of the bone texture, which takes three texels for each matrix.</summary>
    public Int2 size;

    /// <summary>The entry of a bone is at frame × bone count + bone.</summary>
    public Matrix4[] bonesTRS = [];

    /// <summary>The texels of the bone texture, row by row. If a file leaves them out, they are baked when the face is set up.</summary>
    public Color[] colors = [];

    internal AnimClipData WithColors(Color[] texels)
    {
        var copy = (AnimClipData)MemberwiseClone();
        copy.colors = texels;
        return copy;
    }
}
