/// <summary>A look of a whole model.</summary>
internal interface IMaterialWriter
{
    /// <summary>Writes all that the look consists of to a variant that may be new.</summary>
    void Write(Material material);
}
