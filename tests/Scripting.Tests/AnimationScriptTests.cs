namespace Scripting.Tests;

public sealed class AnimationScriptTests : ScriptTest
{
    [Fact]
    public void Scripts_drive_animators_by_name_and_hash_and_hear_clip_events()
    {
        var clip = DataAsset.Create<AnimationClip>();
        clip.Tracks = [new ClipTrack { Times = [0f, 2f], Values = [0, 0, 0, 8, 0, 0] }];
        clip.Events = [new AnimationEvent { Time = 1f, Name = "step" }];
        var controller = DataAsset.Create<AnimatorController>();
        controller.Parameters = [new AnimatorParameter { Name = "status", Type = AnimatorParameterType.Int }];
        controller.Layers = [new AnimatorLayer { States = [new AnimatorState { Name = "idle" }, new AnimatorState { Name = "walk", Clip = clip }] }];
        new GameObject("hero").AddComponent<Animator>().Controller = controller;

        Assert.Equal("4 step 0.75 6 2", Run("""
            require("Engine.AnimationClip")
            local animator = Engine.GameObject.Find("hero"):GetComponent(Engine.Animator)
            local heard
            animator.EventRaised = animator.EventRaised + function(passed) heard = passed.Name end
            animator.CullingMode = AnimatorCullingMode.CullCompletely
            animator:SetInteger("status", 4)
            animator:Play("walk")
            animator:Play(Engine.Animator.StringToHash("walk"), 0, 0.25)
            animator:Update(1)
            return table.concat({
                animator:GetInteger(Engine.Animator.StringToHash("status")), heard, animator:GetCurrentStateInfo(0).NormalizedTime,
                animator.Transform.LocalPosition.x, animator.Controller.Clips[0].Length }, " ")
            """));
    }
}
