namespace Brennik;

/// <summary>Pools scratch objects, so that steady frames allocate nothing. Main thread only.</summary>
/// <param name="onRelease">Cleans an object that comes back.</param>
public class ObjectPool<T>(Action<T>? onRelease) where T : class, new()
{
    private readonly Stack<T> idle = new();

    /// <summary>How many objects are currently rented.</summary>
    public int RentedCount { get; private set; }

    public T Get()
    {
        RentedCount++;
        return idle.TryPop(out var element) ? element : new T();
    }

    /// <summary>Returns an object to the pool. Releasing the same one twice in a row is reported and ignored.</summary>
    public void Release(T element)
    {
        if (idle.TryPeek(out var top) && ReferenceEquals(top, element))
        {
            Log.Error("Internal error. Trying to destroy object that is already released to pool.");
            return;
        }
        onRelease.Raise(element);
        idle.Push(element);
        RentedCount--;
    }
}
