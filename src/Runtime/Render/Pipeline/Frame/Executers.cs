namespace SrpEngine;

/// <summary>The first step of the list: lets the render modules take part in every phase, in the order of their start.</summary>
[OutlivesRestart]
public sealed class Executers : Singleton<Executers>, IExecute, IRenderModule
{
    private readonly List<ExecuterItem> list = [];

    private readonly record struct ExecuterItem(IExecute Executer, bool IsExecuteInEditMode, string Name);

    public void Dispose() => list.Clear();

    /// <param name="executer">The module.</param>
    /// <param name="isExecuteInEditMode">Whether it also gets the begin and end phases of editor cameras.</param>
    public void AddExecuter(IExecute executer, bool isExecuteInEditMode = false)
    {
        if (list.Exists(item => ReferenceEquals(item.Executer, executer)))
        {
            Log.Error("[Executers] AddExecuter，不允许重复添加Executer");
            return;
        }
        list.Add(new ExecuterItem(executer, isExecuteInEditMode, executer.GetType().Name));
    }

    public void RemoveExectuter(IExecute executer)
    {
        var index = list.FindIndex(item => ReferenceEquals(item.Executer, executer));
        if (index >= 0)
            list.RemoveAt(index);
    }

    public void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        var isCameraBeginOrEnd = processStep is ProcessStep.CameraRenderBegin or ProcessStep.CamerRenderEnd;
        for (var i = 0; i < list.Count; i++)
        {
            var (executer, inEditMode, name) = list[i];
            if (isCameraBeginOrEnd && !inEditMode && pipelineContext.isEditModeCamera)
                continue;
            using (Profilings.Sample(name, ProfilingLevel.Level3))
                pipelineContext.TryRun((executer, processStep), static (part, context) => part.executer.Execute(part.processStep, context));
        }
    }
}
