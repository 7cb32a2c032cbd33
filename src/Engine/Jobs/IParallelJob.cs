namespace Engine;

/// <summary>Work on many items, one call for each, on several threads at once. Item i may only write the result i.</summary>
public interface IParallelJob
{
    void Execute(int index);
}
