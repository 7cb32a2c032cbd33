using System.Numerics;

namespace Testing;

/// <summary>An overlay canvas on a screen of its own, which a test fills, works with mouse and keys, and draws.</summary>
public sealed class UiScreen : IDisposable
{
    public UiScreen(int width = 320, int height = 200)
    {
        Screen.Report(width, height, false);
        Target = new RenderTexture(new RenderTextureDescriptor(width, height, DepthBits: 24));
        Root = new GameObject("canvas").AddComponent<Canvas>();
    }

    public RenderTexture Target { get; }

    public Canvas Root { get; }

    public static void MouseDown(float x, float y) => Mouse(InputKind.ButtonDown, x, y);

    public static void MouseMove(float x, float y) => Mouse(InputKind.PointerMove, x, y);

    public static void MouseUp(float x, float y) => Mouse(InputKind.ButtonUp, x, y);

    public static void Click(float x, float y)
    {
        MouseDown(x, y);
        MouseUp(x, y);
    }

    /// <summary>Presses, moves in equal steps of one frame each, and releases.</summary>
    public static void Drag(Vector2 from, Vector2 to, int frames = 4)
    {
        MouseDown(from.X, from.Y);
        for (var frame = 1; frame <= frames; frame++)
        {
            var position = Vector2.Lerp(from, to, (float)frame / frames);
            MouseMove(position.X, position.Y);
        }
        MouseUp(to.X, to.Y);
    }

    /// <summary>Drags evenly for some time. A mouse reports that 125 times a second, and each frame gets what has come since the last one.</summary>
    public static void Flick(Vector2 from, Vector2 speed, float seconds, float frameRate, float delay)
    {
        var reports = (int)MathF.Round(seconds * 125f);
        for (var (frame, report) = (1, 0); report <= reports; frame++)
        {
            for (; report <= reports && delay + report / 125f <= frame / frameRate; report++)
            {
                var kind = report == 0 ? InputKind.ButtonDown : report < reports ? InputKind.PointerMove : InputKind.ButtonUp;
                Input.Feed(new InputEvent(kind) { Position = from + speed * report / 125f });
            }
            Frame.Run();
        }
    }

    /// <summary>Turns the wheel by notches, which a touchpad reports in several parts and a little aslant.</summary>
    public static void Scroll(float notches, int parts = 1)
    {
        for (var part = 0; part < parts; part++)
        {
            Input.Feed(new InputEvent(InputKind.Wheel) { Wheel = new Vector2(parts > 1 ? notches * 0.1f : 0f, notches) / parts });
            Frame.Run();
        }
    }

    /// <summary>Presses keys together for one frame and releases them in the next.</summary>
    public static void Press(params Key[] keys)
    {
        foreach (var kind in (InputKind[])[InputKind.KeyDown, InputKind.KeyUp])
        {
            foreach (var key in keys)
                Input.Feed(new InputEvent(kind) { Key = key });
            Frame.Run();
        }
    }

    /// <summary>Adds an object with a component, placed by its lower left corner in units of its parent.</summary>
    public T Add<T>(float x, float y, float width, float height, Component? parent = null) where T : Component
    {
        var rect = (RectTransform)new GameObject(typeof(T).Name, typeof(RectTransform)).Transform;
        rect.SetParent((parent.OrNull() ?? Root).Transform, keepWorldTransform: false);
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = Vector2.Zero;
        rect.AnchoredPosition = new Vector2(x, y);
        rect.SizeDelta = new Vector2(width, height);
        return rect.GameObject.GetOrAddComponent<T>();
    }

    /// <summary>Adds a raycaster and an event system, so that the canvas receives input.</summary>
    public EventSystem AddEvents()
    {
        Root.GameObject.AddComponent<GraphicRaycaster>();
        return new GameObject("events").AddComponent<EventSystem>();
    }

    /// <summary>Draws the canvases over a background.</summary>
    public void Draw(Color background)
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
    public Color32 Pixel(int x, int y)
    {
        var image = Target.Read();
        var index = (y * image.Width + x) * 4;
        return new Color32(image.Rgba[index], image.Rgba[index + 1], image.Rgba[index + 2], image.Rgba[index + 3]);
    }

    public void Dispose() => EngineObject.DestroyNow(Target);

    private static void Mouse(InputKind kind, float x, float y)
    {
        Input.Feed(new InputEvent(kind) { Position = new Vector2(x, y) });
        Frame.Run();
    }
}
