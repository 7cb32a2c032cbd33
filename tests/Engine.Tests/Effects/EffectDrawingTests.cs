/*
 * Draws particles and trails into small off-screen targets and reads single pixels back. AddCamera
 * makes a target and AddSystem a system that emits only on request; Frame.Run then moves the
 * effects and renders them. Pixel positions are fractions of the picture with y pointing up, so
 * (0.5, 0.5) is the point the camera looks at. The tests share the global scene settings and the
 * material made in the constructor.
 */
using System.Numerics;

namespace Engine.Tests;

public sealed class EffectDrawingTests : GraphicsTest
{
    private static readonly Color32 Black = new(0, 0, 0, 255);
    private static readonly Color32 Red = new(255, 0, 0, 255);

    /// <summary>
    /// Tests change its texture and keywords freely, as xUnit makes a new instance of the class,
    /// and so a new material, for each test case.
    /// </summary>
    private readonly Material solid;

    public EffectDrawingTests()
    {
        // Fog would tint the colours that the tests compare.
        SceneEnvironment.Fog = false;
        solid = new Material(Shader.Find("Brennik/Particle"));
    }

    [Fact]
    public void Billboards_face_each_camera_and_stretch_along_their_velocity()
    {
        var front = AddCamera(new Vector3(0f, 0f, -5f));
        // Looks along X while the first camera looks along Z. A quad with one fixed direction
        // would be seen edge-on by one of them, so both see red only if the quad is turned for
        // each camera.
        var side = AddCamera(new Vector3(5f, 0f, 0f));
        var system = AddSystem();
        system.Emit(1);
        Frame.Run();
        foreach (var target in (RenderTexture[])[front, side])
        {
            Near(Red, At(target, 0.56f, 0.56f));
            Near(Black, At(target, 0.5f, 0.7f));
        }

        // The particle emitted above is still alive and nothing new is emitted, so the new
        // settings must act on it. Moving up, it becomes a tall, narrow strip: the point above the
        // centre turns red and the one beside it is black.
        system.VelocityOverLifetime.Y = 1f;
        var renderer = system.GetComponent<ParticleSystemRenderer>()!;
        renderer.RenderMode = ParticleRenderMode.Stretch;
        renderer.VelocityScale = 2f;
        Frame.Run();
        Near(Red, At(front, 0.5f, 0.7f));
        Near(Black, At(front, 0.7f, 0.5f));
    }

    /// <summary>The upper half of the texture is red, the lower one green.</summary>
    [Theory]
    [InlineData(ParticleRenderMode.Billboard, 0f, 0f, "R G")]
    [InlineData(ParticleRenderMode.Billboard, 180f, 0f, "G R")]
    [InlineData(ParticleRenderMode.Billboard, 90f, 0f, "GR")]
    [InlineData(ParticleRenderMode.Stretch, 0f, 1f, "R G")]
    [InlineData(ParticleRenderMode.Stretch, 0f, -1f, "G R")]
    public void A_particles_image_turns_clockwise_or_flies_with_its_top_ahead(ParticleRenderMode mode, float rotation, float speed, string seen)
    {
        // Rows run from the bottom up, so the green pixel comes first. Point filtering and the
        // lack of mip maps keep the two colours from mixing.
        solid.MainTexture = new Texture2D(new ImageData(1, 2, [0, 255, 0, 255, 255, 0, 0, 255]), mipMaps: false) { FilterMode = FilterMode.Point };
        var target = AddCamera(new Vector3(0f, 0f, -5f));
        var system = AddSystem();
        (system.StartColor, system.StartRotation, system.VelocityOverLifetime.Y) = (Color.White, rotation, speed);
        system.GetComponent<ParticleSystemRenderer>()!.RenderMode = mode;
        system.Emit(1);
        Frame.Run();
        // Three characters stand for the pixels above and below the centre, two for those left and
        // right of it. At 90 degrees clockwise the red top points right, hence "GR".
        Assert.Equal(seen, seen.Length == 2 ? $"{Hue(0.45f, 0.5f)}{Hue(0.55f, 0.5f)}" : $"{Hue(0.5f, 0.55f)} {Hue(0.5f, 0.45f)}");

        // Anything but a clear red or green, such as the black background or a blend, becomes a
        // question mark and fails the comparison.
        char Hue(float x, float y) => At(target, x, y) is { R: > 200, G: 0 } ? 'R' : At(target, x, y) is { R: 0, G: > 200 } ? 'G' : '?';
    }

