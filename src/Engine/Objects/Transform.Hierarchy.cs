using System.Diagnostics.CodeAnalysis;
using System.Numerics;

namespace Engine;

// Parents and children.
public partial class Transform
{
    private readonly List<Transform> children = [];
    private Transform? parent;

    /// <summary>The parent transform; null for a root. Setting it keeps the world transform.</summary>
    [ScriptMember]
    public Transform? Parent
    {
        get => parent;
        set => SetParent(value);
    }

    [ScriptMember] public Transform Root => ReferenceEquals(parent, null) ? this : parent.Root;

    [ScriptMember] public int ChildCount => children.Count;

    /// <summary>Changes whenever an object or a component joins or leaves this object or anything below it.</summary>
    internal int HierarchyVersion { get; private set; }

    internal void MarkHierarchyChanged()
    {
        for (var current = this; !ReferenceEquals(current, null); current = current.parent)
            current.HierarchyVersion++;
    }

    /// <summary>The index among the parent's children; a new child comes last.</summary>
    [ScriptMember]
    public int SiblingIndex
    {
        get => ReferenceEquals(parent, null) ? GameObject.rootScene?.RootList.IndexOf(GameObject) ?? 0 : parent.children.IndexOf(this);
        set
        {
            if (ReferenceEquals(parent, null))
            {
                GameObject.rootScene?.Reorder(GameObject, value);
                return;
            }
            // The search runs backwards because the child being reordered is usually the newest.
            parent.children.RemoveAt(parent.children.LastIndexOf(this));
            parent.children.Insert(Math.Clamp(value, 0, parent.children.Count), this);
            parent.OnChildrenChanged();
            parent.OnChildrenReordered();
        }
    }

    [ScriptMember] public Transform GetChild(int index) => children[index];

    [ScriptMember]
    public bool IsChildOf([AllowNull] Transform ancestor)
    {
        for (var current = this; !ReferenceEquals(current, null); current = current.parent)
        {
            if (ReferenceEquals(current, ancestor))
                return true;
        }
        return false;
    }

    /// <param name="newParent">The new parent, or null to become a root.</param>
    /// <param name="keepWorldTransform">False keeps the local position, rotation and scale instead.</param>
    [ScriptMember]
    public void SetParent(Transform? newParent, bool keepWorldTransform = true)
    {
        MainThread.Check();
        if (newParent == null)
            newParent = null; // a destroyed one counts as null
        if (ReferenceEquals(newParent, parent))
            return;
        if (!ReferenceEquals(newParent, null) && newParent.IsChildOf(this))
        {
            Log.Error($"'{Name}' can't become a child of '{newParent.Name}', which is its descendant.", this);
            return;
        }
        if (GameObject.IsTearingDown || newParent is { GameObject.IsTearingDown: true })
        {
            Log.Error($"'{Name}' can't change its parent while one of them is being destroyed.", this);
            return;
        }
        var position = Position;
        var rotation = Rotation;
        var scale = LossyScale;

        var wasInert = GameObject.IsInert;
        var scene = GameObject.IsPooled ? null : parent.OrNull()?.GameObject.Scene;
        DetachFromParent();
        parent = newParent;
        GameObject.MarkInertRoot(wasInert && ReferenceEquals(newParent, null));
        if (!ReferenceEquals(newParent, null))
        {
            GameObject.rootScene?.Remove(GameObject);
            newParent.children.Add(this);
            newParent.MarkHierarchyChanged();
            newParent.OnChildrenChanged();
        }
        else if (!wasInert)
        {
            (scene ?? Scenes.Active).Add(GameObject);
        }

        OnReparented();
        if (keepWorldTransform)
        {
            Rotation = rotation;
            Position = position;
            LocalScale = ReferenceEquals(newParent, null) ? scale : Divide(scale, newParent.LossyScale);
        }
        GameObject.SyncActiveState();
        // Objects that were inert until now have not had a parent change to report.
        if (!wasInert)
            NotifyParentChanged();
    }

    /// <summary>Attaches an inert root to this inert transform, keeping its local transform.</summary>
    internal void Adopt(Transform child)
    {
        child.parent = this;
        child.GameObject.MarkInertRoot(false);
        children.Add(child);
        child.OnReparented();
    }

    [ScriptMember]
    public void DetachChildren()
    {
        while (children.Count > 0)
            children[0].SetParent(null);
    }

    /// <summary>Finds a descendant by its path "child/grandchild", inactive ones included.</summary>
    [ScriptMember]
    public Transform? Find(string path)
    {
        var slash = path.IndexOf('/');
        var name = slash < 0 ? path : path[..slash];
        foreach (var child in children)
        {
            if (child.Name != name || child.GameObject.IsDying)
                continue;
            var found = slash < 0 ? child : child.Find(path[(slash + 1)..]);
            if (!ReferenceEquals(found, null))
                return found;
        }
        return null;
    }

    /// <summary>Takes the transform out of its parent's children, or does nothing for a root.</summary>
    internal void DetachFromParent()
    {
        if (ReferenceEquals(parent, null))
            return;
        parent.children.Remove(this);
        parent.MarkHierarchyChanged();
        parent.OnChildrenChanged();
        parent = null;
    }

    /// <summary>Called when a child was added, removed or reordered. Plain transforms pass the notification to their parent.</summary>
    private protected virtual void OnChildrenChanged() => parent.OrNull()?.OnChildrenChanged();

    /// <summary>Called when children have changed places.</summary>
    private protected virtual void OnChildrenReordered()
    {
    }

    private protected virtual void OnReparented() => MarkMoved();

    private protected override bool CanDestroy()
    {
        if (!GameObject.IsTearingDown)
            Log.Error("A transform is destroyed only with its object: destroy the object instead.", this);
        return GameObject.IsTearingDown;
    }

    internal void ReplaceTransform(Transform old)
    {
        localPosition = old.LocalPosition;
        localRotation = old.localRotation;
        localScale = old.localScale;
        moveListeners.AddRange(old.moveListeners);
        parent = old.parent;
        if (!ReferenceEquals(parent, null))
            parent.children[parent.children.IndexOf(old)] = this;
        OnLocalPositionSet();
        foreach (var child in old.children)
        {
            child.parent = this;
            children.Add(child);
            child.OnReparented();
        }
        old.MarkDestroyed();
    }

    private void NotifyParentChanged()
    {
        for (var i = 0; i < GameObject.Components.Count; i++)
            GameObject.Components[i].RaiseParentChanged();
        for (var i = 0; i < children.Count; i++)
        {
            var child = children[i];
            child.NotifyParentChanged();
            if (i < children.Count && !ReferenceEquals(children[i], child))
                i--; // it has left
        }
    }

    private static Vector3 Divide(Vector3 a, Vector3 b) => new(
        b.X == 0f ? 0f : a.X / b.X,
        b.Y == 0f ? 0f : a.Y / b.Y,
        b.Z == 0f ? 0f : a.Z / b.Z);
}
