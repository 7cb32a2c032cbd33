/// <summary>A preset of parameter values, with which an animator starts each time.</summary>
public sealed class AnimatorParameterGroup : Behaviour
{
    public Animator? animator;
    public bool activeOnInitialize = true;
    public Parameter[]? parameters = [];

    public Animator? GetAnimator() => animator;

    public void SetParameters()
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
                case AnimatorParameterType.Bool or AnimatorParameterType.Trigger:
                    animator.SetBool(id, parameter.BooleanValue);
                    break;
            }
        }
    }

    protected override void OnCreate()
    {
        if (!activeOnInitialize || animator == null)
            return;
        animator.Started += SetParameters;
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
