namespace Engine;

/// <summary>One frame of the program, from the window's events to the end of destroyed objects. Its order is fixed here and nowhere else.</summary>
public static class Frame
{
    /// <summary>Slow drawing may not ask for so many steps that it gets slower still.</summary>
    private const int MostPhysicsSteps = 5;

    private static double physicsTime;

    public static void Run()
    {
        FrameTimings.BeginFrame();
        Time.BeginFrame();
        WindowEvents.Deliver();
        Input.BeginFrame();
        MainThread.Deliver();

        RunPhysics();

        CallbackList.Frame.Raise(Behaviour.Frame);
        Routines.Resume(RoutinePhase.Frame);
        Tweens.Advance();
        CallbackList.LateFrame.Raise(Behaviour.LateFrame);
        Audio.Update();

        CanvasPass.Run();

        RenderLoop.Run();
        OverlayPass.Run();
        Gui.Run();
        Routines.Resume(RoutinePhase.EndOfFrame);
        RenderLoop.EndFrame();

        Destruction.Run();
        Scenes.RunPending();
    }

    private static void RunPhysics()
    {
        physicsTime += Time.DeltaTime;
        for (var step = 0; physicsTime >= Time.PhysicsStep; step++)
        {
            if (step == MostPhysicsSteps)
            {
                physicsTime = 0.0;
                break;
            }
            physicsTime -= Time.PhysicsStep;
            Time.BeginPhysicsStep();
            Physics.BeginStep();
            CallbackList.PhysicsStep.Raise(Behaviour.PhysicsStep);
            Routines.Resume(RoutinePhase.PhysicsStep);
            Physics.Step(Time.PhysicsStep);
            Time.EndPhysicsStep();
        }
        Physics.EndSteps((float)(physicsTime / Time.PhysicsStep));
    }
}
