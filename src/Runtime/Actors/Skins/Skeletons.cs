namespace Brennik;

/// <summary>Searches that the components which rebind skinned meshes have in common.</summary>
internal static class Skeletons
{
    /// <summary>The first skinned mesh renderer on an active node. The root itself may be inactive, as that of a prefab is.</summary>
    public static SkinnedMeshRenderer? FindSkin(Transform root)
    {
        var skin = root.GetComponent<SkinnedMeshRenderer>();
        for (var i = 0; skin == null && i < root.ChildCount; i++)
        {
            if (root.GetChild(i).GameObject.ActiveSelf)
                skin = FindSkin(root.GetChild(i));
        }

        return skin;
    }

    /// <summary>The name of the prefab that an object is an instance of.</summary>
    public static string ModelName(Component model) => model.Name.Replace("(Clone)", "");
}
