namespace SrpEngine;

/// <summary>The objects below one of a scene's roots.</summary>
[Saved]
public struct SrpTransformGroup()
{
    public string rootName = "";
    public int rootIndex;

    /// <summary>The scene object index of the first path.</summary>
    public int offset;
    public List<SrpTransformPath> transformPaths = [];

    public readonly int Count => transformPaths.Count;

    public readonly SrpTransformPath this[int index] => transformPaths[index];
}
