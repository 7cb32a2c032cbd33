namespace Engine;

/// <summary>Overrides the depth state of the passes in a list of draws.</summary>
/// <param name="Write">Whether depth is written.</param>
/// <param name="Test">The comparison, see <see cref="RenderState.DepthTest"/>.</param>
/// <param name="Pass">Restricts the override to shaders that have a pass with this tag; −1 for all shaders.</param>
public readonly record struct DepthOverride(bool Write, int Test, int Pass = -1)
{
    /// <summary>For a colour pass after a depth pre-pass with this tag. Shaders without such a pass keep their own depth state.</summary>
    public static DepthOverride EqualAfter(int passTag) => new(false, 3, passTag);

    /// <summary>For objects that the pre-pass has left out.</summary>
    internal DepthOverride WithoutPrePass => new(true, 4, Pass);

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
