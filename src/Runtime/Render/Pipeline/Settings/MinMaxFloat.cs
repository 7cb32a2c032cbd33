namespace SrpEngine;

/// <summary>A range of numbers.</summary>
[Saved]
public struct MinMaxFloat(float min, float max)
{
    public float min = min;
    public float max = max;
}
