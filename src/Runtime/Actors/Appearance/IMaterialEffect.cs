/// <summary>An effect on the materials of a whole model.</summary>
internal interface IMaterialEffect
{
    /// <summary>The mask of the post effect that it switches on; 0 if it changes other things. A material shows one at a time.</summary>
    int PostEffect { get; }

    /// <summary>Whether it sets a property once, and leaves it to scripts from then on.</summary>
    bool HasParameter(int id) => false;

    /// <summary>Writes all values of the effect to a variant of a material, which may be new.</summary>
    void Write(Material material);
}
