namespace Engine;

/// <summary>Draws overlay canvases, after all cameras.</summary>
internal static class OverlayPass
{
    /// <summary>How far rotated graphics may extend in front of and behind the screen, in pixels.</summary>
    private const float DepthRange = 10000f;

    private static readonly List<Canvas> Order = [];

    public static void Run()
    {
        if (Display.IsOpen)
            Draw(Display.Screen);
    }

    public static void Draw(RenderTexture target)
    {
        Order.Clear();
        foreach (var canvas in Canvas.All)
        {
            if (canvas.IsSortingRoot && canvas.RootCanvas.EffectiveMode == CanvasMode.Overlay && canvas.Batcher.Batches.Count > 0)
                Order.Add(canvas);
        }
        if (Order.Count == 0)
            return;
        Order.Sort(static (a, b) =>
        {
            var layer = a.SortingLayer.CompareTo(b.SortingLayer);
            var order = layer != 0 ? layer : a.SortingOrder.CompareTo(b.SortingOrder);
            return order != 0 ? order : a.Batcher.Sequence.CompareTo(b.Batcher.Sequence);
        });
        Targets.SetCamera(target, new Rect(0, 0, target.Width, target.Height));
        Targets.Bind(TargetId.Camera, default);
        Targets.Clear(clearDepth: true, clearColor: false, default);
        ViewBlock.Set(Matrix4.Identity, Matrix4.Orthographic(0f, Screen.Width, 0f, Screen.Height, -DepthRange, DepthRange));
        foreach (var canvas in Order)
        {
            var record = InstanceBuffer.Append(canvas.RootCanvas.Transform.LocalToWorld);
            foreach (var batch in canvas.Batcher.Batches)
                batch.Draw(record);
        }
    }
}
