using System.Numerics;

namespace Engine;

// Parents and children.
public partial class Transform
{
    private readonly List<Transform> children = [];
    private Transform? parent;

    /// <summary>The transform above this one; none for a root. Setting it keeps the placement in the world.</summary>
    [ScriptMember]
    public Transform? Parent
    {
        get => parent;
        set => SetParent(value);
    }

    [ScriptMember] public Transform Root => parent is null ? this : parent.Root;

    [ScriptMember] public int ChildCount => children.Count;

    /// <summary>The place among the children of the parent; a new child comes last.</summary>
    [ScriptMember]
    public int SiblingIndex
    {
        get => parent is null ? GameObject.rootScene?.RootList.IndexOf(GameObject) ?? 0 : parent.children.IndexOf(this);
        set
        {
            if (parent is null)
            {
                GameObject.rootScene?.Reorder(GameObject, value);
                return;
            }
            // What is moved about most was added last.
            parent.children.RemoveAt(parent.children.LastIndexOf(this));
            parent.children.Insert(Math.Clamp(value, 0, parent.children.Count), this);
            parent.OnChildrenChanged();
        }
    }

    [ScriptMember] public Transform GetChild(int index) => children[index];

    [ScriptMember]
    public bool IsChildOf(Transform ancestor)
    {
        for (var at = this; at is not null; at = at.parent)
        {
            if (ReferenceEquals(at, ancestor))
                return true;
        }
        return false;
    }

    /// <param name="newParent">The new parent, or none to become a root.</param>
    /// <param name="keepWorldPlacement">False keeps the local position, rotation and scale instead.</param>
    [ScriptMember]
    public void SetParent(Transform? newParent, bool keepWorldPlacement = true)
    {
        MainThread.Check();
        if (newParent == null)
            newParent = null; // a destroyed one counts as none
        if (ReferenceEquals(newParent, parent))
            return;
        if (newParent is not null && newParent.IsChildOf(this))
        {
            Log.Error($"'{Name}' can't become a child of '{newParent.Name}', which lies below it.", this);
            return;
        }
        if (GameObject.IsEnding || newParent is { GameObject.IsEnding: true })
        {
            Log.Error($"'{Name}' can't change its parent while one of them is being destroyed.", this);
            return;
        }
        var position = Position;
        var rotation = Rotation;
        var scale = LossyScale;

        var wasInert = GameObject.IsInert;
        var scene = GameObject.rootScene ?? parent?.GameObject.Scene;
        LeaveTree();
        parent = newParent;
        GameObject.MarkInertRoot(wasInert && newParent is null);
        if (newParent is not null)
        {
            GameObject.rootScene?.Remove(GameObject);
            newParent.children.Add(this);
            newParent.OnChildrenChanged();
        }
        else if (!wasInert)
        {
            (scene ?? Scenes.Active).Add(GameObject);
        }

        OnReparented();
        if (keepWorldPlacement)
        {
            Rotation = rotation;
            Position = position;
            LocalScale = newParent is null ? scale : Divide(scale, newParent.LossyScale);
        }
        GameObject.FollowActivity();
        // For objects that have just come to life this parent is the first.
        if (!wasInert)
            TellOfNewParent();
    }

    /// <summary>Puts an inert root below this inert transform, where it keeps its local placement.</summary>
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
            if (found is not null)
                return found;
        }
        return null;
    }

    /// <summary>Takes the transform out of its parent's children, or does nothing for a root.</summary>
    internal void LeaveTree()
    {
        if (parent is null)
            return;
        parent.children.Remove(this);
        parent.OnChildrenChanged();
        parent = null;
    }

    /// <summary>A child was added, removed or moved to another place, here or below plain transforms that don't care.</summary>
    private protected virtual void OnChildrenChanged() => parent?.OnChildrenChanged();

    private protected virtual void OnReparented() => MarkMoved();

    private protected override bool MayEnd()
    {
        if (!GameObject.IsEnding)
            Log.Error("A transform ends only with its object: destroy that one.", this);
        return GameObject.IsEnding;
    }

    internal void TakePlaceOf(Transform old)
    {
        localPosition = old.LocalPosition;
        localRotation = old.localRotation;
        localScale = old.localScale;
        moveListeners.AddRange(old.moveListeners);
        parent = old.parent;
        if (parent is not null)
            parent.children[parent.children.IndexOf(old)] = this;
        OnPlaced();
        foreach (var child in old.children)
        {
            child.parent = this;
            children.Add(child);
            child.OnReparented();
        }
        old.MarkDestroyed();
    }

    private void TellOfNewParent()
    {
        for (var i = 0; i < GameObject.Components.Count; i++)
            GameObject.Components[i].RaiseParentChanged();
        for (var i = 0; i < children.Count; i++)
            children[i].TellOfNewParent();
    }

    private static Vector3 Divide(Vector3 a, Vector3 b) => new(
        b.X == 0f ? 0f : a.X / b.X,
        b.Y == 0f ? 0f : a.Y / b.Y,
        b.Z == 0f ? 0f : a.Z / b.Z);
}
