using System.Collections;

namespace Engine;

/// <summary>All running routines, in the order in which they were started.</summary>
internal static class Routines
{
    private static readonly List<Routine> Running = [];

    public static Routine Start(Behaviour owner, IEnumerator steps)
    {
        var routine = new Routine(owner, steps);
        if (owner == null || owner.IsTearingDown || !owner.GameObject.ActiveInHierarchy)
        {
            Log.Error("A routine can't start on an object that is inactive or destroyed.", owner);
            routine.Stop();
            return routine;
        }
        Running.Add(routine);
        owner.HasRoutines = true;
        routine.Step();
        return routine;
    }

    public static void StopAll(Component owner)
    {
        if (owner is not Behaviour { HasRoutines: true } behaviour)
            return;
        behaviour.HasRoutines = false;
        for (var i = 0; i < Running.Count; i++)
        {
            if (ReferenceEquals(Running[i].Owner, owner))
                Running[i].Stop();
        }
    }

    public static void Resume(RoutinePhase phase)
    {
        var count = Running.Count;
        for (var i = 0; i < count; i++)
            Running[i].Resume(phase);
        Running.RemoveAll(static routine => routine.IsDone);
    }
}
