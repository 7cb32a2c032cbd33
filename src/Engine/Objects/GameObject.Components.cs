namespace Engine;

// Adding and finding components. Searches skip objects that are pending destruction.
public sealed partial class GameObject
{
    public T AddComponent<T>() where T : Component => (T)AddComponent(typeof(T));

    /// <summary>Adds a component; its creation callback has run when this returns, if the object is active.</summary>
    [ScriptMember]
    public Component AddComponent(Type type)
    {
        MainThread.Check();
        if (IsDestroyed || IsTearingDown)
            throw new InvalidOperationException($"A {type.Name} can't be added to '{Name}', which is destroyed.");
        foreach (var required in RequiresAttribute.Of(type))
        {
            if (GetComponent(required) == null)
                AddComponent(required);
        }
        if (typeof(Transform).IsAssignableFrom(type))
            return EnsureTransform(type);
        var component = (Component)Activator.CreateInstance(type)!;
        Attach(component);
        component.SyncEnabledState();
        return component;
    }

    /// <summary>Attaches a component without raising callbacks, so that its fields can be filled first.</summary>
    internal void Attach(Component component)
    {
        component.GameObject = this;
        components.Add(component);
        Transform.MarkHierarchyChanged();
        if (component.Callbacks.ListensToMoves)
            Transform.AddListener(component);
    }

    public T GetOrAddComponent<T>() where T : Component
    {
        var found = GetComponent<T>();
        return found != null ? found : AddComponent<T>();
    }

    public T? GetComponent<T>() where T : class
    {
        foreach (var component in components)
        {
            if (component is T match && !component.IsDying)
                return match;
        }
        return null;
    }

    [ScriptMember]
    public Component? GetComponent(Type type)
    {
        foreach (var component in components)
        {
            if (type.IsInstanceOfType(component) && !component.IsDying)
                return component;
        }
        return null;
    }

    public T[] GetComponents<T>() where T : class
    {
        var found = new List<T>();
        GetComponents(found);
        return [.. found];
    }

    /// <summary>Adds the object's components of this kind to a list, in component order.</summary>
    public void GetComponents<T>(List<T> found) where T : class
    {
        foreach (var component in components)
        {
            if (component is T match && !component.IsDying)
                found.Add(match);
        }
    }

    /// <summary>The first such component on this object or its nearest ancestor that has one.</summary>
    public T? GetComponentInParent<T>(bool includeInactive = false) where T : class
    {
        for (var current = Transform; current != null; current = current.Parent)
        {
            if ((includeInactive || current.GameObject.ActiveInHierarchy) && current.GameObject.GetComponent<T>() is { } found)
                return found;
        }
        return null;
    }

    /// <summary>The first such component on this object or below it, depth first.</summary>
    public T? GetComponentInChildren<T>(bool includeInactive = false) where T : class
    {
        if (IsDying || (!includeInactive && !ActiveInHierarchy))
            return null;
        if (GetComponent<T>() is { } own)
            return own;
        for (var i = 0; i < Transform.ChildCount; i++)
        {
            if (Transform.GetChild(i).GameObject.GetComponentInChildren<T>(includeInactive) is { } found)
                return found;
        }
        return null;
    }

    public T[] GetComponentsInChildren<T>(bool includeInactive = false) where T : class
    {
        var found = new List<T>();
        GetComponentsInChildren(found, includeInactive);
        return [.. found];
    }

    /// <summary>Adds all such components on this object and below it to a list, depth first.</summary>
    public void GetComponentsInChildren<T>(List<T> found, bool includeInactive = false) where T : class
    {
        if (IsDying || (!includeInactive && !ActiveInHierarchy))
            return;
        GetComponents(found);
        for (var i = 0; i < Transform.ChildCount; i++)
            Transform.GetChild(i).GameObject.GetComponentsInChildren(found, includeInactive);
    }

    /// <summary>Replaces the transform with one of the given subclass, unless it already is one.</summary>
    private Transform EnsureTransform(Type type)
    {
        if (type.IsInstanceOfType(Transform))
            return Transform;
        var replacement = (Transform)Activator.CreateInstance(type)!;
        replacement.GameObject = this;
        replacement.ReplaceTransform(Transform);
        components[0] = replacement;
        Transform = replacement;
        replacement.SyncEnabledState();
        return replacement;
    }
}
