using System.Numerics;
using Brennik;

/// <summary>A member's tie to its sorting-order group.</summary>
internal sealed class OrderGroupLink(IOverrideOrder member)
{
    /// <summary>The group's canvas; null outside any group. Clip rectangles are given in its space.</summary>
    public Canvas? Canvas { get; private set; }

    /// <summary>Moves the member to the group that it now lies in.</summary>
    public void Join()
    {
        Leave();
        Canvas = OverrideOrderGroupMgr.Instance.AddToGroup(member);
    }

    public void Leave()
    {
        OverrideOrderGroupMgr.Instance.RemoveFromGroup(Canvas, member);
        Canvas = null;
    }

    /// <summary>Gives the member an order if it had none while it was hidden.</summary>
    public void MarkShown() => OverrideOrderGroupMgr.Instance.OnMemberShown(Canvas);

    public void MarkDirty() => OverrideOrderGroupMgr.Instance.SetGroupCanvasDirty(Canvas);

    /// <summary>Projects a clip rectangle to pixels: left, bottom, right, top. Zero without a rectangle, a group or a camera.</summary>
    public Vector4 ToScreen(Rect? clipRect)
    {
        if (clipRect is not { } rect || Canvas == null || Canvas.WorldCamera is not { IsDestroyed: false } camera)
            return Vector4.Zero;
        var min = camera.WorldToScreen(Canvas.Transform.PointToWorld(new Vector3(rect.Min, 0f)));
        var max = camera.WorldToScreen(Canvas.Transform.PointToWorld(new Vector3(rect.Max, 0f)));
        return new Vector4(min.X, min.Y, max.X, max.Y);
    }
}
