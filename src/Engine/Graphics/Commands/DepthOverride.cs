namespace Engine;

/// <summary>Replaces the depth part of the passes' render state in a list of draws.</summary>
/// <param name="Write">Whether depth is written.</param>
/// <param name="Test">The comparison, see <see cref="RenderState.DepthTest"/>.</param>
/// <param name="Pass">Holds only for shaders with a pass of this tag, if it isn't −1.</param>
public readonly record struct DepthOverride(bool Write, int Test, int Pass = -1)
{
    /// <summary>For colours over depth that a pass with this tag has drawn before. What has no such pass is drawn as usual.</summary>
    public static DepthOverride EqualAfter(int passTag) => new(false, 3, passTag);

    internal bool AppliesTo(Shader shader)
    {
        if (Pass < 0)
            return true;
        foreach (var pass in shader.Passes)
        {
            if (pass.Tag == Pass)
                return true;
        }
        return false;
    }
}
