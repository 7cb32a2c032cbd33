using System.Numerics;

namespace Runtime.Tests.Ui;

public sealed class ButtonBehaviourTests : UiRuntimeTest
{
    private readonly RectTransform root;

    public ButtonBehaviourTests() => root = AddInactive();

    private void Open()
    {
        root.GameObject.SetActive(true);
        Frame.Run();
    }

    private T Child<T>() where T : Component => Ui.Add<T>(0, 0, 50, 50, root);

    [Fact]
    public void A_button_is_grey_while_it_is_disabled_and_returns_from_its_pressed_level()
    {
        var button = Attach<ButtonEx>(Child<Image>());
        var transition = Attach<ButtonTransition>(button);
        var gray = transition.gryascale = Attach<UIGrayscale>(button);
        (transition.pressedGray, button.Interactable) = (100, false);
        Open();
        Assert.Equal(255, gray.GrayScale);
        button.Interactable = true;
        Assert.Equal(0, gray.GrayScale);
        UiScreen.MouseDown(10, 10);
        Assert.Equal(100, gray.GrayScale);
        UiScreen.MouseUp(10, 10);
        Assert.Equal(0, gray.GrayScale);
    }

    [Fact]
    public void A_pressed_button_shrinks_comes_to_the_front_and_flips_its_objects()
    {
        var button = Child<Button>();
        Attach<ButtonClickScale>(button);
        Attach<PressActivator>(button);
        var flipped = Child<RectTransform>().GameObject;
        Attach<ButtonActivator>(button).objects = [flipped, null];
        Open();
        UiScreen.MouseDown(10, 10);
        RunSeconds(0.1f);
        Assert.Equal((0.9f, 1), (button.Transform.LocalScale.X, button.Transform.SiblingIndex));
        UiScreen.MouseUp(10, 10);
        Assert.Equal((false, 0), (flipped.ActiveSelf, button.Transform.SiblingIndex));

        UiScreen.MouseDown(10, 10);
        button.GameObject.SetActive(false);
        RunSeconds(0.1f);
        Assert.Equal((1f, 0), (button.Transform.LocalScale.X, button.Transform.SiblingIndex));
    }

