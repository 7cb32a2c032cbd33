/*
 * Finds the slowest frame of four UI actions: pictures arriving from the web, erasing a cover,
 * reloading a grid and pasting a long text. Run sets up one canvas, an event system and a local
 * HTTP server for all rounds, then hands each Measure method to ReportLeast, which reports the
 * smallest result of its rounds. A Measure method builds its objects with Add, lets Longest run
 * and time the frames, and destroys the objects before it returns, so that the next round starts
 * alike. The canvas must exist before the first of them runs, as Add falls back on it for a
 * parent.
 */
using System.Net;
using System.Numerics;
using Brennik;
using SDL;

namespace Benchmarks;

/// <summary>The longest frame of what players do in windows: the main thread's CPU time, whatever else the machine is doing.</summary>
internal sealed class UiHitches : Benchmark
{
    private const double LongestFrame = 8; // milliseconds
    private const int Rounds = 40;
    private const int Avatars = 100;
    private const int CardSize = 1024;
    private const int VisibleCells = 41;
    /// <summary>
    /// Has to stay a multiple of 8, the length of the repeated word with its space: MeasurePaste
    /// compares the field's length with this number exactly.
    /// </summary>
    private const int PastedCharacters = 100_000;
    private const double LongestPaste = 33; // milliseconds

    private Canvas canvas = null!;

    public override bool NeedsDisplay => true;

    public override void Run()
    {
        canvas = new GameObject("canvas", typeof(GraphicRaycaster)).GetComponent<Canvas>()!;
        new GameObject("events").AddComponent<EventSystem>();
        // One server for all rounds: a kept connection to one that has closed would get no answer.
        using var server = new HttpListener();
        // MeasureAvatars has the same address and port in its URLs, so the two change together.
        server.Prefixes.Add("http://127.0.0.1:18461/");
        server.Start();
        // Not awaited, so that the rounds can go on beside it. Serve runs synchronously up to its
        // first await, so the JPEG is already encoded when the first measurement starts.
        _ = Serve(server);
        ReportLeast($"{Avatars} avatars arrive from the web", MeasureAvatars);
        ReportLeast($"a stroke over a scratch card of {CardSize} × {CardSize}", MeasureScratchCard);
        ReportLeast($"a list with {VisibleCells} cells in view reloads", MeasureReload);
        ReportLeast($"{PastedCharacters:N0} characters are pasted", MeasurePaste, LongestPaste);
    }

    /// <summary>Reports the best of several rounds: compilation and other processes only ever add to the longest frame.</summary>
    private static void ReportLeast(string what, Func<double> measure, double goal = LongestFrame) =>
        Report.AtMost(what, Enumerable.Range(0, Rounds).Min(_ => measure()), "ms", goal);

    /// <summary>
    /// Makes an object of the given size under the parent, or directly under the canvas without
    /// one. As the object is created with a RectTransform, Add&lt;RectTransform&gt; gets that one
    /// back and other types are added to it.
    /// </summary>
    private T Add<T>(float width, float height, Component? parent = null) where T : Component
    {
        var rect = (RectTransform)new GameObject(typeof(T).Name, typeof(RectTransform)).Transform;
        rect.SetParent((parent.OrNull() ?? canvas).Transform, keepWorldTransform: false);
        rect.SizeDelta = new Vector2(width, height);
        return rect.GameObject.GetOrAddComponent<T>();
    }

    /// <summary>Runs frames until a condition holds, and returns the longest one's time in milliseconds.</summary>
    private static double Longest(Func<bool> isDone, Action? step = null)
    {
        var longest = 0.0;
        // The condition is checked before each frame, so one that holds at once gives 0. The step
        // runs inside the timed span and its cost counts as part of its frame.
        while (!isDone())
        {
            var start = Timing.ThreadTime;
            step?.Invoke();
            Frame.Run();
            longest = Math.Max(longest, (Timing.ThreadTime - start).TotalMilliseconds);
        }
        return longest;
    }

    private double MeasureAvatars()
    {
        var friends = Add<RectTransform>(1000, 700);
        var images = Enumerable.Range(0, Avatars).Select(_ => Add<RawImage>(64, 64, friends)).ToArray();
        foreach (var (i, image) in images.Index())
            image.GameObject.AddComponent<LoadRawImageURL>().URL = $"http://127.0.0.1:18461/{i}.jpg";
        // Downloads end in whatever frame they like, so frames run until the last image has its
        // texture.
        var longest = Longest(() => Array.TrueForAll(images, static image => image.Texture != null));
        EngineObject.DestroyNow(friends.GameObject);
        return longest;
    }

