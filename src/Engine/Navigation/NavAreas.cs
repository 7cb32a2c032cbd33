namespace Engine;

/// <summary>The names of the areas that navigation polygons belong to. An area's bit in a mask is 1 shifted left by its index.</summary>
public static class NavAreas
{
    /// <summary>The mask of all areas.</summary>
    public const int All = -1;

    /// <summary>How many areas a mask can hold.</summary>
    public const int Capacity = 32;

    // Baked data stores the indices: new names go at the end.
    private static readonly string[] Names = ["Walkable", "Building", "Road", "Water"];

    /// <summary>The index of an area, or -1 if there is no area of that name.</summary>
    public static int IndexOf(string name) => Array.IndexOf(Names, name);

    internal static bool Contains(int mask, int area) => (mask >> area & 1) != 0;
}
