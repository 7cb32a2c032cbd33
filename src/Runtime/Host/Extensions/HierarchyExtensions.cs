namespace Brennik;

public static class HierarchyExtensions
{
    /// <summary>The names from the root down to this object, with "/" between them.</summary>
    public static string GetHierarchyName(this Transform transform) =>
        transform.Parent is { } parent ? $"{parent.GetHierarchyName()}/{transform.Name}" : transform.Name;
}