    private static async Task Serve(HttpListener server)
    {
        var noise = new byte[256 * 256 * 4];
        // Fills the first 16,384 of 262,144 bytes, which at four bytes a pixel is the top
        // sixteenth of the picture; the rest stays zero. The fixed seed gives the same file in
        // each run.
        new Random(1).NextBytes(noise.AsSpan(0, 256 * 64));
        var file = ImageFile.EncodeJpeg(new ImageData(256, 256, noise), 85);
        while (server.IsListening)
        {
            // Answers one request at a time, with the same picture whatever the path.
            // ConfigureAwait(false) keeps the rest of the loop from being posted to a captured
            // synchronization context, where it could count as main thread time.
            var context = await server.GetContextAsync().ConfigureAwait(false);
            // The length has to be set before the body is written, since the headers go out with
            // the first bytes.
            context.Response.ContentLength64 = file.Length;
            await context.Response.OutputStream.WriteAsync(file).ConfigureAwait(false);
            context.Response.Close();
        }
    }

    private double MeasureScratchCard()
    {
        var cover = Add<RawImage>(CardSize, CardSize);
        cover.Texture = new Texture2D(CardSize, CardSize);
        var card = cover.GameObject.AddComponent<EraseHandler>();
        var at = 0f;
        // Drags along the diagonal by 20 units a frame: the step runs at 0, 20 and so on up to
        // 680, which makes 35 frames. OnDrag is called directly, without input events.
        var longest = Longest(() => at >= 700f, () =>
        {
            card.OnDrag(new PointerEventData { Position = new Vector2(at, at) });
            at += 20f;
        });
        EngineObject.DestroyNow(cover.GameObject);
        return longest;
    }

    private double MeasureReload()
    {
        const float CellHeight = 17f;
        // The view is 41 × 17 = 697 units high, so just that many of the 200 rows fit in it.
        var view = Add<Image>(400, VisibleCells * CellHeight).GameObject.AddComponent<ScrollRect>();
        view.Content = Add<RectTransform>(1, 1, view);
        var grid = view.GameObject.AddComponent<GridView>();
        (grid.scrollDirection, grid.cellSize) = (ScrollDirectionEnum.Vertical, new Vector2(400, CellHeight));
        var source = view.GameObject.AddComponent<PageViewSimpleDelegate>();
        var cell = Add<Image>(400, CellHeight);
        for (var i = 0; i < 6; i++)
            Add<Text>(60, CellHeight, cell).Content = "label";
        source.cellPrefab = cell.GameObject;
        source.NumberOfCellsDel = static () => 200;
        // The first reload and its frame stay outside the measurement, so that the 60 timed
        // reloads start from a grid that has been shown once.
        grid.Reload();
        Frame.Run();
        var reloads = 0;
        var longest = Longest(() => reloads == 60, () =>
        {
            grid.Reload();
            reloads++;
        });
        EngineObject.DestroyNow(view.GameObject);
        // The cell was added to the canvas and not to the view, so it has to be destroyed on its
        // own.
        EngineObject.DestroyNow(cell.GameObject);
        return longest;
    }

    private double MeasurePaste()
    {
        var field = Add<Image>(400, 30).GameObject.AddComponent<InputField>();
        field.TextComponent = Add<Text>(380, 30, field);
        Clipboard.Text = string.Concat(Enumerable.Repeat("lantern ", PastedCharacters / 8));
        field.Activate();
        Frame.Run();
        var frames = 0;
        // Runs four frames, with the counter at 0 to 3 before each. The keys are pushed in the
        // first; the other three catch work that the paste leaves for later.
        var longest = Longest(() => frames > 3, () =>
        {
            if (frames++ == 0)
            {
                Send(SDL_Scancode.SDL_SCANCODE_LCTRL, isDown: true);
                Send(SDL_Scancode.SDL_SCANCODE_V, isDown: true);
                Send(SDL_Scancode.SDL_SCANCODE_V, isDown: false);
                Send(SDL_Scancode.SDL_SCANCODE_LCTRL, isDown: false);
            }
        });
        // A paste that was missed or cut short would give a flattering time, so it ends the
        // benchmark instead.
        if (field.Content.Length != PastedCharacters)
            throw new InvalidOperationException($"The field has {field.Content.Length} characters.");
        EngineObject.DestroyNow(field.GameObject);
        return longest;
    }

    /// <summary>
    /// Puts a key event into SDL's own queue, so the paste takes the same way as a real key press.
    /// SDL copies the event, so a pointer to the local variable is enough.
    /// </summary>
    private static unsafe void Send(SDL_Scancode key, bool isDown)
    {
        var type = isDown ? SDL_EventType.SDL_EVENT_KEY_DOWN : SDL_EventType.SDL_EVENT_KEY_UP;
        var press = new SDL_Event { key = new SDL_KeyboardEvent { type = type, scancode = key, down = isDown } };
        SDL3.SDL_PushEvent(&press);
    }
}
