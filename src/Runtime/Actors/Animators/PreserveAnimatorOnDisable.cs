/// <summary>
/// Restores an animator's parameters and states after its object was inactive. Triggers come back unset, and the states start over; with
/// <see cref="Animator.KeepStateOnDisable"/> in its place they go on.
/// </summary>
public sealed class PreserveAnimatorOnDisable : Behaviour
{
    private readonly List<AnimParam> parameters = [];
    private readonly List<int> layerState = [];
    private Animator? animator;

    protected override void OnStart() => animator = GetComponent<Animator>();

    protected override void OnEnable()
    {
        if (animator != null)
            Restore(animator);
        Forget();
    }

    protected override void OnFreed() => Forget();

    protected override void OnDisable()
    {
        if (animator == null || animator.Controller == null)
            return;
        foreach (var parameter in animator.Parameters)
        {
            var hash = parameter.NameHash;
            object? data = parameter.Type switch
            {
                AnimatorParameterType.Float => animator.GetFloat(hash),
                AnimatorParameterType.Int => animator.GetInteger(hash),
                AnimatorParameterType.Bool => animator.GetBool(hash),
                _ => null,
            };
            parameters.Add(new AnimParam(hash, data));
        }
        for (var layer = 0; layer < animator.LayerCount; layer++)
            layerState.Add(animator.GetCurrentStateInfo(layer).ShortNameHash);
    }

    private void Forget()
    {
        parameters.Clear();
        layerState.Clear();
    }

    private void Restore(Animator target)
    {
        foreach (var (hash, data) in parameters)
        {
            if (data is float number)
                target.SetFloat(hash, number);
            else if (data is int integer)
                target.SetInteger(hash, integer);
            else if (data is bool flag)
                target.SetBool(hash, flag);
        }
        for (var layer = 0; layer < layerState.Count; layer++)
            target.Play(layerState[layer], layer);
    }

    private readonly record struct AnimParam(int NameHash, object? Data);
}
