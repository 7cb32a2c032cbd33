using System.Numerics;

namespace Engine;

/// <summary>Draws the canvases that lie over the screen, after all cameras.</summary>
internal static class OverlayPass
{
    /// <summary>How far before and behind the screen turned graphics may reach, in pixels.</summary>
    private const float Reach = 10000f;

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
            if (canvas.IsSortedAlone && canvas.RootCanvas.EffectiveMode == CanvasMode.Overlay && canvas.Drawing.Batches.Count > 0)
                Order.Add(canvas);
        }
        if (Order.Count == 0)
            return;
        Order.Sort(static (a, b) =>
        {
            var layer = a.SortingLayer.CompareTo(b.SortingLayer);
            var order = layer != 0 ? layer : a.SortingOrder.CompareTo(b.SortingOrder);
            return order != 0 ? order : a.Drawing.Sequence.CompareTo(b.Drawing.Sequence);
        });
        Targets.SetCamera(target, new Rect(0, 0, target.Width, target.Height));
        Targets.Bind(TargetId.Camera, default);
        Targets.Clear(clearDepth: true, clearColor: false, default);
        ViewBlock.Set(Matrix4.Identity, Matrix4.Orthographic(0f, Screen.Width, 0f, Screen.Height, -Reach, Reach));
        foreach (var canvas in Order)
        {
            var record = InstanceBuffer.Append(canvas.RootCanvas.Transform.LocalToWorld);
            foreach (var batch in canvas.Drawing.Batches)
                batch.Draw(record);
        }
    }
}
