using System.Numerics;
using SrpEngine.Lightmap;
using SRPWeatherSystem;

namespace Runtime.Tests.Atmosphere;

public sealed class DayNightTests : AtmosphereTest
{
    public DayNightTests() => Allow<DayNight>();

    [Theory]
    [InlineData(2, 0.8f, 0f, 0f, 0.5f, 0f, 0.8f)]
    [InlineData(4, 0.3f, 0.5f, 0f, 0f, 0.5f, 0.2f)]
    [InlineData(4, 0.8f, 0.5f, 0.5f, 0f, 0f, 0.2f)]
    [InlineData(4, 40.8f, 0.5f, 0.5f, 0f, 0f, 0.2f)]
    [InlineData(3, 0.8f, 0f, 0f, 0f, 0f, 0f)]
    public void The_time_of_day_picks_two_lightmaps_and_their_blend(int count, float days, float x, float y, float nextX, float nextY, float blend)
    {
        Add<DayNightStartup>(clock => (clock.dayNightTexCount, clock.isUpdate, clock.dayNightProg) = (count, false, days));
        Frame.Run();
        Assert.Equal(new Vector4(x, y, nextX, nextY), Shader.GetGlobalVector(WeatherShaderID.DayNightLightmapUVsID));
        Assert.Equal(blend, Shader.GetGlobalFloat(WeatherShaderID.DayNightTimeID), 0.001f);
    }

    [Fact]
    public void A_move_runs_through_midnight_parks_and_comes_back()
    {
        var clock = Add<DayNightStartup>(static clock => (clock.dayNightTime, clock.dayNightTimeSpeed) = (1500f, 0f));
        Frame.Run();
        const float step = 70f;
        clock.MoveToTime(1800f + 300f, step / Time.DeltaTime);
        clock.Steam();
        RunFrames(12);
        Assert.InRange(clock.dayNightTime, 300f, 300f + step);

        clock.Stop();
        clock.MoveBack();
        RunFrames(12);
        Assert.True(clock.isUpdate);
        Assert.InRange(clock.dayNightTime, 1499f - step, 1501f);
    }

    [Fact]
    public void A_pooled_clock_leaves_the_sun_where_it_is_and_runs_in_its_next_use()
    {
        var clock = Add<DayNightStartup>(clock => (clock.sunLight, clock.timeLength, clock.dayNightTimeSpeed) = (Sun, 10f, 1f));
        Pass(4f);
        clock.MoveToTime(5f, 1f);
        clock.GameObject.Free();
        Assert.InRange(Sun.Intensity, 0.35f, 0.45f);
        clock.dayNightTime = 0f;
        Pass(2f);
        Assert.InRange(clock.dayNightTime, 1.9f, 2.1f);
    }

    [Fact]
    public void A_day_as_long_as_a_real_one_passes_in_the_frames_of_a_fast_display()
    {
        Time.Clock = new FixedStepClock(0.003);
        var clock = Add<DayNightStartup>(clock => (clock.timeLength, clock.dayNightTime, clock.dayNightTimeSpeed) = (86_400f, 80_000f, 1f));
        RunFrames(1000);
        Assert.Equal(80_003f, clock.dayNightTime, 0.05f);
    }

    [Fact]
    public void A_clock_counts_on_through_the_days_while_it_is_not_applied()
    {
        var clock = Add<DayNightStartup>(clock => (clock.sunLight, clock.timeLength, clock.dayNightTimeSpeed) = (Sun, 10f, 1f));
        Frame.Run();
        clock.isFeatureUpdate = false;
        Pass(25f);
        Assert.InRange(clock.dayNightTime, 24.9f, 25.1f);
        clock.isFeatureUpdate = true;
        Frame.Run();
        Assert.InRange(clock.dayNightTime, 4.9f, 5.2f);
    }

