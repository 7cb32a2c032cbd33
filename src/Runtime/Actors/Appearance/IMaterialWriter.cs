/// <summary>A look of a whole model.</summary>
internal interface IMaterialWriter
{
    /// <summary>The mask of the post effect that it switches on; 0 if it changes other things. A material shows one at a time.</summary>
    int PostEffect { get; }

    /// <summary>Writes all that the look consists of to a stand-in that may be new.</summary>
    void Write(Material material);
}
