using Runtime.Tests.Ui;

namespace Runtime.Tests.Actors;

/// <summary>Reaches the camera, combat and cut-scene components from Lua.</summary>
public sealed class PresentationScriptTests() : UiRuntimeTest(withScripts: true)
{
    [Theory]
    [InlineData("local rig = CameraFollow.Bind(go) rig.Target, rig.MinDistance = go.Transform, 2 rig:Pinch(1000) return rig.Distance == 2")]
    [InlineData("local rig = CameraFollow2.Bind(go) rig:Swipe(1, 1) return rig:TweenFieldOfView(30, 1).IsRunning and rig.Distance == 9")]
    [InlineData("local a = add(AttachTransform) a.target = go.Transform return a.target == go.Transform")]
    [InlineData("local f = add(Flexbone) f:InitFlexbone(RoleType.Man, 60, 0.5, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0) return f.Damping == 0.5 and f.Colliders.Count == 0")]
    [InlineData("local c, sum = add(ActorController), 0 c:PlayHurt('x', function(f) sum = sum + f end) c:PlayProjectile('x', nil, nil, nil) return sum == 1")]
    [InlineData("local cg = add(CGController) cg:AddFrameOperaCallBack(print) cg:Skip() return cg.frameOperaList.Count == 0 and cg.SkinBtn == nil")]
    [InlineData("local e, n = add(EffectControl), 0 e:WaitFadout(function() n = n + 1 end) e:Play() e:Stop() return n == 1")]
    [InlineData("local a = add(Engine.Animator) a:ListenEvent('hit', print):Dispose() a:WaitEvent('hit', print) return a:GetAnimationClip('x') == nil")]
    [InlineData("return require('SrpEngine.PinchFace.PinchFace').New ~= nil and require('SrpEngine.PinchFace.BonesInfCount').Four ~= nil")]
    public void Scripts_work_the_components(string code)
    {
        _ = new GameObject("Actor");
        Assert.Equal(true, Lua("go = Engine.GameObject.Find('Actor') function add(class) return go:AddComponent(typeof(class)) end " + code));
    }
}
