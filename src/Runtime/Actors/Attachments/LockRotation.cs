/// <summary>Keeps an object upright at a fixed heading, however its parent turns.</summary>
[ScriptType]
public sealed class LockRotation : Behaviour
{
    /// <summary>The parent against whose turns the heading is kept. The lock ends with it.</summary>
    [Saved] private Transform? parentTransform;

    /// <summary>The heading in degrees.</summary>
    [Saved] private float offY;

    /// <summary>Sets the transform whose turning is cancelled; null releases the lock.</summary>
    [ScriptMember]
    public void SetParentTransform(Transform? transform) => parentTransform = transform;

    [ScriptMember]
    public void SetOffY(float y) => offY = y;

    // Late, so that the parent has already turned in this frame.
    protected override void OnLateFrame()
    {
        if (parentTransform != null)
            Transform.Rotation = Rotations.Euler(0f, offY, 0f);
    }
}
