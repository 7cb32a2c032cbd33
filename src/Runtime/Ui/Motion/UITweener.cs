using System.Numerics;

/// <summary>Slides elements into place, and may fade them in, each time it is enabled.</summary>
public sealed class UITweener : Behaviour
{
    [Saved] internal UITweenerItem[]? itemList;

    private readonly List<(Tween Tween, RectTransform Rect, Vector2 Home)> tweenerList = [];
    private bool play;

    public void Play()
    {
        StopTweens();
        foreach (var item in itemList.AsSpan())
            StartTween(item);
    }

    protected override void OnEnable() => play = true;

    // Waiting for the late callback lets scripts and layout groups place the elements in the frame of the enabling.
    protected override void OnLateFrame()
    {
        if (!play)
            return;
        play = false;
        LayoutPass.Run();
        Play();
    }

    protected override void OnFreed() => StopTweens();

    protected override void OnDestroy() => StopTweens();

    private void StartTween(UITweenerItem item)
    {
        var rect = item.TargetRect;
        if (rect == null)
            return;
        var home = rect.AnchoredPosition;
        rect.AnchoredPosition = home + item.StartOffset;
        if (item.IsAlpha)
        {
            var group = rect.GameObject.GetOrAddComponent<CanvasGroup>();
            group.Alpha = 0f;
            tweenerList.Add((group.TweenAlpha(1f, item.MoveTime).SetEase(item.AlphaEase), rect, home));
        }
        tweenerList.Add((rect.TweenAnchoredPosition(home, item.MoveTime).SetEase(item.Ease), rect, home));
    }

    private void StopTweens()
    {
        // An element that is still under way goes home first, or its current position would become its home.
        for (var i = tweenerList.Count - 1; i >= 0; i--)
        {
            var (tween, rect, home) = tweenerList[i];
            if (tween.IsRunning && rect != null)
                rect.AnchoredPosition = home;
            tween.Stop();
        }
        tweenerList.Clear();
    }
}
