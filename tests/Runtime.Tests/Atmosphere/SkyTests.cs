using System.Numerics;
using SRPWeatherSystem;

namespace Runtime.Tests.Atmosphere;

public sealed class SkyTests : AtmosphereTest
{
    [Theory]
    [InlineData(2, true)]
    [InlineData(0, false)]
    public void Sun_shafts_need_a_blur_and_leave_the_skys_sun_intensity_alone(int iterations, bool hasShafts)
    {
        Allow<RadialLightSetting>();
        Sun.Transform.EulerAngles = new Vector3(0f, 180f, 0f);
        var shafts = Add<RadialLightSetting>(shafts =>
            (shafts.sun, shafts.blitMaterial, shafts.sunRadialColor, shafts.mainLightIntensity) = (Sun, MaterialOf("Brennik/SunShafts"), Color.White, 1f));
        RunFrames(2);
        shafts.radialCount = iterations;
        Assert.Equal(hasShafts, Draw(0.6f, 0.5f).R > 50);
        // A view matrix of its own shows the same, wherever the camera's object looks.
        Camera.WorldToCamera = Camera.WorldToCamera;
        Camera.Transform.EulerAngles = new Vector3(0f, 0f, 180f);
        shafts.sunRange = shafts.sunDirDistance;
        Assert.Equal(hasShafts, Draw(0.6f, 0.5f).R > 50);
        Box(Vector3.UnitZ * 100f, new Vector3(500f, 500f, 1f), Flat(Color.Black));
        Assert.InRange(Draw(0.6f, 0.5f).R, 0, 10);
        Assert.Equal(0f, Shader.GetGlobalFloat(Keys.kSunIntensity));
    }

    [Fact]
    public void A_precomputed_atmosphere_is_blue_at_noon_and_red_at_sunset()
    {
        Add<QZAtmoSphericCS>(static air => (air.lutUpdateMode, air.integrateCPDensityLUTSize, air.qZAtmoSphericProfile) =
            (LUTUpdateMode.PrecomputeOnStart, new Vector2Int(128, 16), DataAsset.Create<QZAtmoSphericProfile>()));
        Add<QZAtmoSpheric>(static sky => (sky._mesh, sky._material) = (QZProceduralMesh.hemisphere, MaterialOf("Brennik/ScatteringSky")));
        Sun.Transform.EulerAngles = new Vector3(90f, 0f, 0f);
        var noon = Draw(0.5f, 0.95f);
        Sun.Transform.EulerAngles = new Vector3(0f, 180f, 0f);
        var sunset = Draw(0.7f, 0.55f);
        Assert.True(noon.B > noon.R + 30 && sunset.R > sunset.B + 30, $"{noon}, {sunset}");

        // The moon takes the sun's place as the main light, on the other side.
        Sun.Transform.EulerAngles = Vector3.Zero;
        var moon = new OverrideSet();
        moon.SetGlobalVector(Shader.Id("_uMoonDir"), -Vector4.UnitZ);
        Near(sunset, Draw(0.7f, 0.55f));
        moon.Clear();
    }

