/// <summary>Makes the colliders of its object, which belongs on the layer "Clickable", part of a <see cref="ClickableObject"/>.</summary>
public sealed class Clickable : Behaviour
{
    [Saved] private ClickableObject? owner;

    /// <summary>Null until the component is created.</summary>
    private Collider[]? colliders;
    private LinkedListNode<Clickable>? node;

    public ClickableObject? Owner
    {
        get => owner;
        set
        {
            Unregister();
            owner = value;
            Register();
        }
    }

    /// <summary>Enables or disables the colliders that its object had when the component was created.</summary>
    public void SetClickable(bool enabled)
    {
        foreach (var collider in colliders ?? [])
            collider.OrNull()?.Enabled = enabled;
    }

    protected override void OnCreate()
    {
        colliders = GameObject.GetComponents<Collider>();
        Register();
    }

    protected override void OnDestroy() => Unregister();

    private void Register()
    {
        if (colliders is not null && owner != null)
            node = owner.AddClickable(this);
    }

    private void Unregister()
    {
        if (node is not null && owner != null)
            owner.RemoveClickable(node);
        node = null;
    }
}
