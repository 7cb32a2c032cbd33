namespace SrpEngine;

/// <summary>Takes part in every phase of a frame and does its work in those that concern it.</summary>
public interface IExecute
{
    void Execute(ProcessStep processStep, PipelineContext pipelineContext);
}
