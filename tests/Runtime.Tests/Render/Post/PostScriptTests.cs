using SrpEngine.WebGL;

namespace Runtime.Tests.Render.Post;

/// <summary>Drives authored post effects and the shader warm-up from Lua.</summary>
public sealed class PostScriptTests : HostTest
{
    [Fact]
    public void Scripts_edit_an_authored_volume_without_touching_its_shared_profile()
    {
        Write("post/bloom.asset", """{ "class": "QZPostProcessing.QZBloom", "enabled": { "value": true }, "intensity": { "value": 4, "overrideState": true } }""");
        Write("post/grading.asset", """
            { "class": "QZPostProcessing.QZColorGrading", "masterCurve": { "value": { "curve": [[0, 1], [1, 0]] }, "overrideState": true } }
            """);
        Write("post/profile.asset", """{ "class": "QZPostProcessing.QZPostProcessProfile", "settings": ["bloom.asset", "grading.asset"] }""");
        Write("post/eye.prefab", """
            {
              "Camera": {}, "QZPostProcessing.QZPostProcessLayer": {}, "GaussianBlur": {},
              "QZPostProcessing.QZPostProcessVolume": { "sharedProfile": "profile.asset", "isGlobal": true },
              "PostEffects": { "enableVignette": true, "blurSpread": 1 },
            }
            """);
        var eye = Load("post/eye.prefab");
        Lua("""
            local QZ = QZPostProcessing
            volume, effects = eye:GetComponent(typeof(QZ.QZPostProcessVolume)), eye:GetComponent(typeof(PostEffects))
            blended = eye:GetComponent(typeof(QZ.QZPostProcessLayer)):GetBundle(typeof(QZ.QZBloom)).settings
            local bloom = volume.profile:GetQZBloom()
            bloom.intensity:Override(bloom.intensity.value + 2)
            bloom.threshold = QZ.QZFloatParameter.New()
            bloom:SetAllOverridesTo(true)
            volume.profile.settings:Add(QZ.QZWave.New())
            effects:DoBlurSpread(3, 0.01)
            """);
        Frame.Run();

        Assert.Equal("6 0 4 3", Lua("""
            return table.concat({ blended.intensity.value, blended.threshold.value, volume.sharedProfile:GetQZBloom().intensity.value, effects.BlurSpread }, ' ')
            """));
        Assert.Equal(0.75f, eye.GetComponent<QZPostProcessing.QZPostProcessVolume>()!.profile.GetClorGrading()!.masterCurve.value!.Evaluate(0.25f), 1e-4f);
        Assert.Equal(true, Lua("return QZPostProcessing.QZParameterOverride_float.New(2, true).overrideState"));
        Assert.Contains(
            "invalid arguments to ctor method: QZPostProcessing.QZFloatParameter.New",
            (string)Lua("return select(2, pcall(QZPostProcessing.QZFloatParameter.New, 1))")!);
    }

    [Fact]
    public void Shaders_warm_up_group_by_group_after_the_delay_and_call_back_once()
    {
        Write("post/allvariants.shadervariants", """{ "class": "ShaderVariantCollection", "variants": [{ "shader": "one.shader" }] }""");
        Write("post/one.shader", "shader \"Test/One\"\npass\nfullscreen\nfragment\nout vec4 target;\nvoid main() { target = vec4(1.0); }\nend\n");
        Write("post/w_test_one.mat", """{ "shader": "Test/One" }""");
        Write("post/w_brennik_copy.mat", """{ "shader": "Brennik/Copy" }""");
        Write("post/shaderwarmup.asset", """
            {
              "class": "SrpEngine.WebGL.ShaderWarmupSetting",
              "materialGroups": [{ "group": "RolePhong", "name": "w_test_one" }],
              "shaderVariants": [{ "shaderName": "Test/One" }, { "shaderName": "Test/One" }, { "shaderName": "No/Material" }, { "shaderName": "Brennik/Copy" }],
            }
            """);
        ShaderWarmup.Initialize(OpenBundle("post"));
        Assert.Contains("Shader数:2，变种数:4", Assert.Single(TakeErrors()));
        Assert.Equal(["Brennik/Copy", "Test/One"], ShaderWarmup.Waiting.Select(static material => material.Shader.Name));

        Lua("warmup, calls = SrpEngine.WebGL.ShaderWarmup, 0 warmup.StartWarmup(1000, 1)");
        Frame.Run();
        Assert.Equal(false, Lua("return warmup.IsAllWamupComplete()"));

        var draws = DrawCalls.Count;
        Lua("warmup.WamrupAll(function() calls = calls + 1 end) repeat warmup.Update() until warmup.IsAllWamupComplete() warmup.Update()");
        Assert.Equal(1.0, Lua("return calls"));
        Assert.Equal(draws + 1, DrawCalls.Count);
    }
}
