using System.Numerics;
using static Testing.GuiUser;

namespace Runtime.Tests.DevTools;

public sealed class SceneDriverTests : DevToolsTest
{
    [Fact]
    public void Without_the_game_a_character_from_the_package_walks_flies_and_lands()
    {
        PackCharacter(rig: """{ "tag": "MainCamera", "position": [0, 10, 0], "rotation": [45, 90, 0], "Camera": {} }""");
        var floor = new GameObject("floor") { Layer = GameLayers.Walkable }.AddComponent<BoxCollider>();
        (floor.Center, floor.Size) = (new Vector3(0, -0.5f, 0), new Vector3(24, 1, 24));
        var driver = new GameObject("driver").AddComponent<SceneDriver>();
        var body = driver.Player!.Transform;

        // The camera looks along x. The second step would end beyond the floor.
        for (var step = 0; step < 2; step++)
        {
            driver.OnJoystickUpdate(0f, 1f);
            RunSeconds(1f);
            Assert.True(Vector3.Distance(new Vector3(8, 0, 0), body.Position) < 0.01f, $"{body.Position}");
        }
        Click(new Vector2(667, 384));
        RunSeconds(1f);
        Assert.Equal(10f, body.Position.X, 0.05f);

        Click("飞行");
        RunSeconds(1.1f);
        for (var step = 0; step < 2; step++)
        {
            Click("上升");
            RunSeconds(0.3f);
        }
        Assert.All(TakeErrors(), error => Assert.StartsWith("=====", error));
        Assert.Equal(4f, body.Position.Y, 0.01f);
        Click("降落");
        RunSeconds(0.3f);
        Assert.InRange(body.Position.Y, 0.1f, 3.9f);
        RunSeconds(1f);
        Assert.Equal(0f, body.Position.Y, 0.01f);
    }

    [Fact]
    public void The_rig_follows_a_character_that_takes_off_over_no_ground()
    {
        PackCharacter(rig: """{ "CameraFollow": { "Distance": 9 }, "children": [{ "tag": "MainCamera", "Camera": {} }] }""");
        var home = new GameObject("driver");
        home.Transform.Position = new Vector3(40, 3, 0);
        var body = home.AddComponent<SceneDriver>().Player!.Transform;

        Click("飞行");
        RunSeconds(1.1f);

        Assert.Equal(3f, body.Position.Y, 0.01f);
        Assert.Equal(9f, Vector3.Distance(body.Position, Camera.Main!.Transform.Position), 1f);
    }

    [Fact]
    public void Without_a_package_it_says_what_is_missing()
    {
        var driver = new GameObject("driver").AddComponent<SceneDriver>();
        Frame.Run();

        Assert.True(driver.Player == null);
        var errors = TakeErrors();
        Assert.Contains(errors, static error => error.Contains("AssetBundle/AssetBundle can't be used"));
        Assert.DoesNotContain(errors, static error => error.Contains("Exception"));
    }

    [Fact]
    public void In_the_game_the_driver_removes_itself()
    {
        Play("");
        var driver = new GameObject("driver").AddComponent<SceneDriver>();
        Frame.Run();
        Assert.True(driver == null);
    }

    private void PackCharacter(string rig)
    {
        Write("pack.json", """{ "bundles": { "rig": "scenes_prefab", "role": "actors/role/10001_prefab" } }""");
        Write("rig/CameraFollow.prefab", rig);
        Write("role/10001.prefab", "{}");
        PackGame(Sources);
    }
}
