namespace Engine;

/// <summary>The main loop's frame, from window events to deferred destruction. The order of its steps is defined only here.</summary>
public static class Frame
{
    /// <summary>Caps the physics steps per frame, so that a slow frame cannot cause a spiral of death.</summary>
    private const int MaxPhysicsSteps = 5;

    private static double physicsTime;

    public static void Run()
    {
        FrameTimings.BeginFrame();
        Time.BeginFrame();
        WindowEvents.Deliver();
        Input.BeginFrame();
        MainThread.Deliver();
        AsyncReadback.Deliver();

        RunPhysics();

        GestureManager.Recognize();
        CallbackList.Frame.Raise(Behaviour.Frame);
        Routines.Resume(RoutinePhase.Frame);
        Tweens.Advance();
        AnimationPass.Run();
        EffectLoop.Advance();
        CallbackList.LateFrame.Raise(Behaviour.LateFrame);
        AnimationPass.PoseLateStarters();
        Audio.Update();

        CanvasPass.Run();

        SkinningPass.Run();
        RenderLoop.Run();
        OverlayPass.Run();
        Gui.Run();
        Routines.Resume(RoutinePhase.EndOfFrame);
        RenderLoop.EndFrame();

        Destruction.Run();
        Scenes.RunPending();
        CallbackList.DropStale();
        RecurringErrors.EndFrame();
    }

    private static void RunPhysics()
    {
        physicsTime += Time.DeltaTime;
        for (var step = 0; physicsTime >= Time.PhysicsStep; step++)
        {
            if (step >= MaxPhysicsSteps * MathF.Max(Time.Scale, 1f))
            {
                physicsTime = 0.0;
                break;
            }
            physicsTime -= Time.PhysicsStep;
            Time.BeginPhysicsStep();
            Physics.MoveBodies(1f);
            CallbackList.PhysicsStep.Raise(Behaviour.PhysicsStep);
            Routines.Resume(RoutinePhase.PhysicsStep);
            Physics.Step(Time.PhysicsStep);
            Time.EndPhysicsStep();
        }
        Physics.MoveBodies((float)(physicsTime / Time.PhysicsStep));
    }
}