    [Fact]
    public void A_gradient_sky_cross_fades_and_keeps_the_target()
    {
        Camera.ClearMode = CameraClear.Sky;
        var sky = Add<Sky>(static sky => (sky.SkyboxShader, sky.SkyGradient, sky.SunColor) = (Shader.Find("Brennik/LayeredSky"), Solid(Color.Black), Color.Black));
        sky.StartBlending(Solid(Color.White));
        sky.UpdateBlending(0.25f);
        Near(new Color32(137, 137, 137, 255), Draw(0.5f, 0.8f));
        sky.StopBlending();
        Near(new Color32(255, 255, 255, 255), Draw(0.5f, 0.8f));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_orthographic_camera_sees_the_sky_from_edge_to_edge(bool isDome)
    {
        Camera.ClearMode = CameraClear.Sky;
        if (isDome)
            Add<Sky>(static sky => (sky.SkyboxShader, sky.SkyGradient, sky.SunColor) = (Shader.Find("Brennik/LayeredSky"), Solid(Color.White), Color.Black));
        else
            SceneEnvironment.Sky = MaterialOf("Brennik/GradientSky");
        var seen = new[] { Draw(0.02f, 0.98f), Draw(0.5f, 0.7f), Draw(0.98f, 0.98f) };
        Camera.Orthographic = true;
        Assert.All(seen.Zip([Draw(0.02f, 0.98f), Draw(0.5f, 0.7f), Draw(0.98f, 0.98f)]), static pair => Near(pair.First, pair.Second));
    }

    [Fact]
    public void A_gradient_skys_sun_goes_with_its_light()
    {
        Camera.ClearMode = CameraClear.Sky;
        Add<Sky>(static sky => (sky.SkyboxShader, sky.SkyGradient, sky.SunColor) = (Shader.Find("Brennik/LayeredSky"), Solid(Color.Black), Color.White));
        Sun.Transform.EulerAngles = new Vector3(0f, 180f, 0f);
        Assert.True(Draw(0.5f, 0.5f).R > 200);
        Sun.Intensity = 0f;
        Near(new Color32(0, 0, 0, 255), Draw(0.5f, 0.5f), 5);
    }

    [Fact]
    public void Skies_that_a_script_shows_are_complete_in_their_first_frame()
    {
        Camera.ClearMode = CameraClear.Sky;
        var moon = new GameObject("moon");
        var hours = DataAsset.Create<QZDayNightTimeExProfile>();
        hours.hours = 3f;
        var script = Add<CameraEnvLighting>(static _ => { });
        script.StartRoutine(Show());
        Near(new Color32(255, 255, 255, 255), Draw(0.5f, 0.8f));
        Assert.NotEqual(Vector3.UnitZ, moon.Transform.Forward);
        Assert.Equal(moon.Transform.Forward, Shader.GetGlobalVector(Shader.Id("_uMoonDir")).Xyz());

        System.Collections.IEnumerator Show()
        {
            yield return null;
            Add<Sky>(static sky => (sky.SkyboxShader, sky.SkyGradient, sky.SunColor) = (Shader.Find("Brennik/LayeredSky"), Solid(Color.White), Color.Black));
            Add<QZDayAndNightTimeEx>(sky => (sky.qZDayNightTimeExProfile, sky.moonObj) = (hours, moon));
        }
    }

    [Fact]
    public void A_gradient_sky_shows_its_moon_before_a_turned_star_cube()
    {
        // Green in the half of the sky that lies to the right of the z axis.
        byte[] black = [0, 0, 0, 255], green = [0, 255, 0, 255];
        var panorama = new ImageData(32, 16, [.. Enumerable.Range(0, 32 * 16).SelectMany(i => i % 32 < 16 ? black : green)]);
        Camera.ClearMode = CameraClear.Sky;
        var sky = Add<Sky>(static sky => (sky.SkyboxShader, sky.SkyGradient, sky.SunColor) = (Shader.Find("Brennik/LayeredSky"), Solid(Color.Black), Color.Black));
        (sky.MoonTex, sky.MoonAlpha, sky.MoonRotX, sky.MoonRotY) = (Texture2D.Red, 1f, 0f, 180f);
        (sky.SpaceTex, sky.SpaceAlpha) = (new Cubemap(panorama), 1f);
        Assert.Equal((255, 0, 255), (Draw(0.5f, 0.5f).R, Draw(0.1f, 0.5f).G, Draw(0.9f, 0.5f).G));

        // The moon is now behind the camera.
        (sky.MoonRotY, sky.SpaceRotY) = (0f, 180f);
        Assert.Equal((0, 255, 0), (Draw(0.5f, 0.5f).R, Draw(0.1f, 0.5f).G, Draw(0.9f, 0.5f).G));
    }

    [Theory]
    [InlineData(12f, 90f, 1f)]
    [InlineData(3f, -45f, 0f)]
    public void The_hour_turns_a_sky_and_fades_its_dome_into_the_background(float hour, float degrees, float strength)
    {
        var dome = new GameObject("dome", typeof(MeshFilter));
        dome.GetComponent<MeshFilter>()!.SharedMesh = new Mesh { Vertices = BuiltInMeshes.Cube.Vertices, Triangles = BuiltInMeshes.Cube.Triangles };
        var background = Draw(0.5f, 0.8f);
        var box = Add<QZPruSkyBox>(box => (box.SkyDome, box._newMaterial) = (dome, MaterialOf("Brennik/FadingSky")));
        var curve = AnimationCurve.Linear(0f, -1f, 12f, 1f);
        var day = Add<QZDayAndNight>(day =>
            (day.sky, day.skyBox, day.initialHour, day.skyAniCurve, day.lightMapAniCurve, day.gradient) = (dome, box, 6f, curve, curve, Solid(new Color(1f, 0f, 0f))));
        Frame.Run();
        day.hours = hour;
        Near(strength > 0f ? new Color32(255, 0, 0, 255) : background, Draw(0.5f, 0.8f));
        Assert.Equal(strength, Shader.GetGlobalFloat(Shader.Id("_LightMapIntensity")), 0.001f);
        Assert.Equal(-MathF.Sin(float.DegreesToRadians(degrees)), dome.Transform.Forward.Y, 0.001f);
    }

    [Fact]
    public void A_dome_changes_and_recovers_its_texture_and_the_fog()
    {
        var cube = Box(Vector3.Zero, Vector3.One, Flat(Color.White));
        cube.SetActive(false);
        SceneEnvironment.FogEnd = 300f;
        var dome = Add<BackgroundDome>(dome =>
            (dome.SkyDome, dome.Shader, dome.texture, dome.preTexture) = (cube, Shader.Find("Brennik/BackgroundDome"), Texture2D.Red, Texture2D.Black));
        dome.ChangeSceneAtmosphere(Color.White, 1f, 20f, isChangeSky: true);
        dome.ChangeSceneAtmosphere(Color.White, 1f, 10f, isChangeSky: false);
        Assert.Equal((0, 10f), (Draw(0.5f, 0.8f).R, SceneEnvironment.FogEnd));
        Assert.Equal(new Vector3(0.5f), BuiltInMeshes.Cube.Bounds.Extents);
        SceneEnvironment.FogEnd = 50f;
        Assert.Equal(50f, SceneEnvironment.FogEnd);
        dome.ChangeSceneAtmosphere(Color.White, 1f, 10f, isChangeSky: false);
        Assert.Equal(10f, SceneEnvironment.FogEnd);
        dome.RecoverSceneAtmosphere();
        Assert.Equal((255, 300f), (Draw(0.5f, 0.8f).R, SceneEnvironment.FogEnd));

        var late = new GameObject("late").AddComponent<BackgroundDome>();
        (late.SkyDome, late.Shader, late.texture) = (cube, dome.Shader, Texture2D.Black);
        late.FlushSkyboxOver();
        Assert.Equal(0, Draw(0.5f, 0.8f).R);
        EngineObject.DestroyNow(dome.GameObject);
        Assert.Equal(0, Draw(0.5f, 0.8f).R);
    }

    [Fact]
    public void Clouds_surround_the_camera_and_leave_the_bounds_of_their_mesh_alone()
    {
        var cube = Box(Vector3.Zero, Vector3.One, Flat(Color.White));
        cube.SetActive(false);
        Add<Cloud>(clouds => (clouds.SkyDome, clouds.CloudShader, clouds.CloudTexture) = (cube, Shader.Find("Brennik/CloudDome"), Texture2D.Red));
        Camera.Transform.EulerAngles = new Vector3(-40f, 180f, 0f);
        Assert.InRange(Draw(0.5f, 0.5f).R, 50, 255);
        Assert.Equal(new Vector3(0.5f), BuiltInMeshes.Cube.Bounds.Extents);
    }

    [Theory]
    [InlineData(19f, 0f, 0.5f)]
    [InlineData(2f, 0f, 1f)]
    [InlineData(5f, 1f, 0.5f)]
    [InlineData(12f, 1f, 0f)]
    public void Lightmaps_fade_around_their_window(float hour, float before, float after)
    {
        var item = new QZDayAndNightItem { lightMapIntensity = before };
        item.UpdateLightMapIntensity1(hour);
        Assert.Equal(after, item.lightMapIntensity);
    }

    [Fact]
    public void Cartoon_clouds_start_staggered_and_are_replaced()
    {
        var clouds = Enumerable.Range(0, 5).Select(static _ => Box(Vector3.Zero, Vector3.One, MaterialOf("Brennik/ToonCloud"))).ToArray();
        Add<ToonCloudSetting>(setting => setting.toonCloudConfigs = [new() { animTime = 0.3f, maxCount = 3, gos = [null, .. clouds] }]);
        Assert.Equal([0f, 0.1f, 0.2f], Ages());
        RunFrames(30);
        Assert.Equal(3, Ages().Count(static age => age <= 0.3f));

        EngineObject.DestroyNow(clouds[0]);
        EngineObject.DestroyNow(clouds[1]);
        RunFrames(2);
        Assert.Equal(3, Ages().Count());

        IEnumerable<float> Ages() => clouds
            .Where(static cloud => cloud != null)
            .Select(static cloud => cloud.GetComponent<MeshRenderer>()!)
            .Where(static renderer => !renderer.ForceRenderingOff)
            .Select(static renderer => MathF.Round(Time.SinceSceneLoad - renderer.Material!.GetFloat("_PlayOffset"), 2))
            .Order();
    }
}
