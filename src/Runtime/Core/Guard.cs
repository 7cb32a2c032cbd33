namespace Brennik;

/// <summary>Runs clean-up steps so that one that throws is logged and doesn't stop those after it.</summary>
public static class Guard
{
    public static void Run(Action step)
    {
        try
        {
            step();
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
    }
}
