/*
 * Reads a tree in two passes over the same data. The first makes the objects and components, skips
 * their fields and notes in bodies where each set of fields starts. FillBodies then jumps back to
 * these places and reads the fields, when references to any object of the tree can be resolved.
 * Problems go to the asset source, which also finds templates and referenced assets.
 */
namespace Engine;

/// <summary>
/// Makes the objects that a scene or template describes. An object is a record: its name, tag, layer, active, template, children
/// and the fields of its transform stand under these names, everything else is a component under the name of its class.
/// </summary>
internal sealed class TreeReader : LoadContext
{
    private readonly DataReader reader;
    private readonly AssetSource source;
    private readonly List<GameObject> roots = [];

    // Fields are filled when all objects are there for them to refer to.
    private readonly List<(Component Component, SavedMember? Member, int Place)> bodies = [];

    /// <summary>
    /// The object whose fields are being filled. Relative paths start from it and reports name it,
    /// so FillBodies sets it before it reads each body.
    /// </summary>
    private GameObject? own;

    private TreeReader(byte[] data, AssetSource source)
    {
        reader = new DataReader(data);
        this.source = source;
    }

    public static GameObject ReadTemplate(byte[] data, AssetSource source)
    {
        var tree = new TreeReader(data, source);
        var root = tree.ReadObject(null);
        tree.roots.Add(root);
        // Published before the fields are filled, because filling them may ask the source for
        // further assets.
        source.Publish(root);
        tree.FillBodies();
        return root;
    }

    /// <summary>Reads the roots of a scene: the list "objects".</summary>
    public static List<GameObject> ReadScene(byte[] data, AssetSource source)
    {
        var tree = new TreeReader(data, source);
        for (var end = tree.reader.EnterRecord(); tree.reader.Position < end;)
        {
            var name = tree.reader.Name();
            if (name == "objects")
            {
                tree.ReadObjects(tree.roots.Add);
                continue;
            }
            tree.Report(tree.reader.Position, $"A scene has no '{name}'");
            tree.reader.Skip();
        }
        // Has to wait until all roots are read, since a path may lead to a later one.
        tree.FillBodies();
        return tree.roots;
    }

    /// <summary>Paths that begin with "/" or "." mean objects of this tree, everything else assets.</summary>
    public override EngineObject? Follow(string link, Type type)
    {
        if (link[0] is not ('/' or '.'))
            return source.Find(link, type);
        var (path, part) = (link, type);
        // The whole link is tried as a path first, so an object with a colon in its name can be
        // found. Otherwise "/Level/Door:Hinge" is split at the last colon into the path
        // "/Level/Door" and the component class Hinge.
        if (FindObject(path) is not { } found)
        {
            var colon = link.LastIndexOf(':');
            path = colon < 0 ? link : link[..colon];
            part = TypeNames.Find(link[(colon + 1)..], typeof(Component));
            found = colon < 0 || part is null ? null : FindObject(path);
        }
        // A reference to the object itself returns it; for a component class, the component is
        // looked up on the object.
        EngineObject? target = found is null ? null : part!.IsInstanceOfType(found) ? found : found.GetComponent(part);
        if (target == null)
            Report(reader.Position, $"'{own!.Name}' refers to '{link}', but there is no such {type.Name}");
        return target;
    }

    /// <summary>
    /// Makes the position relative to the start of the data.
    /// </summary>
    protected override void OnProblem(int place, string problem) => source.Report(place - reader.Start, problem);

    private void ReadObjects(Action<GameObject> add, GameObject? template = null)
    {
        if (reader.Tag != DataTag.List)
        {
            Report(reader.Position, "Objects have to stand in a list");
            reader.Skip();
            return;
        }
        // Each element is either read or skipped as a whole, which keeps the count in step with
        // the reader.
        for (var count = reader.EnterList(); count > 0; count--)
        {
            if (reader.Tag == DataTag.Record)
            {
                add(ReadObject(template));
                continue;
            }
            Report(reader.Position, "An object has to stand in braces");
            reader.Skip();
        }
    }