    [Fact]
    public void The_first_frame_of_another_hour_is_lit_by_its_sun()
    {
        (SceneEnvironment.AmbientMode, SceneEnvironment.AmbientLight) = (AmbientMode.Flat, Color.Black);
        Box(Vector3.Zero, Vector3.One, Lit(Color.White));
        var clock = Add<DayNightStartup>(clock => (clock.sunLight, clock.isUpdate, clock.dayNightProg) = (Sun, false, 0.9f));
        RunFrames(3);
        Assert.InRange(Draw(0.5f, 0.5f).R, 50, 255);
        clock.dayNightProg = 0f;
        Assert.InRange(Draw(0.5f, 0.5f).R, 0, 10);
    }

    [Fact]
    public void A_script_that_dims_the_sun_in_each_frame_is_seen_while_the_clock_runs()
    {
        (SceneEnvironment.AmbientMode, SceneEnvironment.AmbientLight) = (AmbientMode.Flat, Color.Black);
        Box(Vector3.Zero, Vector3.One, Lit(Color.White));
        Add<DayNightStartup>(clock => (clock.sunLight, clock.dayNightTime) = (Sun, 900f));
        var script = Add<CameraEnvLighting>(static _ => { });
        RunFrames(3);
        var dimming = script.StartRoutine(Dim());
        RunFrames(2);
        Assert.InRange(Draw(0.5f, 0.5f).R, 0, 10);
        script.StopRoutine(dimming);
        RunFrames(1);
        Assert.InRange(Draw(0.5f, 0.5f).R, 50, 255);

        System.Collections.IEnumerator Dim()
        {
            while (true)
            {
                Sun.Intensity = 0f;
                yield return null;
            }
        }
    }

    [Fact]
    public void The_older_clock_turns_the_sun_and_tints_the_scene_only_while_it_is_enabled()
    {
        Allow<SrpEngine.DayNight>();
        Camera.ClearMode = CameraClear.Sky;
        Add<Sky>(static sky => (sky.SkyboxShader, sky.SkyGradient, sky.SunColor) = (Shader.Find("Brennik/LayeredSky"), Solid(Color.White), Color.Black));
        var clock = Add<SrpEngine.DayNightSettings>(clock =>
            (clock.sunLight, clock.skyColor, clock.isUpdate, clock.dayNightProg) = (Sun, Solid(new Color(1f, 0f, 0f)), false, 0.5f));
        Near(new Color32(255, 0, 0, 255), Draw(0.5f, 0.8f));
        Assert.Equal(-1f, Sun.Transform.Forward.Y, 0.001f);
        Assert.Equal(Vector4.Zero, Shader.GetGlobalVector(WeatherShaderID.SunColorID));

        clock.Enabled = false;
        Near(new Color32(255, 255, 255, 255), Draw(0.5f, 0.8f));
    }

