/*
 * Checks which file a bare asset name stands for when several bundles have one of that name, and
 * which bundles then count as used. The constructor writes the shared tree anew for each test
 * case, since xUnit makes a new instance per case; a test adds or replaces files before it calls
 * Pack. Trees reads the names of loaded children, where Oak or Pine tells which tree.prefab was
 * taken.
 */
namespace Packer.Tests;

public sealed class NameTests : PackerTest
{
    /// <summary>A tree in each of two bundles, and prefabs that name one of them.</summary>
    public NameTests()
    {
        Write("pack.json", """{ "bundles": { "one": "one", "two": "two", "three": "three" } }""");
        Write("one/tree.prefab", """{ "name": "Oak" }""");
        Write("two/trees/tree.prefab", """{ "name": "Pine" }""");
        Write("two/forest.prefab", """{ "children": [{ "template": "tree.prefab" }] }""");
        Write("two/trees/grove.prefab", """{ "children": [{ "template": "tree.prefab" }, { "template": "one/tree.prefab" }] }""");
    }

    /// <summary>
    /// Bundle three has no tree of its own, so the name fits two files and goes to the first, in
    /// one. The choice is already in the result of packing, so either order of opening must give
    /// the same trees.
    /// </summary>
    [Theory]
    [InlineData("one", "two", "three")]
    [InlineData("three", "two", "one")]
    public void A_name_means_the_same_asset_whatever_was_opened_before(params string[] order)
    {
        Write("three/wood.prefab", """{ "children": [{ "template": "tree.prefab" }] }""");
        var result = Pack();
        Assert.EndsWith("three/wood.prefab:1: 'tree.prefab' can be one/tree.prefab or two/trees/tree.prefab, and is taken for the first", Assert.Single(result.Warnings));
        Assert.Equal(["one"], result.Bundles.Single(bundle => bundle.Name == "three").Uses);
        var bundles = order.ToDictionary(name => name, name => OpenPackaged(result, name));
        Assert.Equal(["Pine"], Trees(bundles["two"], "forest"));
        Assert.Equal(["Pine", "Oak"], Trees(bundles["two"], "grove"));
        Assert.Equal(["Oak"], Trees(bundles["three"], "wood"));
    }

    [Fact]
    public void A_bundle_needs_no_other_one_for_a_name_that_it_has_itself()
    {
        // Grove held the only reference from two into one. Forest still names tree.prefab, but two
        // has that itself, so the file in one causes neither a warning nor a use.
        Write("two/trees/grove.prefab", "{}");
        var result = Pack();
        Assert.Empty(result.Warnings);
        Assert.All(result.Bundles, static bundle => Assert.Empty(bundle.Uses));
    }

    [Theory]
    [InlineData("", false)]
    [InlineData(""", "children": [{ "template": "tree.prefab" }]""", true)]
    public void What_is_only_named_for_later_is_no_dependency(string reference, bool isDependency)
    {
        // The inserted text brings its own comma, so the JSON stays valid when it is empty. Pairs
        // of bundle and asset name alone leave Uses empty; the child template adds one.
        Write("three/bell.prefab", $$"""
            {
              "Brennik.ClickSound": { "audioAsset": { "bundleName": "one", "assetName": "tree.prefab" } },
              "SrpEngine.Modules.SRPActor": { "lodItems": [{ "lodBundleName": "one", "lodAssetName": "tree.prefab" }] }{{reference}}
            }
            """);
        Assert.Equal(isDependency ? ["one"] : [], Pack().Bundles.Single(static bundle => bundle.Name == "three").Uses);
    }

    [Fact]
    public void A_name_without_extension_finds_the_asset_of_the_wanted_type()
    {
        // The name tree now fits an atlas and a prefab in the same bundle, so only the requested
        // type can decide.
        Write("one/tree.atlas", """{ "sprites": ["leaf.png"] }""");
        Write("one/leaf.png", ImageFile.EncodePng(new ImageData(1, 1, [9, 9, 9, 255])));
        Assert.Equal("Oak", OpenPackaged(Pack(), "one").Load<GameObject>("tree")!.Name);
    }

    [Fact]
    public void A_name_without_extension_means_no_file_of_another_bundle()
    {
        Write("three/forest.png", ImageFile.EncodePng(new ImageData(1, 1, [9, 9, 9, 255])));
        Write("two/park.prefab", """{ "children": [{ "template": "forest" }, { "template": "oak" }, { "RawImage": { "texture": "forest.png" } }] }""");
        Write("two/forest.prefab", """{ "name": "Forest" }""");
        Write("one/oak.txt", "");
        var result = Pack();
        Assert.EndsWith("'oak' needs its extension, or the bundle 'one' won't be opened for it", Assert.Single(result.Warnings));
        // Opened first, so that forest.png is already available when park loads its child forest,
        // which must still be the prefab in two.
        OpenPackaged(result, "three");
        Assert.Equal("Forest", Trees(OpenPackaged(result, "two"), "park")[0]);
    }

    private static string[] Trees(Bundle bundle, string prefab)
    {
        var root = bundle.Load<GameObject>(prefab)!.Transform;
        return [.. Enumerable.Range(0, root.ChildCount).Select(child => root.GetChild(child).GameObject.Name)];
    }
}