    /// <summary>The upper half of the texture is red, the lower one green. Quads that a mirror turned over would be culled.</summary>
    [Theory]
    [InlineData(ParticleRenderMode.Billboard)]
    [InlineData(ParticleRenderMode.Stretch)]
    public void A_level_mirror_shows_particles_upside_down(ParticleRenderMode mode)
    {
        var culled = new Material(Shader.Find("Brennik/Unlit"));
        culled.SetFloat("_CullMode", 2f);
        culled.MainTexture = new Texture2D(new ImageData(1, 2, [0, 255, 0, 255, 255, 0, 0, 255]), mipMaps: false) { FilterMode = FilterMode.Point };
        var target = AddCamera(new Vector3(0f, 0f, -5f));
        var system = AddSystem();
        (system.StartColor, system.VelocityOverLifetime.Y) = (Color.White, 1f);
        var renderer = system.GetComponent<ParticleSystemRenderer>()!;
        (renderer.RenderMode, renderer.SharedMaterial) = (mode, culled);
        system.Emit(1);
        Frame.Run();
        var (upper, lower) = (At(target, 0.5f, 0.55f), At(target, 0.5f, 0.45f));
        // Settles what the plain view shows, so that the swap at the end means something.
        Assert.Equal((255, 255), (upper.R, lower.G));

        var camera = GameObject.Find("camera")!.GetComponent<Camera>()!;
        // Flips the world's y axis before the view is applied, like a mirror lying level at height
        // 0. This also reverses the winding of what is drawn, so culling has to be inverted with
        // it. The flag is global and is put back right after the draw.
        camera.WorldToCamera *= Matrix4.Scaling(new Vector3(1f, -1f, 1f));
        Graphics.InvertCulling = true;
        // Draws again without running a frame, so the particle stays as it was and only the view
        // differs.
        camera.Render();
        Graphics.InvertCulling = false;
        Assert.Equal((lower, upper), (At(target, 0.5f, 0.55f), At(target, 0.5f, 0.45f)));
    }

    [Fact]
    public void Soft_particles_fade_in_front_of_a_surface()
    {
        var target = AddCamera(new Vector3(0f, 0f, -5f));
        // Fading needs the distance to the surface behind the particle, which the shader takes
        // from the camera's depth texture.
        GameObject.Find("camera")!.GetComponent<Camera>()!.DepthTextureMode = DepthTextureMode.Depth;
        var wall = new GameObject("wall", typeof(MeshRenderer));
        wall.GetComponent<MeshFilter>()!.SharedMesh = BuiltInMeshes.Cube;
        // Puts the wall behind only the right half of the particle. With a cube of side 1 its
        // front lies at z = 0.25, a quarter of a unit behind the particle. It is black, so the red
        // that remains at a pixel measures the particle's opacity.
        wall.Transform.Position = new Vector3(0.5f, 0f, 0.75f);
        var black = new Material(Shader.Find("Brennik/Lit"));
        black.SetColor("_MainColor", Color.Black);
        wall.GetComponent<Renderer>()!.SharedMaterial = black;
        solid.EnableKeyword("SOFT_PARTICLES");
        AddSystem().Emit(1);
        Frame.Run();
        Near(Red, At(target, 0.45f, 0.5f));
        Assert.InRange(At(target, 0.55f, 0.5f).R, 180, 200);
    }

