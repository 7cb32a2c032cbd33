using System.Numerics;

namespace Scripting.Tests;

public sealed class EffectScriptTests : ScriptTest
{
    public EffectScriptTests()
    {
        State.Start();
        State["thing"] = new GameObject("thing");
    }

    [Theory]
    [InlineData("""
        local system = thing:AddComponent(Engine.ParticleSystem)
        system.Emission.Rate = Engine.ParticleCurve.New(0)
        system.StartColor = Engine.ParticleColor.New(Color.New(1, 0, 0))
        system:Emit(7)
        function check() return system.ParticleCount == 7 end
        """)]
    [InlineData("""
        Tween.Tweens.Run(function(value) tint = value end, Color.New(0, 0, 0), Color.New(1, 0, 0), 0.05)
        Tween.Tweens.Run(function(value) flat = value end, Vector2.New(), Vector2.New(1, 2), 0.05)
        thing.Transform:TweenHeight(3, 0.05):SetEase(Tween.Ease.Linear):OnComplete(function() done = true end)
        function check() return done and tint.r == 1 and flat == Vector2.New(1, 2) and thing.Transform.Position.y == 3 end
        """)]
    [InlineData("""
        local listener = {}
        function listener:OnTap(gesture) self.x, self.direction = gesture.Position.x, gesture.Direction end
        GestureManager.SimpleTap = GestureManager.SimpleTap + Gesture.Handler(listener.OnTap, listener)
        function check() return listener.x == 40 and listener.direction == Gesture.SwipeDirection.None end
        """)]
    public void Scripts_drive_particles_tweens_and_gestures(string script)
    {
        Run(script);
        Input.Feed(new InputEvent(InputKind.ButtonDown) { Position = new Vector2(40f, 5f) });
        Input.Feed(new InputEvent(InputKind.ButtonUp) { Position = new Vector2(40f, 5f) });
        for (var i = 0; i < 5; i++)
            Frame.Run();
        Assert.Equal(true, Run("return check()"));
    }

    [Fact]
    public void Scripts_hear_of_video_errors()
    {
        Run("""
            player = thing:AddComponent(Engine.Video.VideoPlayer)
            player.ErrorReceived = player.ErrorReceived + Engine.Video.VideoPlayer.ErrorHandler(function(_, text) message = text end)
            player:Play()
            """);
        Frame.Run();
        Assert.Equal(Assert.Single(TakeErrors()), State["message"]);
    }
}
