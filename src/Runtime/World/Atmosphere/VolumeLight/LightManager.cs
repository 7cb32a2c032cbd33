/*
 * Keeps a list of directional lights and writes their position, colour and strength into a
 * material's vector arrays whenever the fog is drawn. UpdateAllLights fills the list and has to
 * run first, as SrpVolumLightObject makes it do in OnStart; VolumLight.Execute then calls
 * UpdateShaderVariables before it blits. The five arrays are scratch space that is refilled on
 * every call, and a slot number stands for the same light in all of them.
 */
using System.Numerics;

namespace SrpEngine.SrpFeatures;

/// <summary>Packs the scene's directional lights into the fog shader's arrays.</summary>
public sealed class LightManager
{
    public const int MaximumLightCount = 16;

    private const float SlowTimeScale = 0.05f;

    private readonly List<Light> lights = [];
    private readonly Vector4[] lightViewportPositionsDir = new Vector4[MaximumLightCount];
    private readonly Vector4[] lightColorsDir = new Vector4[MaximumLightCount];
    private readonly Vector4[] lightVar1Dir = new Vector4[MaximumLightCount];
    private readonly Vector4[] lightPositionsDir = new Vector4[MaximumLightCount];
    private readonly Vector4[] lightPowerDir = new Vector4[MaximumLightCount];
    private readonly OverrideSet overrides = new();

    // The ids of the materials that have their first values.
    private readonly HashSet<int> preparedMaterials = [];

    /// <summary>Takes the directional lights that are on now; later ones aren't picked up.</summary>
    public void UpdateAllLights()
    {
        lights.Clear();
        lights.AddRange(Scenes.FindAll<Light>().Where(static light => light.Type == LightType.Directional && IsOn(light)));
    }

    public void UpdateShaderVariables(Camera camera, Material material)
    {
        SetShaderOnce(material);
        SetLightsByTypeToShader(camera, material);
        SetGlobalShaders();
    }

    private static bool IsOn(Light light) => light.Enabled && light.GameObject.ActiveInHierarchy;

    /// <summary>Takes back the shader globals that it has set.</summary>
    public void Clear() => overrides.Clear();

    private void SetGlobalShaders()
    {
        var time = Time.SinceSceneLoad;
        // At 50.5 seconds this is (2.525, 50.5, 2, 50): slow time, time, and the whole part of
        // each.
        overrides.SetGlobalVector(SrpShaderIDs.Time, new Vector4(SlowTimeScale * time, time, MathF.Truncate(SlowTimeScale * time), MathF.Truncate(time)));
    }

    private void SetShaderOnce(Material material)
    {
        // Add returns false for an id it already holds, so values set on the material later aren't
        // overwritten here.
        if (!preparedMaterials.Add(material.InstanceId))
            return;
        material.SetFloat(SrpShaderIDs.CloudGlobalShadow, 1f);
        material.SetFloat(SrpShaderIDs.CloudGlobalShadow2, 1f);
    }

    private void SetLightsByTypeToShader(Camera camera, Material material)
    {
        if (lights.Count == 0)
            Log.Info("没有灯光，请检查");
        // The list is gathered only now and then, so lights destroyed since must go before their
        // members are read.
        lights.RemoveAll(static light => light == null);
        // Unused slots have to read as zero, since no light count is sent, and a light without a
        // QZCelestialObject leaves its lightVar1Dir slot unwritten.
        foreach (var entries in (ReadOnlySpan<Vector4[]>)[lightViewportPositionsDir, lightColorsDir, lightVar1Dir, lightPositionsDir, lightPowerDir])
            Array.Clear(entries);
        var count = 0;
        foreach (var light in lights)
        {
            // The count rises only for lights that are written, so slots fill without gaps and a
            // seventeenth light is left out. A light that is off keeps its place in the list and
            // returns when switched on.
            if (count < MaximumLightCount && light.Type == LightType.Directional && IsOn(light))
                ProcessLightProperties(light, camera, count++);
        }
        material.SetVectorArray(SrpShaderIDs.DirLightColor, lightColorsDir);
        material.SetVectorArray(SrpShaderIDs.DirLightViewportPosition, lightViewportPositionsDir);
        material.SetVectorArray(SrpShaderIDs.DirLightVar1, lightVar1Dir);
        material.SetVectorArray(SrpShaderIDs.DirLightPosition, lightPositionsDir);
        material.SetVectorArray(SrpShaderIDs.DirLightPower, lightPowerDir);
    }

    private void ProcessLightProperties(Light light, Camera camera, int entry)
    {
        var towardsLight = -light.Transform.Forward;
        var viewport = camera.WorldToViewport(light.Transform.Position);
        // Half the distance from the viewport's centre, capped at 1, goes through a smoothstep. At
        // distance 1 that is 0.5, the fade is 0.25 * 2 = 0.5 and W gets half the intensity; from
        // distance 2 on it gets none.
        var offCenter = MathF.Min(0.5f * Vector2.Distance(viewport.AsVector2(), camera.Viewport.Center), 1f);
        var fade = offCenter * offCenter * (3f - 2f * offCenter);
        lightViewportPositionsDir[entry] = new Vector4(viewport, (1f - fade) * light.Intensity);
        lightColorsDir[entry] = light.Color.ToVector() with { W = light.Intensity };
        lightPositionsDir[entry] = new Vector4(towardsLight, -1f);
        lightPowerDir[entry] = new Vector4(1f, 1f, light.ShadowStrength, 1f);

        var body = light.GetComponent<QZCelestialObject>();
        if (body == null)
            return;
        if (body.Light == light)
            body.ViewportPosition = viewport;
        var horizon = body.HorizonMultiplier;
        // The boost peaks with the light at the horizon and stays between the intensity and the
        // intensity plus horizon.Y. With intensity 1 and horizon (3, 1, 2), a Y of 0 gives 3,
        // capped to 2; a Y of 0.5 gives 0.75, raised to 1.
        var boosted = horizon.X * light.Intensity * MathF.Pow(Maths.Clamp01(1f - MathF.Abs(towardsLight.Y)), horizon.Z);
        lightVar1Dir[entry] = new Vector4(0f, 0f, body.ShaftMultiplier, MathF.Max(MathF.Min(boosted, light.Intensity + horizon.Y), light.Intensity));
        lightPowerDir[entry] = new Vector4(body.LightPower, body.LightMultiplier, light.ShadowStrength, 1f);
    }
}
