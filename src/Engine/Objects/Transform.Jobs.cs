using System.Numerics;

namespace Engine;

// Access from worker threads, for animation and skinning. The main thread waits meanwhile, so the hierarchy itself is constant.
public partial class Transform
{
    /// <summary>False for subclasses, which derive their position from layout and need the main thread.</summary>
    internal bool AllowsJobs => GetType() == typeof(Transform);

    /// <summary>Sets the local transform without notifying listeners.</summary>
    /// <param name="position">The new local position.</param>
    /// <param name="rotation">The new local rotation.</param>
    /// <param name="scale">The new local scale.</param>
    /// <param name="moved">Collects the transforms on which the main thread must call <see cref="NotifyMoveListeners"/>.</param>
    internal void SetLocalFromJob(Vector3 position, Quaternion rotation, Vector3 scale, List<Transform> moved)
    {
        localPosition = position;
        localRotation = rotation;
        localScale = scale;
        if (isWorldValid)
            InvalidateFromJob(moved);
    }

    internal void NotifyMoveListeners()
    {
        foreach (var listener in moveListeners)
            listener.RaiseMoved();
    }

    /// <summary>Brings <see cref="LocalToWorld"/> up to date; false if that needs the main thread.</summary>
    internal bool TryUpdateFromJob()
    {
        if (Volatile.Read(ref isWorldValid))
            return true;
        if (!AllowsJobs || (!ReferenceEquals(parent, null) && !parent.TryUpdateFromJob()))
            return false;
        ComputeWorldMatrix();
        return true;
    }

    private void InvalidateFromJob(List<Transform> moved)
    {
        isWorldValid = false;
        if (moveListeners.Count > 0)
            moved.Add(this);
        foreach (var child in children)
        {
            if (child.isWorldValid)
                child.InvalidateFromJob(moved);
        }
    }
}
