using System.Numerics;

namespace Engine.Tests;

/// <summary>A test with an overlay canvas on a screen of its own.</summary>
public abstract class UiTest : GraphicsTest
{
    protected UiTest(int width = 320, int height = 200)
    {
        Screen.Report(width, height, false);
        Target = new RenderTexture(new RenderTextureDescriptor(width, height, DepthBits: 24));
        Root = new GameObject("canvas").AddComponent<Canvas>();
    }

    protected RenderTexture Target { get; }

    protected Canvas Root { get; }

    /// <summary>Adds an object with a component, placed by its lower left corner in units of its parent.</summary>
    protected T Add<T>(float x, float y, float width, float height, Component? parent = null) where T : Component
    {
        var part = new GameObject(typeof(T).Name, typeof(RectTransform)).AddComponent<T>();
        var rect = (RectTransform)part.GameObject.Transform;
        rect.SetParent((parent.OrNull() ?? Root).Transform, keepWorldTransform: false);
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = Vector2.Zero;
        rect.AnchoredPosition = new Vector2(x, y);
        rect.SizeDelta = new Vector2(width, height);
        return part;
    }

    /// <summary>Adds a raycaster and an event system, so that the canvas receives input.</summary>
    protected EventSystem AddEvents()
    {
        Input.Reset();
        Root.GameObject.AddComponent<GraphicRaycaster>();
        return new GameObject("events").AddComponent<EventSystem>();
    }

    /// <summary>Feeds the mouse and runs a frame.</summary>
    private protected static void Mouse(InputKind kind, float x, float y, PointerButton button = PointerButton.Left)
    {
        Input.Feed(new InputEvent(kind) { Position = new Vector2(x, y), Button = button });
        Frame.Run();
    }

    protected static void Click(float x, float y)
    {
        Mouse(InputKind.ButtonDown, x, y);
        Mouse(InputKind.ButtonUp, x, y);
    }

    /// <summary>Draws the canvases over a background.</summary>
    protected void Draw(Color background)
    {
        CanvasPass.Run();
        ViewBlock.BeginFrame();
        var commands = CommandBuffer.Get();
        commands.SetTarget(Target);
        commands.Clear(true, true, background);
        commands.Execute();
        CommandBuffer.Release(commands);
        OverlayPass.Draw(Target);
        Gui.Run(Target);
        ViewBlock.EndFrame();
        InstanceBuffer.EndFrame();
    }

    /// <summary>The colour at a pixel from the lower left.</summary>
    protected Color32 Pixel(int x, int y)
    {
        var image = Target.Read();
        var index = (y * image.Width + x) * 4;
        return new Color32(image.Rgba[index], image.Rgba[index + 1], image.Rgba[index + 2], image.Rgba[index + 3]);
    }

    public override void Dispose()
    {
        EngineObject.DestroyNow(Target);
        base.Dispose();
    }
}
