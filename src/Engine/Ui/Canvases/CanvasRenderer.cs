using System.Numerics;

namespace Engine;

/// <summary>
/// Submits one batch of a canvas to the cameras. It belongs to the canvas's object but is not in its component list, so
/// that component searches find only the game's own renderers.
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
        SyncEnabledState();
    }

    internal override int Sequence => sequence;

    // A canvas that is added to lift a list or a dragged icon is usually on the default layer, which the world's camera draws.
    internal override int CullingLayer => GameObject.Layer != 0 ? GameObject.Layer : canvas.RootCanvas.GameObject.Layer;

    private protected override ref readonly Matrix4 DrawMatrix => ref canvas.RootCanvas.Transform.LocalToWorld;

    /// <summary>Copies the canvas's sorting after it has moved or been re-sorted.</summary>
    public void Follow(int sequence)
    {
        this.sequence = sequence;
        SortingLayer = canvas.SortingLayer;
        SortingOrder = canvas.SortingOrder;
    }

    /// <summary>Picks up the batch's new mesh and properties.</summary>
    public void Renew()
    {
        SetPropertyBlock(batch.Values);
        MarkDrawsDirty();
    }

    /// <summary>All batches of a canvas share one sort point, so only their sequence orders them.</summary>
    internal override Vector3 SortPoint(in Bounds bounds) => DrawMatrix.Position;

    private protected override Bounds WorldBounds() => DrawMatrix.TransformBounds(batch.Mesh.Bounds);

    private protected override void CollectDraws(List<SubMeshDraw> parts) => parts.Add(new SubMeshDraw(batch.Mesh, 0, batch.Key.Material));
}
