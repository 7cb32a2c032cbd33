namespace Engine;

/// <summary>
/// Calls its owner when the bounds or sub-meshes of one mesh change. It is a node of the mesh's intrusive linked list, so that
/// switching to another mesh takes constant time and allocates nothing.
/// </summary>
internal sealed class MeshSubscription(Action onChanged)
{
    private Mesh? mesh;
    private MeshSubscription? previous;
    private MeshSubscription? next;

    /// <summary>Subscribes to another mesh, or with null unsubscribes.</summary>
    public void Watch(Mesh? newMesh)
    {
        if (ReferenceEquals(newMesh, mesh))
            return;
        Unlink();
        mesh = newMesh;
        if (ReferenceEquals(mesh, null))
            return;
        next = mesh.FirstSubscription;
        next?.previous = this;
        mesh.FirstSubscription = this;
    }

    /// <summary>Notifies this subscription and all that follow it in the list.</summary>
    public void NotifyAll()
    {
        for (var node = this; node is not null; node = node.next)
            node.Notify();
    }

    private void Notify() => onChanged();

    private void Unlink()
    {
        if (previous is not null)
            previous.next = next;
        else if (!ReferenceEquals(mesh, null))
            mesh.FirstSubscription = next;
        next?.previous = previous;
        previous = next = null;
    }
}
