namespace SrpEngine;

/// <summary>
/// The shared rendering state that one component overwrites. The first claim on a piece of state saves it and the last release
/// restores it, so that components which drive the same state can end in any order.
/// </summary>
internal sealed class EnvironmentClaims
{
    private static readonly Dictionary<object, Baseline> Baselines = [];

    private readonly List<object> keys = [];

    public void ClaimGlobals(params ReadOnlySpan<int> ids)
    {
        foreach (var id in ids)
            Claim(id, static id => Shader.SaveGlobal(id).Restore);
    }

    public void ClaimFogColor() => Claim(nameof(SceneEnvironment.FogColor), static _ =>
    {
        var color = SceneEnvironment.FogColor;
        return () => SceneEnvironment.FogColor = color;
    });

    public void ClaimFogRange() => Claim(nameof(SceneEnvironment.FogStart), static _ =>
    {
        var range = (SceneEnvironment.FogStart, SceneEnvironment.FogEnd);
        return () => (SceneEnvironment.FogStart, SceneEnvironment.FogEnd) = range;
    });

    public void ClaimAmbientColors() => Claim(nameof(SceneEnvironment.AmbientSky), static _ =>
    {
        var colors = (SceneEnvironment.AmbientSky, SceneEnvironment.AmbientEquator, SceneEnvironment.AmbientGround);
        return () => (SceneEnvironment.AmbientSky, SceneEnvironment.AmbientEquator, SceneEnvironment.AmbientGround) = colors;
    });

    public void ClaimSky() => Claim(nameof(SceneEnvironment.Sky), static _ =>
    {
        var sky = SceneEnvironment.Sky;
        return () => SceneEnvironment.Sky = sky;
    });

    /// <summary>Claims a light's rotation, colour, intensity and shadow strength. Claiming it again allocates nothing.</summary>
    public void ClaimLight(Light light) => Claim(light, static light =>
    {
        var (rotation, color, intensity, shadowStrength) = (light.Transform.LocalRotation, light.Color, light.Intensity, light.ShadowStrength);
        return () =>
        {
            if (light != null)
                (light.Transform.LocalRotation, light.Color, light.Intensity, light.ShadowStrength) = (rotation, color, intensity, shadowStrength);
        };
    });

    /// <summary>
    /// Resets the scene environment underneath the claims. The old scene outlives a restart by a frame, and would otherwise
    /// restore its own fog, ambient light and sky when it ends.
    /// </summary>
    public static void ResetEnvironment()
    {
        foreach (var baseline in Baselines.Values)
            baseline.Restore();
        SceneEnvironment.Reset();
        foreach (var baseline in Baselines.Values)
            baseline.Save();
    }

    /// <summary>Gives up all claims, and restores whatever nobody else claims.</summary>
    public void Release()
    {
        foreach (var key in keys)
        {
            var baseline = Baselines[key];
            if (--baseline.Claims > 0)
                continue;
            Baselines.Remove(key);
            baseline.Restore();
        }
        keys.Clear();
    }

    private void Claim<TKey>(TKey key, Func<TKey, Action> save) where TKey : notnull
    {
        if (keys.Contains(key))
            return;
        keys.Add(key);
        if (!Baselines.TryGetValue(key, out var baseline))
            Baselines[key] = baseline = CreateBaseline(key, save);
        baseline.Claims++;
    }

    // Apart from Claim, which would otherwise allocate the closure in every call.
    private static Baseline CreateBaseline<TKey>(TKey key, Func<TKey, Action> save) => new(() => save(key));

    private sealed class Baseline(Func<Action> save)
    {
        public int Claims { get; set; }

        public Action Restore { get; private set; } = save();

        public void Save() => Restore = save();
    }
}
