using System.Numerics;

namespace Runtime.Tests.Ui;

/// <summary>A pause stops the world, not its menu.</summary>
public sealed class PausedMenuTests : UiRuntimeTest
{
    private readonly UIVariable flag = new("flag", UIVariableType.Boolean);
    private readonly UIVariable amount = new("amount", UIVariableType.Float);
    private readonly RectTransform root;

    public PausedMenuTests()
    {
        root = AddInactive();
        Attach<UIVariableTable>(root).variables = [flag, amount];
    }

    /// <summary>Sets something up, and returns what starts it and what it ends with.</summary>
    private (Action Start, Func<object> Result) Prepare(string widget)
    {
        switch (widget)
        {
            case "fading panel":
                var group = Ui.Add<CanvasGroup>(0, 0, 50, 20, root);
                var bind = Attach<UIVariableBindActive>(group);
                (bind.variables, bind.transitionMode) = ([new VariableRef { variableName = "flag" }], TransitionModeEnum.Fade);
                return (() => flag.SetBoolean(true), () => group.Alpha);
            case "bar":
                var slider = Ui.Add<Slider>(0, 0, 50, 20, root);
                var level = Attach<UIVariableBindSlider>(slider);
                (level.valueBind, level.tweenSpeed) = ("amount", 4f);
                return (() => amount.SetFloat(1f), () => slider.Value);
            case "coloured toggle":
                var toggle = Attach<Toggle>(Ui.Add<Image>(0, 0, 50, 20, root));
                Attach<ToggleColor>(toggle).graphic = toggle.GetComponent<Image>();
                toggle.GetComponent<Image>()!.Color = Color.Clear;
                return (() => toggle.IsOn = true, () => toggle.GetComponent<Image>()!.Color.A);
            case "pressed button":
                var button = Attach<Button>(Ui.Add<Image>(0, 0, 50, 20, root));
                var scale = Attach<ButtonClickScale>(button);
                scale.ClickDownScale = 1f;
                button.Transform.LocalScale = new Vector3(0.5f);
                return (() => scale.OnPointerDown(new PointerEventData()), () => button.Transform.LocalScale.X);
            case "entrance":
                var panel = Ui.Add<RectTransform>(1, 0, 10, 10, root);
                Attach<UITweener>(panel).itemList = [new() { TargetRect = panel, Distance = 200, MoveTime = 0.2f }];
                return (() => { }, () => panel.AnchoredPosition.X);
            case "animated window":
                var window = Ui.Add<RectTransform>(0, 0, 10, 10, root);
                var clip = DataAsset.Create<AnimationClip>();
                clip.Tracks = [new ClipTrack { Path = "", Property = TransformProperty.Scale, Times = [0f, 0.2f], Values = [0, 0, 0, 1, 1, 1] }];
                var animation = Attach<Animation>(window);
                animation.Clip = clip;
                return (() => animation.Play(), () => window.LocalScale.X);
            case "popping window":
                var popup = Ui.Add<RectTransform>(0, 0, 10, 10, root);
                popup.LocalScale = default;
                return (() => popup.TweenScale(1f, 0.2f), () => popup.LocalScale.X);
            case "sliding window":
                var drawer = Ui.Add<RectTransform>(0, 0, 10, 10, root);
                return (() => drawer.TweenPosition(Vector3.One, 0.2f), () => drawer.Position.X);
            case "rising window":
                var sheet = Ui.Add<RectTransform>(0, 0, 10, 10, root);
                return (() => sheet.TweenHeight(1f, 0.2f), () => sheet.Position.Y);
            case "reel":
                var reel = Attach<LoopScrollView>(Ui.Add<Image>(0, 0, 200, 200, root));
                reel.childItemPrefab = AddInactive(40, 40).GameObject;
                var moves = 0f;
                return (() => reel.Move(callback: () => moves++), () => moves);
            case "jumping list" or "snapping pages":
                var scroll = Attach<ScrollRect>(Ui.Add<Image>(0, 0, 100, 100, root));
                scroll.Content = Ui.Add<RectTransform>(0, 0, 1, 1, scroll);
                var pages = Attach<PageView>(scroll);
                (pages.CellCountDel, pages.GetCellDel) = (() => 9, _ => new GameObject("page", typeof(RectTransform)));
                (pages.pageSize, pages.snapping, pages.snapSpeed) = (new Vector2(100), true, 20f);
                pages.Reload();
                return widget == "jumping list"
                    ? (() => pages.JumpToIndex(1, speed: 2f), () => pages.ScrollRect.NormalizedPosition.X * 8f)
                    : (() => pages.ScrollContent.AnchoredPosition += new Vector2(-70, 0), () => pages.ScrollRect.NormalizedPosition.X * 8f);
            default:
                throw new ArgumentException(widget);
        }
    }

    [Theory]
    [InlineData("fading panel")]
    [InlineData("bar")]
    [InlineData("coloured toggle")]
    [InlineData("pressed button")]
    [InlineData("entrance")]
    [InlineData("animated window")]
    [InlineData("popping window")]
    [InlineData("sliding window")]
    [InlineData("rising window")]
    [InlineData("reel")]
    [InlineData("jumping list")]
    [InlineData("snapping pages")]
    public void Widgets_finish_their_motions_during_a_pause(string widget)
    {
        var (start, result) = Prepare(widget);
        root.GameObject.SetActive(true);
        Frame.Run();
        Time.Scale = 0f;
        start();
        for (var frame = 0; frame < 100; frame++)
            Frame.Run();
        Assert.Equal(1f, (float)result(), 0.001f);
    }

    /// <summary>A battle at double speed must not be over before its banner has come.</summary>
    [Theory]
    [InlineData("animated window")]
    [InlineData("bar")]
    public void Widgets_are_as_fast_as_the_game(string widget)
    {
        var (start, result) = Prepare(widget);
        root.GameObject.SetActive(true);
        Frame.Run();
        Time.Scale = 4f;
        start();
        for (var frame = 0; frame < 4; frame++)
            Frame.Run();
        Assert.Equal(1f, (float)result(), 0.001f);
    }
}
