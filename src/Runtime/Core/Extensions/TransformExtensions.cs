using System.Diagnostics.CodeAnalysis;
using System.Numerics;

namespace Brennik;

/// <summary>Lets scripts position transforms with plain numbers and find them by name.</summary>
public static class TransformExtensions
{
    [ScriptMember, Finite]
    public static void SetPosition(this Transform transform, float x, float y, float z) => transform.Position = new Vector3(x, y, z);

    [ScriptMember, Finite]
    public static void SetLocalPosition(this Transform transform, float x, float y, float z) => transform.LocalPosition = new Vector3(x, y, z);

    [ScriptMember]
    public static void SetLocalScale(this Transform transform, float x, float y, float z) => transform.LocalScale = new Vector3(x, y, z);

    /// <summary>Follows a path "child/grandchild", at each step to the first child of that name; the empty path is the transform itself.</summary>
    [ScriptMember]
    public static Transform? FindHard(this Transform transform, string path)
    {
        if (path.Length == 0)
            return transform;
        var current = transform;
        foreach (var part in path.AsSpan().Split('/'))
        {
            current = FindChild(current, path.AsSpan(part));
            if (current == null)
                return null;
        }
        return current;
    }

    /// <summary>The first transform of that name: this one, or one below it, depth first.</summary>
    [ScriptMember]
    public static Transform? FindByName(this Transform transform, [AllowNull] string name) => Search(transform, name, name, name);

    [ScriptMember]
    public static Transform? FindByName(this Transform transform, [AllowNull] string name1, [AllowNull] string name2) => Search(transform, name1, name2, name2);

    [ScriptMember]
    public static Transform? FindByName(this Transform transform, [AllowNull] string name1, [AllowNull] string name2, [AllowNull] string name3) => Search(transform, name1, name2, name3);

    /// <summary>The names from the root down to this object, with "/" between them.</summary>
    public static string GetHierarchyName(this Transform transform) =>
        transform.Parent is { } parent ? $"{parent.GetHierarchyName()}/{transform.Name}" : transform.Name;

    private static Transform? FindChild(Transform parent, ReadOnlySpan<char> name)
    {
        for (var i = 0; i < parent.ChildCount; i++)
        {
            var child = parent.GetChild(i);
            if (name.SequenceEqual(child.Name))
                return child;
        }
        return null;
    }

    private static Transform? Search(Transform transform, string? name1, string? name2, string? name3)
    {
        var name = transform.Name;
        if (name == name1 || name == name2 || name == name3)
            return transform;
        for (var i = 0; i < transform.ChildCount; i++)
        {
            var found = Search(transform.GetChild(i), name1, name2, name3);
            if (found != null)
                return found;
        }
        return null;
    }
}
