/// <summary>A preset of parameter values, with which an animator starts each time. Triggers fire only once in each use.</summary>
public sealed class AnimatorParameterGroup : Behaviour
{
    public Animator? animator;
    public bool activeOnInitialize = true;
    public Parameter[]? parameters = [];

    public Animator? GetAnimator() => animator;

    public void SetParameters(bool withTriggers = true)
    {
        if (IsDestroyed || animator == null)
            return;
        foreach (var parameter in parameters ?? [])
        {
            var id = parameter.ID != 0 ? parameter.ID : Animator.StringToHash(parameter.Name);
            switch (parameter.ParameterType)
            {
                case AnimatorParameterType.Float:
                    animator.SetFloat(id, parameter.FloatValue);
                    break;
                case AnimatorParameterType.Int:
                    animator.SetInteger(id, parameter.IntegerValue);
                    break;
                case AnimatorParameterType.Bool:
                case AnimatorParameterType.Trigger when withTriggers:
                    animator.SetBool(id, parameter.BooleanValue);
                    break;
            }
        }
    }

    protected override void OnCreate()
    {
        if (!activeOnInitialize || animator == null)
            return;
        // What fires when an actor appears doesn't fire again whenever he was hidden.
        animator.Started += () => SetParameters(withTriggers: animator is { HasPlayed: false });
        SetParameters();
    }

    /// <summary>The value of one parameter.</summary>
    [Saved]
    public struct Parameter
    {
        public string? Name;

        /// <summary>The hash that addresses the parameter. A hand-written file may leave it out and give only the name.</summary>
        public int ID;

        public AnimatorParameterType ParameterType;
        public bool BooleanValue;
        public int IntegerValue;
        public float FloatValue;
    }
}
