using Runtime.Tests.Render;
using SrpEngine;

namespace Runtime.Tests.Atmosphere;

/// <summary>A pipeline test with a sun, in which features can be switched on by their class.</summary>
public abstract class AtmosphereTest : PipelineTest
{
    protected AtmosphereTest() => Sun = Add<Light>(static light => light.Type = LightType.Directional);

    protected Light Sun { get; }

    /// <summary>A component on a new object, set up before it is enabled.</summary>
    protected static T Add<T>(Action<T> setUp) where T : Component, new()
    {
        var host = new GameObject(typeof(T).Name);
        host.SetActive(false);
        var component = host.AddComponent<T>();
        setUp(component);
        host.SetActive(true);
        return component;
    }

    protected static Gradient Solid(Color color) => new() { ColorKeys = [new(color, 0f)] };

    protected static Material MaterialOf(string shader) => new(Shader.Find(shader));

    /// <summary>Runs the frames of so many seconds of the fixed clock.</summary>
    protected static void Pass(float seconds) => RunFrames(Maths.RoundToInt(seconds / 0.02f));

    protected void Allow<TFeature>()
    {
        var entry = DataAsset.Create<SrpFeaturesComponent>();
        entry.typeFeatureFullName = typeof(TFeature).FullName;
        Pipeline.srpFeaturesSetting.components.Add(entry);
    }

    /// <summary>Ray-marched clouds of 64 x 64 texels, without noise textures.</summary>
    protected QZCloudObj AddMarchedClouds()
    {
        Allow<QZCloudFeature>();
        var clouds = Add<QZCloudObj>(static clouds => (clouds.mat, clouds.matRender, clouds.presetResolutions, clouds.performance) =
            (MaterialOf("Brennik/MarchedClouds"), MaterialOf("Brennik/MarchedCloudDome"), [64], CloudPerformance.Low));
        clouds.GameObject.AddComponent<QZCloudCS>();
        return clouds;
    }
}
