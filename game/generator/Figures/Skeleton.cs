namespace Generator;

/// <summary>A joint in the bind pose, in model space.</summary>
public sealed record Joint(string Name, Joint? Parent, Vector3 Position, Quaternion Rotation);

/// <summary>The joints of a figure, parents first.</summary>
public sealed class Skeleton
{
    private readonly List<Joint> joints = [];

    public IReadOnlyList<Joint> Joints => joints;

    public Joint this[string name] => joints[IndexOf(name)];

    public int IndexOf(string name) => joints.FindIndex(joint => joint.Name == name);

    public void Add(string name, string? parent, Vector3 position, Quaternion? rotation = null) =>
        joints.Add(new Joint(name, parent is null ? null : this[parent], position, rotation ?? Quaternion.Identity));

    /// <summary>Adds joints of which each is the child of the one before.</summary>
    public void AddChain(string parent, params (string Name, Vector3 Position)[] chain)
    {
        foreach (var (name, position) in chain)
        {
            Add(name, parent, position);
            parent = name;
        }
    }
}
