namespace Engine;

// Copying trees of objects.
public sealed partial class GameObject
{
    private const string CopySuffix = "(Clone)";

    private protected override EngineObject Duplicate(Transform? parent, bool keepWorldPlacement) =>
        Duplicate(this, parent, keepWorldPlacement);

    /// <summary>Copies the object and brings the copy to life; answers the copy of one of its parts.</summary>
    internal EngineObject Duplicate(EngineObject part, Transform? parent, bool keepWorldPlacement)
    {
        using var map = CopyMap.Take();
        var copy = CopyInert(map);
        copy.Name = Name + CopySuffix;
        var copiedPart = map.Find(part);
        if (parent != null)
            copy.Transform.SetParent(parent, keepWorldPlacement);
        else
            copy.Awaken(null);
        return copiedPart;
    }

    /// <summary>A copy of the tree on which nothing runs yet.</summary>
    internal GameObject CopyInert(CopyMap map)
    {
        var copy = CopyTree(map);
        map.FillComponents();
        return copy;
    }

    private GameObject CopyTree(CopyMap map)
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
            else if (component is RectTransform)
                map.Add(component, copy.TakeRectTransform());
            else
                map.Add(component, copy.Transform);
        }
        for (var i = 0; i < Transform.ChildCount; i++)
        {
            var child = Transform.GetChild(i).GameObject;
            if (!child.IsDying)
                copy.Transform.Adopt(child.CopyTree(map).Transform);
        }
        return copy;
    }
}
