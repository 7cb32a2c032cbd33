/// <summary>A menu whose items slide out while the toggle on its object is on.</summary>
[ScriptType]
public sealed class ShrinkButton : Behaviour
{
    /// <summary>The width of an expanded item.</summary>
    public int normalWidth;

    /// <summary>The spacing of the items' layout group, which a collapsed item cancels with a negative width.</summary>
    public int spaceing;

    public float changeTime = 0.5f;

    /// <summary>The menu's own notification dot, which sums up those of its items.</summary>
    public GameObject? redPoint;

    public ShrinkTransList[] transList = [];

    private readonly List<Tween> tweenList = [];

    /// <summary>Stops the running animation where it is.</summary>
    [ScriptMember]
    public void ClearTween()
    {
        foreach (var tween in tweenList)
            tween.Stop();
        tweenList.Clear();
    }

    /// <returns>1 if an item that is active shows its dot, else 0.</returns>
    [ScriptMember]
    public int GetRedPoint() => Array.Exists(transList, ShowsRedPoint) ? 1 : 0;

    [ScriptMember]
    public void CheckRedPoint() => redPoint.OrNull()?.SetActive(GetRedPoint() == 1);

    protected override void OnStart()
    {
        var toggle = GetComponent<Toggle>();
        if (toggle == null)
            return;
        ShrinkOrUnShrink(toggle.IsOn);
        toggle.ValueChanged.Add(ToggleIsOnChange);
    }

    private static bool ShowsRedPoint(ShrinkTransList item)
    {
        var (dot, holder) = (item.GetRedPointObj(), item.GetGameObj());
        return dot != null && dot.ActiveSelf && holder != null && holder.ActiveInHierarchy;
    }

    private void ToggleIsOnChange(bool value)
    {
        ClearTween();
        ShrinkOrUnShrink(value);
        if (value)
            CheckRedPoint();
    }

    private void ShrinkOrUnShrink(bool expand)
    {
        foreach (var item in transList)
        {
            var (holder, move) = (item.GetGameObj(), item.GetMoveObj());
            if (holder != null && move != null && holder.Transform is RectTransform holderRect && move.Transform is RectTransform moveRect)
                Animate(holderRect, moveRect, expand);
        }
    }

    private void Animate(RectTransform holder, RectTransform move, bool expand)
    {
        var halfWidth = normalWidth / 2;
        var group = holder.GetComponent<CanvasGroup>();

        // The slide starts first, so that each frame's alpha follows that frame's position. Both go on in a pool, or the menu would stay half open.
        var slide = Tweens.Run(SetPosition, move.AnchoredPosition.X, expand ? -halfWidth : 0f, changeTime, Lifetime.Game);
        var resize = Tweens.Run(SetWidth, holder.SizeDelta.X, expand ? normalWidth : -spaceing, changeTime, Lifetime.Game);
        tweenList.Add(resize.SetEase(Ease.InOutQuad).SetRealTime());
        tweenList.Add(slide.SetRealTime());
        if (expand)
            move.GameObject.SetActive(true);
        else
            slide.OnComplete(() => move.OrNull()?.GameObject.SetActive(false));

        void SetPosition(float x) => move.OrNull()?.AnchoredPosition = move.AnchoredPosition with { X = x };

        void SetWidth(float width)
        {
            holder.OrNull()?.SizeDelta = holder.SizeDelta with { X = width };
            if (group != null && move != null && halfWidth != 0)
                group.Alpha = MathF.Abs(move.AnchoredPosition.X) / halfWidth;
        }
    }
}
