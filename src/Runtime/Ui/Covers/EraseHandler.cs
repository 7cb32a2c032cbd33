using System.Numerics;
using Brennik;

/// <summary>A scratch card. The raw image on its object is the cover, and needs a readable texture, a centred pivot and its native size.</summary>
[ScriptType]
public sealed class EraseHandler : Behaviour, IPointerDownHandler, IDragHandler, IPointerUpHandler
{
    /// <summary>The fade-out is exponential, so it counts as over at this alpha.</summary>
    private const float FadedAlpha = 0.05f;

    [ScriptMember] public Action? eraseFinishEvent;

    /// <summary>Converts screen points, unless the canvas is an overlay; by default the main camera.</summary>
    [ScriptMember] public Camera? mainCamera;

    /// <summary>The card's distance from a perspective camera.</summary>
    [ScriptMember] public int planeDistance = 100;

    [ScriptMember] public float fadeSpeed = 1.5f;

    /// <summary>Painted on the cover while <see cref="onlyErase"/> is off.</summary>
    [ScriptMember] public Color eraseColor = Color.Clear;

    [ScriptMember] public bool onlyErase = true;

    /// <summary>In texture pixels.</summary>
    [Saved] internal int brushRadius = 50;

    /// <summary>The erased fraction at which the card is finished.</summary>
    [Saved] internal float finishPercent = 0.9f;

    /// <summary>How many screen pixels a drag has to move before it erases again.</summary>
    [Saved] private float drawOffset = 10f;

    private RawImage? eraseImage;
    private ScratchSurface? surface;
    private Vector2 lastPoint;
    private bool isFinish;
    private bool isDragFlush;

    /// <summary>The pointer that erased last. Another finger begins a stroke of its own.</summary>
    private int lastPointer = PointerEventData.MousePointerId;
    private bool isNeedFade;
    private float? alphaBeforeFade;

    [ScriptMember]
    public void OnPointerDown(PointerEventData data)
    {
        isDragFlush = false;
        lastPointer = data.PointerId;
        EraseMulPoint(data.Position, pointsBetween: 0);
    }

    [ScriptMember] public void OnPointerUp(PointerEventData data) => OnPointerDown(data);

    [ScriptMember]
    public void OnDrag(PointerEventData data)
    {
        var distance = Vector2.Distance(lastPoint, data.Position);
        isDragFlush &= lastPointer == data.PointerId;
        lastPointer = data.PointerId;
        var pointsBetween = isDragFlush && brushRadius > 0 ? Maths.ToInt(distance) / brushRadius : 0;
        isDragFlush = true;
        if (distance >= drawOffset)
            EraseMulPoint(data.Position, pointsBetween);
    }

    /// <summary>Fades the cover out and finishes the card.</summary>
    [ScriptMember]
    public void FixErase(float speed)
    {
        if (isFinish || eraseImage == null || eraseImage.Texture == null)
            return;
        (isNeedFade, fadeSpeed) = (true, speed);
        alphaBeforeFade ??= eraseImage.Color.A;
    }

    /// <summary>Brings back the whole cover.</summary>
    [ScriptMember]
    public void ResetShow()
    {
        surface?.Restore();
        isFinish = isNeedFade = false;
        lastPoint = Vector2.Zero;
        if (eraseImage == null)
            return;
        eraseImage.Enabled = true;
        eraseImage.Color = eraseImage.Color with { A = alphaBeforeFade ?? eraseImage.Color.A };
        alphaBeforeFade = null;
    }

    protected override void OnCreate() => eraseImage = GetComponent<RawImage>();

    protected override void OnStart()
    {
        if (eraseImage == null || eraseImage.Texture.OrNull() is not Texture2D { IsReadable: true } cover)
        {
            Log.Error($"The scratch card '{Name}' needs a raw image with a readable texture.", this);
            return;
        }
        surface = new ScratchSurface(cover);
        eraseImage.Texture = surface.Texture;
        Log.Info($"{cover.Width} - {cover.Height}");
    }

    protected override void OnFrame()
    {
        if (!isNeedFade || eraseImage == null)
            return;
        var color = eraseImage.Color;
        if (color.A <= FadedAlpha)
            Finish();
        else
            eraseImage.Color = color with { A = Maths.Lerp(color.A, 0f, fadeSpeed * Time.UiDeltaTime) };
    }

    protected override void OnDestroy() => Destroy(surface?.Texture);

    private void EraseMulPoint(Vector2 to, int pointsBetween)
    {
        if (isFinish || surface is null)
            return;
        Color32? paint = onlyErase ? null : Color32.From(eraseColor);
        var step = (to - lastPoint).Normalized() * brushRadius;
        surface.ErasePoint(ScreenToLocal(to), brushRadius, paint);
        for (var i = 1; i <= pointsBetween; i++)
            surface.ErasePoint(ScreenToLocal(lastPoint + step * i), brushRadius, paint);
        surface.Upload();
        lastPoint = to;
        if (MathF.Round(surface.ErasedFraction, 2) >= finishPercent)
            Finish();
    }

    private Vector2 ScreenToLocal(Vector2 screenPoint)
    {
        if (mainCamera == null)
            mainCamera = Camera.Main;
        var isOverlay = Canvas.FindAbove(Transform) is { RootCanvas.Mode: CanvasMode.Overlay };
        var world = isOverlay || mainCamera == null
            ? new Vector3(screenPoint, 0f)
            : mainCamera.ScreenToWorld(new Vector3(screenPoint, mainCamera.Orthographic ? 0f : planeDistance));
        return Transform.PointToLocal(world).AsVector2();
    }

    private void Finish()
    {
        (isFinish, isNeedFade) = (true, false);
        eraseImage.OrNull()?.Enabled = false;
        eraseFinishEvent.Raise();
    }
}
