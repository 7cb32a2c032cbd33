/// <summary>Copies parameters from another animator to its own object's every frame.</summary>
public sealed class AnimatorSynchronizer : Behaviour
{
    public string[]? booleanParams;
    public string[]? integerParams;
    public string[]? floatParams;

    private Animator? animator;
    private int[] booleanParamKeys = [];
    private int[] integerParamKeys = [];
    private int[] floatParamKeys = [];

    [Saved("source")]
    public Animator? Source { get; set; }

    protected override void OnCreate()
    {
        animator = GetComponent<Animator>();
        booleanParamKeys = AnimatorExtensions.ToHashes(booleanParams);
        integerParamKeys = AnimatorExtensions.ToHashes(integerParams);
        floatParamKeys = AnimatorExtensions.ToHashes(floatParams);
    }

    protected override void OnFrame()
    {
        if (Source == null || animator == null)
            return;
        foreach (var key in booleanParamKeys)
            animator.SetBool(key, Source.GetBool(key));
        foreach (var key in integerParamKeys)
            animator.SetInteger(key, Source.GetInteger(key));
        foreach (var key in floatParamKeys)
            animator.SetFloat(key, Source.GetFloat(key));
    }
}
