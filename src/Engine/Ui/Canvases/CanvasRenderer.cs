using System.Numerics;

namespace Engine;

/// <summary>
/// Shows one batch of a canvas to the cameras. It stands on the canvas's object but isn't listed there: searches for renderers
/// are about the game's own.
/// </summary>
internal sealed class CanvasRenderer : Renderer
{
    private readonly Canvas canvas;
    private readonly CanvasBatch batch;
    private int sequence;

    public CanvasRenderer(Canvas canvas, CanvasBatch batch)
    {
        this.canvas = canvas;
        this.batch = batch;
        GameObject = canvas.GameObject;
        ShadowCasting = ShadowCasting.Off;
        FollowSwitches();
    }

    internal override int Sequence => sequence;

    private protected override ref readonly Matrix4 DrawMatrix => ref canvas.RootCanvas.Transform.LocalToWorld;

    /// <summary>The canvas has moved or is sorted differently.</summary>
    public void Follow(int sequence)
    {
        this.sequence = sequence;
        SortingLayer = canvas.SortingLayer;
        SortingOrder = canvas.SortingOrder;
    }

    /// <summary>The batch shows something else.</summary>
    public void Renew()
    {
        SetPropertyBlock(batch.Values);
        MarkDrawsDirty();
    }

    /// <summary>The same for all that belongs to one canvas, so that only its own order counts there.</summary>
    internal override Vector3 SortPoint(in Bounds bounds) => DrawMatrix.Position;

    private protected override Bounds WorldBounds() => DrawMatrix.Box(batch.Mesh.Bounds);

    private protected override void CollectDraws(List<SubMeshDraw> parts) => parts.Add(new SubMeshDraw(batch.Mesh, 0, batch.Look.Material));
}
