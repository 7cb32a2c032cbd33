using System.Text;

namespace Engine.Tests;

public sealed class VolumeTests : EngineTest
{
    private const uint AllLayers = uint.MaxValue;

    public enum GlowMode { Off, Soft, Hard }

    [Theory]
    [InlineData("nothing", 4f)]
    [InlineData("half weight", 2.5f)]
    [InlineData("not overridden", 1f)]
    [InlineData("inactive component", 1f)]
    [InlineData("disabled volume", 1f)]
    [InlineData("other layer", 1f)]
    public void The_stack_holds_the_overrides_that_apply_and_defaults_otherwise(string change, float intensity)
    {
        var volume = NewVolume();
        var glow = volume.Profile.Add<Glow>();
        glow.intensity.Override(4f);
        glow.mode.Override(GlowMode.Hard);
        glow.steps.Value = 5;
        Volumes.Update(volume.Transform, 1);
        var blended = Volumes.Stack.Get<Glow>();

        switch (change)
        {
            case "half weight": volume.Weight = 0.5f; break;
            case "not overridden": glow.intensity.IsOverridden = glow.mode.IsOverridden = false; break;
            case "inactive component": glow.Active = false; break;
            case "disabled volume": volume.Enabled = false; break;
            case "other layer": volume.GameObject.Layer = 5; break;
        }

        Assert.Equal(0, Allocated(() => Volumes.Update(volume.Transform, 1)));
        var applies = intensity > 1f;
        Assert.Equal((intensity, applies, applies ? GlowMode.Hard : GlowMode.Off, 2),
            (blended.intensity.Value, blended.intensity.IsOverridden, blended.mode.Value, blended.steps.Value));
    }

    [Fact]
    public void Cameras_that_share_a_profile_change_only_their_own_copy()
    {
        var shared = DataAsset.Create<VolumeProfile>();
        shared.Add<Glow>().intensity.Override(3f);
        var (first, second) = (NewVolume(), NewVolume());
        var version = Volumes.ProfileVersion;
        first.SharedProfile = second.SharedProfile = shared;

        first.Profile.Get<Glow>()!.intensity.Value = -7f;

        Assert.True(Volumes.ProfileVersion > version);
        Volumes.Update(first.Transform, AllLayers);
        Assert.Equal(0f, Volumes.Stack.Get<Glow>().intensity.Value);
        Volumes.Update(second.Transform, AllLayers);
        Assert.Equal(3f, Volumes.Stack.Get<Glow>().intensity.Value);

        first.SharedProfile = shared;
        Assert.Equal(3f, first.Profile.Get<Glow>()!.intensity.Value);
        first.Profile = shared;
        EngineObject.DestroyNow(first.GameObject);
        Frame.Run();
        Assert.False(shared.IsDestroyed);
    }

    [Fact]
    public void A_profile_is_read_from_data_within_its_limits_and_written_back()
    {
        var profile = Parse("""
            { "components": [{ "class": "Engine.Tests.VolumeTests+Glow", "active": false, "steps": 99, "mode": { "value": "Soft" } }] }
            """);

        foreach (var glow in new[] { profile, Parse(profile.ToText()) }.Select(static read => read.Get<Glow>()!))
        {
            Assert.False(glow.Active);
            Assert.Equal((1f, 8, GlowMode.Soft), (glow.intensity.Value, glow.steps.Value, glow.mode.Value));
            Assert.Equal([false, true, false], Enumerable.Range(0, glow.ParameterCount).Select(index => glow.GetParameter(index).IsOverridden));
        }

        Assert.Throws<InvalidDataException>(() => Parse("""{ "components": [{ "class": "Nobody" }] }"""));
    }

    private static VolumeProfile Parse(string text) => SavedData.Read<VolumeProfile>(DataText.Parse(Encoding.UTF8.GetBytes(text)).Data);

    private static Volume NewVolume() => new GameObject("camera").AddComponent<Volume>();

    public sealed class Glow : VolumeComponent
    {
        public MinFloatParameter intensity = new(1f, min: 0f);
        public ClampedIntParameter steps = new(2, min: 1, max: 8);
        public VolumeParameter<GlowMode> mode = new(GlowMode.Off);
    }
}
