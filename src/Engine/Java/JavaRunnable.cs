namespace Engine;

/// <summary>An action that the Java side can run.</summary>
public sealed class JavaRunnable(Action action) : JavaProxy("java.lang.Runnable")
{
    public void run() => action();
}
