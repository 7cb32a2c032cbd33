using System.Numerics;

namespace Engine;

/// <summary>Lets the pointer hit the graphics of the canvas on its object; other canvases above or below need their own.</summary>
[ScriptType("Engine.UI.GraphicRaycaster")]
[Requires(typeof(Canvas))]
public sealed class GraphicRaycaster : UiBehaviour
{
    private static readonly List<GraphicRaycaster> Running = [];

    internal static List<GraphicRaycaster> All => Running;

    private Canvas? Canvas => field != null ? field : field = GetComponent<Canvas>();

    /// <summary>The camera that renders a canvas; null for an overlay.</summary>
    internal static Camera? CameraOf(Canvas canvas) => canvas.RootCanvas.EffectiveMode switch
    {
        CanvasMode.Overlay => null,
        CanvasMode.World when canvas.WorldCamera == null => Camera.Main,
        _ => canvas.WorldCamera,
    };

    /// <summary>Adds everything that a point of the screen hits, in no fixed order.</summary>
    internal void Raycast(Vector2 point, List<RaycastResult> results)
    {
        var canvas = Canvas;
        if (canvas == null || !canvas.IsShown)
            return;
        var camera = CameraOf(canvas);
        var batcher = canvas.Batcher;
        var hasLocalPoint = canvas.RootCanvas.RectTransform.TryScreenToLocal(point, camera, out var localPoint);
        // The same for all graphics, or one that lies to the side would count as behind its panel.
        var distance = camera == null || canvas.RootCanvas.EffectiveMode != CanvasMode.World ? 0f : Vector3.Distance(camera.Transform.Position, batcher.Canvas.Transform.Position);
        var graphics = ListPool<Graphic>.Take();
        batcher.GetGraphics(canvas, graphics);
        foreach (var graphic in graphics)
        {
            if (!graphic.RaycastTarget || graphic.CanvasItem.IsCulled || (hasLocalPoint && !graphic.CanvasItem.MayContain(localPoint))
                || !graphic.RectTransform.ContainsScreenPoint(point, camera) || !IsHit(graphic, point, camera))
                continue;
            results.Add(new RaycastResult(graphic.GameObject, camera, point, distance,
                batcher.Canvas.SortingLayer, batcher.Canvas.SortingOrder, batcher.Sequence, graphic.CanvasItem.DrawIndex));
        }
        ListPool<Graphic>.Return(graphics);
    }

    // An exception in one graphic must not block events for the others.
    private static bool IsHit(Graphic graphic, Vector2 point, Camera? camera)
    {
        try
        {
            return graphic.Raycast(point, camera);
        }
        catch (Exception e)
        {
            Log.Exception(e, graphic);
            return false;
        }
    }

    protected override void OnEnable() => Running.Add(this);

    protected override void OnDisable() => Running.Remove(this);
}
