namespace SrpEngine;

// Running what is registered.
public sealed partial class Features : IExecute
{
    private readonly List<Type> tempFeatureItems = [];

    /// <summary>Runs the features of a pass event for the camera that is drawn.</summary>
    public void Execute(PassEvent passEvent, PipelineContext pipelineContext)
    {
        runs++;
        var firstType = tempFeatureItems.Count;
        try
        {
            for (var i = 0; i < linkList.Count; i++)
            {
                var item = linkList[i];
                if (item.PassEvent != passEvent || !item.IsExecuteInPass(pipelineContext) || !IsFirstOfType(item, pipelineContext, firstType))
                    continue;
                using (Profilings.Sample(item.ProfilingName, ProfilingLevel.Level3))
                    pipelineContext.TryRun(item, static (item, context) => item.Feature.Execute(item.PassEvent, context));
            }
        }
        finally
        {
            tempFeatureItems.RemoveRange(firstType, tempFeatureItems.Count - firstType);
            runs--;
        }
    }

    public void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        runs++;
        try
        {
            var isCameraStep = processStep is ProcessStep.CameraRenderBegin or ProcessStep.CamerRender or ProcessStep.CamerRenderEnd;
            for (var i = 0; i < linkList.Count; i++)
            {
                var item = linkList[i];
                var wasOpen = item.WasOpen;
                item.WasOpen = item.IsQualityOpen(pipelineContext);
                // What a feature has made ends when the settings leave it out, as it does with the pipeline.
                if (wasOpen && !item.WasOpen)
                    Run(item, ProcessStep.PipelineDispose, pipelineContext);
                else if (item.WasOpen && (!isCameraStep || (item.IsVisitCamera(pipelineContext) && item.IsTrigger(pipelineContext))))
                    Run(item, processStep, pipelineContext);
            }
        }
        finally
        {
            runs--;
        }
        if (processStep == ProcessStep.MonitorRenderEnd && !isFeaturesExecuing)
            ApplyChanges();
    }

    private static void Run(FeatureItem item, ProcessStep processStep, PipelineContext pipelineContext)
    {
        using (Profilings.Sample(item.ProfilingName, ProfilingLevel.Level3))
            pipelineContext.TryRun((item.Feature, processStep), static (part, context) => part.Feature.Execute(part.processStep, context));
    }

    /// <summary>True if any feature runs at a pass event for the camera that is drawn.</summary>
    public bool HasFeatures(PassEvent passEvent, PipelineContext pipelineContext)
    {
        for (var i = 0; i < linkList.Count; i++)
        {
            if (linkList[i].PassEvent == passEvent && linkList[i].IsExecuteInPass(pipelineContext))
                return true;
        }
        return false;
    }

    /// <summary>What all features that run for the camera need of it.</summary>
    public AttributeFlag GetAttributeFlag(PipelineContext pipelineContext)
    {
        var flags = AttributeFlag.None;
        runs++;
        try
        {
            for (var i = 0; i < linkList.Count; i++)
            {
                if (linkList[i].IsExecuteInPass(pipelineContext))
                    flags |= linkList[i].GetAttributeFlag(pipelineContext);
            }
        }
        finally
        {
            runs--;
        }
        return flags;
    }

    /// <summary>Of the features that ask for it, only the first of each type runs at a pass event.</summary>
    private bool IsFirstOfType(FeatureItem item, PipelineContext context, int firstType)
    {
        if ((item.GetAttributeFlag(context) & AttributeFlag.SingleInPassEvent) == 0)
            return true;
        if (tempFeatureItems.IndexOf(item.FeatureType, firstType) >= 0)
            return false;
        tempFeatureItems.Add(item.FeatureType);
        return true;
    }

    private void ApplyChanges()
    {
        linkList.RemoveAll(static item => item.IsPendingRemoval);
        linkList.AddRange(waitAddLinkList);
        waitAddLinkList.Clear();
    }
}