    [Fact]
    public void Followers_mirror_their_toggle()
    {
        var toggle = Attach<Toggle>(Child<Image>());
        var activator = Attach<ToggleActivator>(toggle);
        var (faded, inverse, once) = (Child<CanvasGroup>().GameObject, Child<Image>().GameObject, Child<Image>().GameObject);
        (activator.actives, activator.deactives, activator.deactivesOnly, activator.transitionMode) = ([faded], [inverse], [once], TransitionModeEnum.Fade);
        var (button, glow) = (Child<Button>(), Child<Image>());
        Attach<ToggleInteractable>(toggle).actives = [button];
        glow.Color = Color.Clear;
        Attach<ToggleColor>(toggle).graphic = glow;
        var sprite = Attach<UIToggleSprite>(toggle).toggledSprite = new Sprite(Texture2D.White, new Rect(0, 0, 1, 1));
        Open();
        Assert.False(faded.ActiveSelf);
        foreach (var isOn in new[] { true, false })
        {
            toggle.IsOn = isOn;
            Assert.True(faded.ActiveSelf);
            RunSeconds(0.2f);
            Assert.Equal((isOn, !isOn, false, isOn), (faded.ActiveSelf, inverse.ActiveSelf, once.ActiveSelf, button.Interactable));
            Assert.Equal((isOn, isOn ? Color.White : Color.Clear, isOn ? sprite : null), (glow.Enabled, glow.Color, toggle.GetComponent<Image>()!.Sprite));
        }
        toggle.IsOn = true;
        RunSeconds(0.2f);
        var copy = EngineObject.Instantiate(toggle, toggle.Transform.Parent);
        Assert.Equal(sprite, copy.GetComponent<Image>()!.Sprite);
        copy.IsOn = false;
        Assert.Null(copy.GetComponent<Image>()!.Sprite);

        Attach<ToggleColor>(glow);
        Assert.Contains("needs a toggle", Assert.Single(TakeErrors()));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_window_opens_with_the_page_of_its_toggle_and_no_other(bool isLate)
    {
        var toggle = Attach<Toggle>(Child<Image>());
        toggle.IsOn = true;
        var activator = Attach<ToggleActivator>(toggle);
        var (page, other, unseen) = (Child<CanvasGroup>(), Child<CanvasGroup>(), Child<CanvasGroup>());
        page.Alpha = 0.5f;
        page.GameObject.SetActive(false);
        unseen.GameObject.SetActive(false);
        (activator.actives, activator.deactives, activator.transitionMode) = ([page.GameObject], [other.GameObject, unseen.GameObject], TransitionModeEnum.Fade);
        if (isLate)
            new GameObject("script").AddComponent<LateOpener>().Window = root.GameObject;
        else
            root.GameObject.SetActive(true);
        Frame.Run();
        Assert.Equal((true, 1f, false), (page.GameObject.ActiveSelf, page.Alpha, other.GameObject.ActiveSelf));

        Frame.Run();
        toggle.IsOn = false;
        Frame.Run();
        Assert.All([page, other, unseen], static fading => Assert.InRange(fading.Alpha, 0.05f, 0.95f));
    }

    [Fact]
    public void An_animator_gets_the_toggle_value_once_it_is_ready_and_the_control_state_as_triggers()
    {
        var toggle = Attach<Toggle>(Child<Image>());
        toggle.Transition = Transition.Animation;
        var animator = Attach<Animator>(toggle);
        var controller = DataAsset.Create<AnimatorController>();
        controller.Parameters =
        [
            new() { Name = "open", Type = AnimatorParameterType.Bool },
            new() { Name = "Pressed", Type = AnimatorParameterType.Trigger },
        ];
        (animator.Controller, animator.Enabled) = (controller, false);
        var follower = Attach<ToggleAnimator>(toggle);
        (follower.animator, follower.stateName) = (animator, "open");
        Open();
        toggle.IsOn = true;
        animator.Enabled = true;
        RunSeconds(0.05f);
        Assert.True(animator.GetBool("open"));
        UiScreen.MouseDown(10, 10);
        Assert.True(animator.GetBool("Pressed"));
        UiScreen.MouseUp(10, 10);
        Assert.False(animator.GetBool("open") || animator.GetBool("Pressed"));
        Assert.Empty(TakeWarnings());
    }

    [Fact]
    public void A_menu_slides_out_while_the_game_is_paused_and_a_reversed_slide_does_not_hide_it()
    {
        var toggle = Child<Toggle>();
        var menu = Attach<ShrinkButton>(toggle);
        var (holder, move) = (Child<CanvasGroup>(), Child<RectTransform>());
        (menu.normalWidth, menu.spaceing, menu.redPoint) = (101, 8, AddInactive().GameObject);
        menu.transList = [new() { gameObj = holder.GameObject, move = move.GameObject, redPoint = Child<Image>().GameObject }, new()];
        Open();
        RunSeconds(0.6f);
        Assert.Equal((-8f, 0f, false), (holder.RectTransform.SizeDelta.X, holder.Alpha, move.GameObject.ActiveSelf));

        Time.Scale = 0f;
        foreach (var isOn in new[] { true, false, true })
        {
            toggle.IsOn = isOn;
            Frame.Run();
        }
        for (var frame = 0; frame < 30; frame++)
            Frame.Run();
        Assert.Equal((new Vector2(101, 50), -50f, 1f), (holder.RectTransform.SizeDelta, move.AnchoredPosition.X, holder.Alpha));
        Assert.True(move.GameObject.ActiveSelf && menu.redPoint.ActiveSelf);

        toggle.IsOn = false;
        Frame.Run();
        move.GameObject.Free();
        for (var frame = 0; frame < 30; frame++)
            Frame.Run();
        Assert.False(move.GameObject.ActiveSelf);
    }

    private sealed class LateOpener : Behaviour
    {
        public GameObject? Window { get; set; }

        protected override void OnLateFrame() => Window!.SetActive(true);
    }
}
