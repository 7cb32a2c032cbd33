namespace Engine;

/// <summary>A parallel-for job: called once per index, on several threads. Each index may write only its own result.</summary>
public interface IParallelJob
{
    void Execute(int index);
}