    [Fact]
    public void A_looping_system_sleeps_while_it_is_off_screen_and_a_steady_frame_allocates_nothing()
    {
        AddCamera(new Vector3(0f, 0f, -5f));
        var system = AddSystem();
        system.Emission.Rate = 1000f;
        system.StartLifetime = 0.1f;
        // Behind the camera, which stands at z = -5 and looks towards +Z.
        system.Transform.Position = new Vector3(0f, 0f, -50f);
        for (var i = 0; i < 10; i++)
            Frame.Run();
        var sleeping = Oldest();
        Frame.Run();
        // An awake system would have changed: its particles live for 0.1 seconds, so the oldest
        // one ages and is replaced within a few frames.
        Assert.Equal(sleeping, Oldest());
        system.Transform.Position = Vector3.Zero;
        Frame.Run();
        Frame.Run();
        Assert.NotEqual(sleeping, Oldest());
        Assert.Equal(0, Allocated(Frame.Run));

        // GetParticles fills the array from the oldest particle on, so room for one is enough.
        Particle Oldest()
        {
            var particles = new Particle[1];
            Assert.Equal(1, system.GetParticles(particles));
            return particles[0];
        }
    }

    [Fact]
    public void A_trail_follows_its_object_shrinks_from_its_tail_and_can_be_cleared()
    {
        var target = AddCamera(new Vector3(0f, 0f, -5f));
        var trail = new GameObject("trail").AddComponent<TrailRenderer>();
        (trail.SharedMaterial, trail.Color, trail.Lifetime) = (solid, Red.ToColor(), 0.5f);
        // Time 0 of the curve is the head, 1.2 wide, and time 1 is the tail, 0.4 wide.
        trail.Width = new ParticleCurve(AnimationCurve.Linear(0f, 1.2f, 1f, 0.4f));
        // Steps of 0.25 are exact in binary, so the loop makes 17 stops and ends at exactly 2. At
        // about 0.02 seconds a frame that takes 0.34 seconds, less than the lifetime, so the whole
        // path is still there.
        for (var x = -2f; x <= 2f; x += 0.25f)
        {
            trail.Transform.Position = new Vector3(x, 0f, 0f);
            Frame.Run();
        }
        Near(Red, At(target, 0.25f, 0.5f));
        Near(Red, At(target, 0.75f, 0.5f));
        Near(Black, At(target, 0.5f, 0.6f));
        // It narrows towards its tail.
        Near(Red, At(target, 0.75f, 0.56f));
        Near(Black, At(target, 0.25f, 0.56f));
        // Now 34 frames have passed since the start, while a lifetime of 0.5 seconds covers about
        // 25. The older, left half of the path has expired and the right half remains.
        for (var i = 0; i < 17; i++)
            Frame.Run();
        Near(Black, At(target, 0.25f, 0.5f));
        Near(Red, At(target, 0.75f, 0.5f));

        trail.Transform.Position = new Vector3(-2f, 0f, 0f);
        // Without this the jump from 2 back to -2 would draw a band across the centre.
        trail.Clear();
        Frame.Run();
        Frame.Run();
        Near(Black, At(target, 0.5f, 0.5f));
    }

    /// <summary>
    /// A rate and speed of 0 leave emission to the test and keep the particles at the origin, where
    /// the cameras look.
    /// </summary>
    private ParticleSystem AddSystem()
    {
        var system = new GameObject("particles").AddComponent<ParticleSystem>();
        (system.Emission.Rate, system.StartSpeed, system.StartColor) = (0f, 0f, Red.ToColor());
        system.GetComponent<Renderer>()!.SharedMaterial = solid;
        return system;
    }

    /// <summary>
    /// Removes the sky, so that only the black background lies behind the effects. All cameras get
    /// the same name; tests that look one up by name add only one.
    /// </summary>
    private static RenderTexture AddCamera(Vector3 position)
    {
        SceneEnvironment.Sky = null;
        var camera = new GameObject("camera").AddComponent<Camera>();
        camera.BackgroundColor = Color.Black;
        camera.Transform.Position = position;
        camera.Transform.LookAt(Vector3.Zero);
        return camera.TargetTexture = new RenderTexture(new RenderTextureDescriptor(64, 64, DepthBits: 24));
    }
}
