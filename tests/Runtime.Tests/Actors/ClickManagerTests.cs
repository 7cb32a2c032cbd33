using System.Numerics;
using Scripting;

namespace Runtime.Tests;

/// <summary>A camera looks straight down at the origin, where the middle of the screen is tapped.</summary>
public sealed class ClickManagerTests : ActorWorldTest
{
    private readonly List<string> heard = [];
    private readonly ClickManager manager;

    public ClickManagerTests()
    {
        var camera = new GameObject("camera", typeof(Camera));
        camera.Transform.SetPositionAndRotation(new Vector3(0f, 20f, 0f), Rotations.Euler(90f, 0f, 0f));
        manager = camera.AddComponent<ClickManager>();
        manager.ListenClickGround(hit => heard.Add($"ground {hit.Point.Y:0}"));
        Block(GameLayers.Walkable, -5f, 5f, 1f);
        Block(GameLayers.Walkable, -5f, 5f, 2f);
        Block(GameLayers.Road, -5f, 5f, 3f);
    }

    [Fact]
    public void The_nearest_clickable_takes_the_tap_and_otherwise_the_ground_does()
    {
        var (far, near) = (Target("far", 0f), Target("near", 6f));
        Block(GameLayers.Clickable, -1f, 1f, 9f);
        Tap();
        near.SetClickListener(null);
        Tap();
        near.SetClickable(false);
        AddPart(near, 8f);
        Tap();
        EngineObject.DestroyNow(far);
        Tap();
        Assert.Equal(["near", "far", "ground 2"], heard);
    }

    [Fact]
    public void Taps_are_ignored_in_the_reserved_area_and_while_the_manager_is_off_or_gone()
    {
        var area = new GameObject("area").AddComponent<RectTransform>();
        foreach (var width in new[] { Display.Width, 10f })
        {
            (area.OffsetMin, area.OffsetMax) = (Vector2.Zero, new Vector2(width, Display.Height));
            manager.SetResearveArea(area);
            Tap();
        }
        manager.Enabled = false;
        Tap();
        manager.Enabled = true;
        var next = new GameObject("next", typeof(Camera)).AddComponent<ClickManager>();
        EngineObject.DestroyNow(next);
        Assert.Same(manager, ClickManager.Instance);
        EngineObject.DestroyNow(manager);
        Tap();
        Assert.Equal(["ground 2"], heard);
        Assert.Null(ClickManager.Instance);
    }

    [Fact]
    public void Scripts_listen_and_stop_listening_and_a_failing_handler_spares_the_others()
    {
        using var state = new ScriptState(new NoScripts());
        state.Bind();
        state.Run("""
            count = 0
            function onGround(hit) count = count + hit.Point.y end
            ClickManager.Instance:ListenClickGround(ClickManager.ClickGroundDelegate(function() error("broken handler") end))
            ClickManager.Instance:ListenClickGround(onGround)
            """);
        Tap();
        state.Run("ClickManager.Instance:UnlistenClickGround(onGround)");
        Tap();
        Assert.Equal(2.0, Convert.ToDouble(state["count"]), 1e-3);
        Assert.Contains("broken handler", Assert.Single(TakeErrors()));
    }

    private static void Tap()
    {
        var middle = new Vector2(Display.Width, Display.Height) / 2f;
        Input.Feed(new InputEvent(InputKind.ButtonDown) { Position = middle });
        Input.Feed(new InputEvent(InputKind.ButtonUp) { Position = middle });
        Frame.Run();
    }

    private static void AddPart(ClickableObject owner, float height) => Block(GameLayers.Clickable, -1f, 1f, height).AddComponent<Clickable>().Owner = owner;

    private ClickableObject Target(string name, float height)
    {
        var target = new GameObject(name).AddComponent<ClickableObject>();
        target.SetClickListener(() => heard.Add(name));
        AddPart(target, height);
        return target;
    }
}