    [Theory]
    [InlineData("disabled")]
    [InlineData("inactive")]
    [InlineData("without feature")]
    [InlineData("out of the profile")]
    [InlineData("with another sun")]
    public void Scripts_take_the_scene_over_from_a_clock_that_isnt_applied_and_give_it_back(string how)
    {
        var constant = AnimationCurve.Linear(0f, 0.5f, 1f, 0.5f);
        var clock = Add<DayNightStartup>(clock =>
            (clock.sunLight, clock.sunMove, clock.mainLightIntensity, clock.isUpdate, clock.dayNightProg) = (Sun, true, constant, false, 0.5f));
        var moon = Add<Light>(static light => light.Type = LightType.Directional);
        var features = Pipeline.srpFeaturesSetting.components.ToArray();
        RunFrames(2);
        Switch(isOn: false);
        RunFrames(2);
        Assert.Equal((0.5f, -1f), (Sun.Intensity, MathF.Round(Sun.Transform.Forward.Y, 2)));

        (Sun.Intensity, Sun.Color, Sun.Transform.LocalRotation, SceneEnvironment.FogColor) = (0f, Color.Black, Quaternion.Identity, Color.Black);
        RunFrames(2);
        var fog = how == "with another sun" ? Color.White : Color.Black;
        Assert.Equal((0f, Color.Black, Vector3.UnitZ, fog), (Sun.Intensity, Sun.Color, Sun.Transform.Forward, SceneEnvironment.FogColor));

        Switch(isOn: true);
        RunFrames(2);
        Assert.Equal((0.5f, Color.White, -1f, Color.White), (Sun.Intensity, Sun.Color, MathF.Round(Sun.Transform.Forward.Y, 2), SceneEnvironment.FogColor));

        void Switch(bool isOn)
        {
            switch (how)
            {
                case "disabled":
                    clock.Enabled = isOn;
                    break;
                case "inactive":
                    clock.GameObject.SetActive(isOn);
                    break;
                case "without feature":
                    clock.isFeatureUpdate = isOn;
                    break;
                case "out of the profile":
                    Pipeline.srpFeaturesSetting.components.Clear();
                    Pipeline.srpFeaturesSetting.components.AddRange(isOn ? features : []);
                    break;
                case "with another sun":
                    clock.sunLight = isOn ? Sun : moon;
                    break;
            }
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_script_that_writes_to_the_sun_once_is_seen_for_one_frame(bool isRunning)
    {
        Add<DayNightStartup>(clock => (clock.sunLight, clock.isUpdate, clock.dayNightTime, clock.dayNightProg) = (Sun, isRunning, 900f, 0.5f));
        RunFrames(3);
        Sun.Intensity = 9f;
        Assert.Equal(9f, Sun.Intensity);
        RunFrames(2);
        Assert.Equal(0.5f, Sun.Intensity, 0.01f);
    }

    [Fact]
    public void Two_clocks_take_turns_with_one_sun()
    {
        SceneEnvironment.FogColor = Color.White;
        DayNightStartup day = Clock(0.9f), eclipse = Clock(0.1f);
        for (var turn = 0; turn < 4; turn++)
        {
            var isDay = turn % 2 == 0;
            (day.Enabled, eclipse.Enabled) = (isDay, !isDay);
            RunFrames(2);
            var light = isDay ? 0.9f : 0.1f;
            Assert.Equal((light, new Color(light, 0f, 0f)), (Sun.Intensity, SceneEnvironment.FogColor));
        }
        day.Enabled = eclipse.Enabled = false;
        Assert.Equal((0.1f, Color.White), (Sun.Intensity, SceneEnvironment.FogColor));

        DayNightStartup Clock(float light) => Add<DayNightStartup>(clock =>
            (clock.sunLight, clock.mainLightIntensity, clock.nfFog) = (Sun, AnimationCurve.Linear(0f, light, 1f, light), Solid(new Color(light, 0f, 0f))));
    }

    [Fact]
    public void Two_clocks_leave_the_light_of_the_last_and_nothing_else_behind()
    {
        SceneEnvironment.FogColor = Color.Black;
        var first = Add<DayNightStartup>(clock => (clock.sunLight, clock.sunMove, clock.dayNightTime) = (Sun, true, 900f));
        Frame.Run();
        var second = Add<DayNightStartup>(clock => clock.sunLight = Sun);
        Assert.Equal((Color.White, 0.5f, -1f), (SceneEnvironment.FogColor, MathF.Round(Sun.Intensity, 2), MathF.Round(Sun.Transform.Forward.Y, 2)));

        EngineObject.DestroyNow(first);
        Frame.Run();
        EngineObject.DestroyNow(second);
        Assert.Equal((Color.Black, 0f, -1f), (SceneEnvironment.FogColor, MathF.Round(Sun.Intensity, 2), MathF.Round(Sun.Transform.Forward.Y, 2)));
        Assert.Equal(Vector4.Zero, Shader.GetGlobalVector(WeatherShaderID.DayNightColorID));
    }
}
