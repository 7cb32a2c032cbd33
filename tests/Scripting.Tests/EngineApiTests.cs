namespace Scripting.Tests;

/// <summary>What every game needs of the engine, used as a script uses it.</summary>
public sealed class EngineApiTests : ScriptTest
{
    public EngineApiTests() => Run("require('base.start')");

    [Theory]
    [InlineData("#root:GetComponentsInChildren(Engine.Light)", "1")]
    [InlineData("#root.Transform:GetComponentsInChildren(Engine.Light, true)", "2")]
    [InlineData("root:GetComponentInChildren(Engine.Light).Name", "shown")]
    [InlineData("root:GetComponentInChildren(Engine.Light, true).Name", "hidden")]
    [InlineData("shown.Transform:GetComponentInParent(Engine.Camera).Name", "root")]
    [InlineData("root:GetComponentInParent(Engine.Light)", "nil")]
    [InlineData("#shown:GetComponents(Engine.Component)", "2")]
    public void Components_are_found_around_an_object(string expression, string expected) => Assert.Equal(expected, Run($"""
        local root = Engine.GameObject.New("root", Engine.Camera)
        local hidden, shown = Engine.GameObject.New("hidden", Engine.Light), Engine.GameObject.New("shown", Engine.Light)
        hidden.Transform:SetParent(root.Transform)
        shown.Transform:SetParent(root.Transform)
        hidden:SetActive(false)
        return tostring({expression})
        """));

    [Fact]
    public void A_ray_through_the_screen_meets_the_bounds_of_a_scripted_mesh() => Run("""
        local mesh = Engine.Mesh.New()
        mesh.Vertices = { Vector3(-1, -1, 5), Vector3(0, 1, 5), Vector3(1, -1, 6) }
        mesh.Triangles = { 0, 1, 2 }
        mesh:RecalculateBounds()
        local camera = Engine.GameObject.New("camera"):AddComponent(Engine.Camera)
        local ray = camera:ScreenToRay(Vector2(Engine.Screen.Width / 2, Engine.Screen.Height / 2))
        assert(ray.Direction == Vector3(0, 0, 1))
        assert(mesh.Bounds.Size == Vector3(2, 2, 1))
        assert(mesh.Bounds:Contains(ray:At(5.2)) and not mesh.Bounds:Contains(ray:At(3)))
        """);

    [Fact]
    public void After_days_each_frame_has_a_time_of_its_own()
    {
        Clock.Advance(600_000);
        Frame.Run();
        Run("before = { Engine.Time.UnscaledNow, Engine.Time.RealNow }");
        Frame.Run();
        Assert.Equal(0.02, (double)Run("return Engine.Time.UnscaledNow - before[1]")!, 1e-6);
        Assert.Equal(0.02, (double)Run("return Engine.Time.RealNow - before[2]")!, 1e-6);
    }

    [Fact]
    public void An_image_file_becomes_a_sprite() => Run("""
        local original = Engine.Texture2D.New(3, 2)
        original:SetPixel(2, 1, Color(1, 0, 0))
        local texture = Engine.Texture2D.New(1, 1)
        assert(not texture:LoadImage("no image"))
        assert(texture:LoadImage(original:EncodePng(), true))
        assert(texture:GetPixel(2, 1) == Color(1, 0, 0))
        assert(Engine.Sprite.New(texture, Engine.Rect.New(0, 0, texture.Width, texture.Height)).Rect.Width == 3)
        """);

    [Fact]
    public void A_curve_is_made_from_keys() =>
        Assert.Equal(3.0, Run("return Engine.AnimationCurve.New(Engine.Keyframe.New(0, 2), Engine.Keyframe.New(1, 4)):Evaluate(0.5)"));

    [Fact]
    public void A_curve_of_one_key_answers_a_time_that_is_not_a_number() =>
        Assert.Equal(2.0, Run("return Engine.AnimationCurve.New(Engine.Keyframe.New(0, 2)):Evaluate(0 / 0)"));
}
