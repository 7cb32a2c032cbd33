using System.Numerics;

/// <summary>Keeps a UI element at the position of a transform, and at zero scale while that is inactive.</summary>
[ScriptType]
public sealed class UIAttachName : Behaviour
{
    [ScriptMember] public Transform? target;

    /// <summary>If set, the element copies its local scale.</summary>
    [ScriptMember] public Transform? parent;

    private Vector3? scaleBeforeHiding;

    protected override void OnEnable() => Follow();

    protected override void OnLateFrame() => Follow();

    private void Follow()
    {
        if (target != null && !target.GameObject.ActiveInHierarchy)
        {
            scaleBeforeHiding ??= Transform.LocalScale;
            Transform.LocalScale = Vector3.Zero;
            return;
        }
        if (target != null)
            Transform.Position = target.Position;
        if (parent != null)
            Transform.LocalScale = parent.LocalScale;
        else if (scaleBeforeHiding is { } scale)
            Transform.LocalScale = scale;
        scaleBeforeHiding = null;
    }
}
