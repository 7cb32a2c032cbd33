namespace Engine;

// Cloning hierarchies.
public sealed partial class GameObject
{
    private const string CloneSuffix = "(Clone)";

    private protected override EngineObject Duplicate(Transform? parent, bool keepWorldTransform) =>
        Duplicate(this, parent, keepWorldTransform);

    /// <summary>Clones and activates the hierarchy, and returns the clone of the given object or component in it.</summary>
    internal EngineObject Duplicate(EngineObject part, Transform? parent, bool keepWorldTransform)
    {
        using var map = CloneMap.Take();
        var copy = CloneInert(map);
        copy.Name = Name + CloneSuffix;
        var copiedPart = map.Find(part);
        if (parent != null)
            copy.Transform.SetParent(parent, keepWorldTransform);
        else
            Awaken([copy], Scenes.Active);
        return copiedPart;
    }

    /// <summary>Clones the hierarchy without raising any callbacks.</summary>
    internal GameObject CloneInert(CloneMap map)
    {
        var copy = CloneHierarchy(map);
        map.FillComponents();
        return copy;
    }

    private GameObject CloneHierarchy(CloneMap map)
    {
        var copy = new GameObject(Name, inert: true) { Tag = Tag, Layer = Layer, HideFlags = HideFlags };
        copy.activeSelf = activeSelf;
        map.Add(this, copy);
        foreach (var component in components)
        {
            if (component.IsDying)
                continue;
            if (component is not Engine.Transform)
                copy.Attach(map.Add(component, (Component)Activator.CreateInstance(component.GetType())!));
            else
                map.Add(component, copy.EnsureTransform(component.GetType()));
        }
        for (var i = 0; i < Transform.ChildCount; i++)
        {
            var child = Transform.GetChild(i).GameObject;
            if (!child.IsDying)
                copy.Transform.Adopt(child.CloneHierarchy(map).Transform);
        }
        return copy;
    }
}
