using System.Numerics;
using SrpEngine.SrpFeatures;

namespace Runtime.Tests.Atmosphere;

public sealed class AstronomyTests : AtmosphereTest
{
    [Theory]
    [InlineData(51.5, 6, 61.9, true)]
    [InlineData(51.5, 12, 15.1, true)]
    [InlineData(80, 6, 33.4, false)]
    [InlineData(80, 12, -13.4, false)]
    public void At_noon_of_a_solstice_the_sun_stands_in_the_south(double latitude, int month, double altitude, bool risesAndSets)
    {
        var info = new SunInfo { DateTime = new DateTime(2026, month, 21, 12, 0, 0), Latitude = latitude, AxisTilt = 23.439 };
        SrpCalculateSunForward.CalculateSunForward(info, 0f);
        Assert.True(Vector3.Distance(Vector3.Transform(Vector3.UnitZ, Rotations.Euler((float)-altitude, 0f, 0f)), info.UnitVectorUp) < 0.02f);
        Assert.Equal(risesAndSets ? 24 : 0, (info.SunRise + info.SunSet).TotalHours, 0.15);
    }

    // The first advance spans ten real seconds.
    [Theory]
    [InlineData(86399f, 1f, true, "2001-01-01 00:00:09")]
    [InlineData(0f, -1f, false, "2000-12-31 23:59:50")]
    [InlineData(60f, 8640f * 40, true, "2001-02-09 00:01:00")]
    public void The_clock_carries_into_the_date(float start, float speed, bool adjustsDate, string expected)
    {
        var clock = DataAsset.Create<SrpDayNightCycleProfile>();
        (clock.Month, clock.Day, clock.TimeOfDay, clock.Speed, clock.AdjustDateWhenDayEnds) = (12, 31, start, speed, adjustsDate);
        clock.UpdateTimeOfDay(true);
        Assert.Equal(expected, clock.DateTime.ToString("yyyy-MM-dd HH:mm:ss", null));
    }

    [Theory]
    [InlineData(24f, 0f)]
    [InlineData(23.9999f, 86399.64f)]
    public void A_body_with_a_fixed_hour_keeps_its_date(float hour, float timeOfDay)
    {
        var clock = DataAsset.Create<SrpDayNightCycleProfile>();
        var body = Add<SrpSunObject>(body => (body.dayNightProfile, body.hour) = (clock, hour));
        VolumLightSys.Instance.Init(body);
        RunFrames(20);
        Assert.Equal((9, 21), (clock.Month, clock.Day));
        Assert.Equal(timeOfDay, clock.TimeOfDay, 0.1f);
    }

    [Theory]
    [InlineData(-3, 8)]
    [InlineData(1, 32)]
    [InlineData(3, 512)]
    public void Spheres_face_outwards_and_no_triangle_spans_the_seam(int subdivisions, int triangleCount)
    {
        var mesh = SrpCreateMesh.Create("Sky", subdivisions, UVMode.Sphere);
        var (vertices, uv) = (mesh.Vertices, mesh.Uv);
        Assert.Equal(triangleCount * 3, mesh.Triangles.Length);
        Assert.All(mesh.Triangles.Chunk(3), corners =>
        {
            var (a, b, c) = (vertices[corners[0]], vertices[corners[1]], vertices[corners[2]]);
            Assert.True(Vector3.Dot(Vector3.Cross(b - a, c - a), a) > 0f);
            Assert.InRange(corners.Max(i => uv[i].X) - corners.Min(i => uv[i].X), 0f, 0.26f);
        });
    }

    [Theory]
    [InlineData(VLLevel.hight)]
    [InlineData(VLLevel.middle)]
    public void Fog_glows_towards_a_light_until_the_light_is_gone(VLLevel level)
    {
        var setting = DataAsset.Create<SrpEngine.SrpFeatures.VolumeLightSetting>();
        setting.typeFeatureFullName = typeof(VolumLight).FullName;
        Pipeline.srpFeaturesSetting.components.Add(setting);
        var second = Add<Light>(static light => (light.Type, light.Transform.Forward) = (LightType.Directional, -Vector3.UnitZ));
        Add<SrpVolumeLightStartup>(startup =>
        {
            startup.sunObject = Sun.GameObject.AddComponent<SrpSunObject>();
            var fog = startup.volumLightObject = startup.GameObject.AddComponent<SrpVolumLightObject>();
            (fog.materialFog, fog.materialBlur, fog.vLLevel) = (MaterialOf("Brennik/VolumeFog"), MaterialOf("Brennik/VolumeFogBlur"), level);
            (fog.FogColor, fog.fogProfile) = (new Color(0.5f, 0f, 0f), DataAsset.Create<SrpFullScreenFogProfile>());
            (fog.fogProfile.FogDensity, fog.fogProfile.MaxFogFactor) = (1f, 0.5f);
        });
        var lit = Draw(0.5f, 0.5f);
        EngineObject.DestroyNow(second);
        var unlit = Draw(0.5f, 0.5f);
        Assert.InRange(unlit.R, 85, 100);
        Assert.InRange(unlit.B, 85, 100);
        Assert.True(lit.R > unlit.R + 8);
    }

    [Theory]
    [InlineData(typeof(QZFogProfile))]
    [InlineData(typeof(QZFullScreenFogProfile))]
    public void The_games_fog_is_gated_by_its_named_setting(Type profile)
    {
        var settings = DataAsset.Create<QZFeaturesSettings>();
        Pipeline.featuresSetting = settings;
        Add<VolumeLightStartup>(startup =>
        {
            startup.sunObject = Sun.GameObject.AddComponent<QZSunObject>();
            var fog = startup.volumLightObject = startup.GameObject.AddComponent<QZVolumLightObject>();
            (fog.materialFog, fog.materialBlur) = (MaterialOf("Brennik/VolumeFog"), MaterialOf("Brennik/VolumeFogBlur"));
            (fog.FogColor, fog.fogProfile) = (new Color(0.5f, 0f, 0f), (SrpFogProfile)DataAsset.Create(profile));
            (fog.fogProfile.FogDensity, fog.fogProfile.MaxFogFactor) = (1f, 0.5f);
        });
        Assert.Equal(0, Draw(0.5f, 0.5f).R);

        settings.volumeLight!.enable = true;
        Assert.InRange(Draw(0.5f, 0.5f).R, 20, 128);
    }

    [Fact]
    public void The_games_sun_shows_beyond_the_far_plane_but_not_through_walls()
    {
        var settings = DataAsset.Create<QZFeaturesSettings>();
        settings.volumeLight!.enable = true;
        Pipeline.featuresSetting = settings;
        var body = Sun.GameObject.AddComponent<QZSunObject>();
        (body.material, body.dayNightProfile) = (MaterialOf("Brennik/SunDisc"), DataAsset.Create<QZDayNightCycleProfile>());
        body.Transform.LocalScale = new Vector3(2500f);
        Add<VolumeLightStartup>(startup => startup.sunObject = body);
        Frame.Run();
        Camera.Transform.Forward = -body.Transform.Forward;
        Assert.Equal(10_000f, body.Transform.Position.Length(), 1f);
        Assert.Equal(255, Draw(0.5f, 0.5f).R);
        Box(Camera.Transform.Position + Camera.Transform.Forward * 5f, Vector3.One, Flat(Color.Black));
        Assert.Equal(0, Draw(0.5f, 0.5f).R);
    }
}
