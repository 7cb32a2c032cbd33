namespace SrpEngine.Modules;

/// <summary>A render module that takes part in the pipeline's steps from its start to its disposal.</summary>
[OutlivesRestart]
public abstract class SteppedModule<T> : Singleton<T>, IRenderModule, IExecute where T : class, new()
{
    private bool isInitialized;

    public void Initialize()
    {
        if (isInitialized)
            return;
        isInitialized = true;
        Executers.Instance.AddExecuter(this, isExecuteInEditMode: true);
        OnInitialize();
    }

    public void Dispose()
    {
        if (!isInitialized)
            return;
        isInitialized = false;
        Executers.Instance.RemoveExectuter(this);
        OnDispose();
    }

    public abstract void Execute(ProcessStep processStep, PipelineContext pipelineContext);

    /// <summary>Registers the module with whatever else it serves.</summary>
    protected virtual void OnInitialize()
    {
    }

    /// <summary>Drops the module's state; it can be initialised again afterwards.</summary>
    protected abstract void OnDispose();
}