    /// <param name="template">The copied template object that has the object to read among its children, if any.</param>
    private GameObject ReadObject(GameObject? template)
    {
        // Name and template are looked up ahead of the other parts, wherever they stand in the
        // record, because they decide which object the parts go to.
        var name = reader.FindText("name");
        var templateName = reader.FindText("template");
        var known = template is null || name is null ? null : template.Transform.Find(name)?.GameObject;
        var isCopy = known is not null || templateName is not null;
        // An object that the parent's template copy already has is changed in place. Otherwise a
        // template named here is copied, and failing that, an empty object is made. With a child
        // "Lamp" in the copy, a record named "Lamp" edits that child instead of adding a second
        // one.
        var made = known ?? (templateName is null ? null : CopyTemplate(templateName)) ?? GameObject.NewInert("GameObject");
        // Shared by all parts of this record, so that no two bodies are assigned to the same
        // component.
        var claimed = new List<Component>();
        for (var end = reader.EnterRecord(); reader.Position < end;)
            ReadPart(made, reader.Name(), isCopy, claimed);
        return made;
    }

    private GameObject? CopyTemplate(string link)
    {
        if (source.Find<GameObject>(link) is not { } template || template == null)
            return null;
        using var map = CopyMap.Take();
        return template.CopyInert(map);
    }

    private void ReadPart(GameObject made, string part, bool isCopy, List<Component> claimed)
    {
        var place = reader.Position;
        switch (part)
        {
            case "name":
                made.Name = reader.Text() ?? "";
                return;
            case "template":
                reader.Skip();
                return;
            case "tag":
                made.Tag = reader.Text() ?? GameObject.Untagged;
                return;
            case "layer":
                made.Layer = (int)(reader.Integer() ?? 0);
                return;
            case "active":
                made.SetActive(reader.Bool() ?? true);
                return;
            case "children":
                ReadObjects(child =>
                {
                    // A child found in the template copy already has its parent; only a new one is
                    // attached.
                    if (child.Transform.Parent is null)
                        made.Transform.Adopt(child.Transform);
                }, isCopy ? made : null);
                return;
        }
        // Find also accepts other casing and declared names, so the comparison limits this branch
        // to the exact file name. Anything else is taken for a component class.
        if (SavedType.Of(typeof(RectTransform)).Find(part) is { } member && member.Name == part)
        {
            // A field that the present transform lacks, but RectTransform has, makes the object a
            // rectangle.
            if (SavedType.Of(made.Transform.GetType()).Find(part) is null)
                made.AddComponent<RectTransform>();
            bodies.Add((made.Transform, member, place));
            reader.Skip();
        }
        else if (TypeNames.Find(part, typeof(Component)) is { } type)
        {
            ReadComponents(made, type, claimed);
        }
        else
        {
            Report(place, $"There is no component class '{part}'");
            reader.Skip();
        }
    }

    /// <summary>Reads one component, or several of the same class in a list.</summary>
    private void ReadComponents(GameObject made, Type type, List<Component> claimed)
    {
        // A value that isn't a list counts as one component, and an empty list adds none. If a
        // copy brings two components of the class and the file lists three, the first two are
        // reused and the third is added.
        for (var count = reader.Tag == DataTag.List ? reader.EnterList() : 1; count > 0; count--)
        {
            // The template, or a component that needs this one, may have brought it along.
            var component = made.Components.FirstOrDefault(present => present.GetType() == type && !claimed.Contains(present)) ?? made.AddComponent(type);
            claimed.Add(component);
            // Only the place is noted; FillBodies checks whether a record stands there.
            bodies.Add((component, null, reader.Position));
            reader.Skip();
        }
    }

    private void FillBodies()
    {
        foreach (var (component, member, place) in bodies)
        {
            // A rectangle takes the place of a plain transform.
            var target = component is Transform ? component.GameObject.Transform : component;
            var type = SavedType.Of(target.GetType());
            own = target.GameObject;
            reader.Position = place;
            // A noted member means a single transform field at this place, without one the place
            // holds a component's whole record.
            if (member is not null)
                type.ReadMember(member, reader, target, this);
            else if (reader.Tag == DataTag.Record)
                type.Read(reader, target, this);
            else
                Report(place, $"The fields of {target.GetType().Name} have to stand in braces");
        }
    }

    private GameObject? FindObject(string path)
    {
        // A path with a leading slash starts above the roots, where null stands for that level.
        // "/Level/Door" picks the root Level and then its child Door, while "../Door" goes to the
        // parent of the current object first.
        var at = path[0] == '/' ? null : own!.Transform;
        foreach (var step in path.Split('/', StringSplitOptions.RemoveEmptyEntries))
        {
            if (step == ".")
                continue;
            // The first step that leads nowhere, such as ".." from a root, ends the search with
            // null.
            at = step == ".." ? at?.Parent : at is null ? roots.Find(root => root.Name == step)?.Transform : at.Find(step);
            if (at is null)
                return null;
        }
        return at?.GameObject;
    }
}
