namespace Engine;

/// <summary>A cross-fade to another state, taken when all of its conditions hold.</summary>
[Saved]
public sealed class AnimatorTransition
{
    /// <summary>The name of the target state.</summary>
    public string To = "";

    /// <summary>Conditions on parameters, such as "speed > 0.1", "status == 2", "attack" or "!mount".</summary>
    public string[] When = [];

    /// <summary>The normalized time that the state must reach first; 0 doesn't wait. Without conditions it defaults to 1.</summary>
    public float ExitTime;

    /// <summary>The length of the cross-fade in seconds.</summary>
    public float Duration = 0.15f;

    internal AnimatorState Target { get; private set; } = null!;

    internal TransitionCondition[] Conditions { get; private set; } = [];

    /// <summary>Whether a trigger is among the conditions, so that the transition can't repeat by itself.</summary>
    internal bool UsesTrigger { get; private set; }

    internal bool TryLink(AnimatorController controller, AnimatorLayer layer, Action<string> report)
    {
        var conditions = AnimatorController.WithoutNulls(When).Select(text => TransitionCondition.Parse(text, controller, report)).ToArray();
        if (layer.FindState(To, report) is not { } target || conditions.Contains(null))
            return false;
        Target = target;
        Conditions = [.. conditions.OfType<TransitionCondition>()];
        UsesTrigger = Array.Exists(Conditions, static condition => condition.IsTrigger);
        if (Conditions.Length == 0 && ExitTime <= 0f)
            ExitTime = 1f;
        return true;
    }

    internal bool ConditionsHold(double[] parameters)
    {
        foreach (var condition in Conditions)
        {
            if (!condition.Holds(parameters))
                return false;
        }

        return true;
    }

    /// <summary>Whether a step between two normalized times reaches the exit time. Up to 1, that recurs in every loop.</summary>
    internal bool ReachesExitTime(double from, double to, bool loops)
    {
        if (ExitTime <= 0f)
            return true;
        if (!loops)
            return to >= Math.Min(ExitTime, 1.0);
        return ExitTime > 1f ? to >= ExitTime : Math.Floor(to - ExitTime) > Math.Floor(from - ExitTime);
    }

    internal void ConsumeTriggers(double[] parameters)
    {
        foreach (var condition in Conditions)
        {
            if (condition.IsTrigger)
                parameters[condition.Parameter] = 0.0;
        }
    }
}
