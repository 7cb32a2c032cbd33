using System.Collections;

namespace Engine;

/// <summary>All running routines, in the order in which they were started.</summary>
internal static class Routines
{
    private static readonly List<Routine> Running = [];
    private static readonly Stack<Routine> Pool = new();

    public static Routine Start(Behaviour owner, IEnumerator steps) => Start(new Routine(isPooled: false), owner, steps);

    public static void StartPooled(Behaviour owner, IEnumerator steps) => Start(Pool.TryPop(out var free) ? free : new Routine(isPooled: true), owner, steps);

    private static Routine Start(Routine routine, Behaviour owner, IEnumerator steps)
    {
        routine.Begin(owner, steps);
        if (owner == null || owner.IsTearingDown || !owner.GameObject.ActiveInHierarchy)
        {
            Log.Error("A routine can't start on an object that is inactive or destroyed.", owner);
            routine.Stop();
            routine.Clear();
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
        RemoveDone();
    }

    private static void RemoveDone()
    {
        var kept = 0;
        for (var i = 0; i < Running.Count; i++)
        {
            var routine = Running[i];
            if (!routine.IsDone)
            {
                Running[kept++] = routine;
                continue;
            }
            routine.Clear();
            if (routine.IsPooled)
                Pool.Push(routine);
        }
        Running.RemoveRange(kept, Running.Count - kept);
    }
}
