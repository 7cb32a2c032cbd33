/// <summary>A vector as plain data.</summary>
[Saved]
public sealed class Vector3Data
{
    public float x;
    public float y;
    public float z;
}
