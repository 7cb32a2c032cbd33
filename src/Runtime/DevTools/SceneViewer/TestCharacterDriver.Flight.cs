using System.Numerics;

namespace Brennik;

// The on-screen panels, and the flight that they control.
public abstract partial class TestCharacterDriver
{
    private const float WalkSpeed = 5f;
    private const float FlySpeed = 15f;
    private const float TransitionSeconds = 1f;
    private const float HeightStep = 2f;
    private const float HeightStepSeconds = 0.2f;
    private const float HeightPanelSize = 100f;
    private const int WingLayer = 1;

    /// <summary>The least height above the ground while flying.</summary>
    [Saved] private float minFlyOffset = 2f;
    [Saved] private float maxFlyHeight = 120f;

    private float curFlyHeight;
    private bool isFly;
    private bool isFlyUp;
    private bool isFlyDown;

    private bool IsChangingFlight => isFlyUp || isFlyDown;

    /// <summary>Negative infinity where there is no walkable ground.</summary>
    private float GroundHeight => moveable!.Height(GameLayers.Walkable);

    public void UpdateFlyHeight() => moveable!.SetFlyHeight = curFlyHeight;

    /// <param name="maxSpeed">The upper end of the speed slider.</param>
    /// <param name="size">The side of the flight panel.</param>
    protected void DrawPanels(float maxSpeed, float size)
    {
        Gui.Label(new Rect(5f, 5f, 100f, 25f), "Speed:");
        MoveSpeed = Gui.HorizontalSlider(new Rect(50f, 10f, 100f, 100f), MoveSpeed, WalkSpeed, maxSpeed);
        Gui.Label(new Rect(5f, 25f, 100f, 25f), $"{MoveSpeed:0.#}");

        BeginPanel(0f, size, "飞行切换：");
        if (GuiLayout.Button("关闭此面板"))
            GameObject.SetActive(false);
        DrawExtraButtons();
        if (GuiLayout.Button("飞行") && !isFly && moveable != null)
            TakeOff();
        if (GuiLayout.Button("降落") && isFly && !IsChangingFlight)
            Land();
        GuiLayout.EndArea();
        if (!isFly || isFlyUp)
            return;

        BeginPanel(Screen.Width - HeightPanelSize, HeightPanelSize, "飞行高度：");
        if (GuiLayout.Button("上升") && curFlyHeight + 1f < maxFlyHeight)
            ChangeHeight(HeightStep);
        if (GuiLayout.Button("下降") && curFlyHeight - 1f > GroundHeight + minFlyOffset)
            ChangeHeight(-HeightStep);
        GuiLayout.EndArea();
    }

    protected virtual void DrawExtraButtons()
    {
    }

    private static void BeginPanel(float x, float size, string title)
    {
        GuiLayout.BeginArea(new Rect(x, Screen.Height - size, size, size), Gui.Skin.Box);
        GuiLayout.Label(title, new GuiOptions(Height: 16f));
    }

    private void TakeOff()
    {
        moveable!.StopMove();
        isFly = isFlyUp = true;

        // A character that was spawned over no ground has no flight height yet.
        if (!float.IsFinite(curFlyHeight))
            curFlyHeight = moveable.Transform.Position.Y;
        TweenHeight(moveable.Transform.Position.Y, curFlyHeight, () =>
        {
            (moveable.IsFly, isFlyUp, MoveSpeed) = (true, false, FlySpeed);
            UpdateFlyHeight();
        });
    }

    private void Land()
    {
        var (height, ground) = (moveable!.Transform.Position.Y, GroundHeight);
        if (float.IsNegativeInfinity(ground))
        {
            Log.Error("不能在不可行走区域停止飞行！");
            return;
        }
        moveable.StopMove();
        isFlyDown = true;

        // In flight the movement component holds the height, which would undo each step of the tween.
        moveable.IsFly = false;
        TweenHeight(height, ground, () =>
        {
            (isFly, isFlyDown, MoveSpeed) = (false, false, WalkSpeed);
            moveable.SetOffset(Vector3.Zero);
            moveable.SetPosition(moveable.Transform.Position);
            if (Animator != null && Animator.LayerCount > WingLayer)
                Animator.SetLayerWeight(WingLayer, 0f);
        });
    }

    private void TweenHeight(float from, float to, Action complete)
    {
        var body = moveable!.Transform;
        Tweens.Run((float height) => body.Position = body.Position with { Y = height }, from, to, TransitionSeconds, body).OnComplete(complete);
    }

    private void ChangeHeight(float step) => Tweens.Run((float height) =>
    {
        curFlyHeight = height;
        UpdateFlyHeight();
        if (step > 0f)
            Log.Error($"====={height}");
    }, curFlyHeight, curFlyHeight + step, HeightStepSeconds, moveable!);
}
