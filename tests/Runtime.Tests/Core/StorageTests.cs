using SrpEngine;

namespace Runtime.Tests.Core;

public sealed class StorageTests : RuntimeTest
{
    protected override void MakePackagedFiles()
    {
        FilesUtility.WriteAllText(Output + "/packaged/AssetBundle/version.txt", "1.0ä");
        FilesUtility.WriteAllText(Output + "/packaged/empty.txt", "");
    }

    [Fact]
    public void Packaged_files_are_found_case_sensitively()
    {
        Assert.True(StreamingAssets.Existed("empty.txt"));
        Assert.True(StreamingAssets.Existed("AssetBundle/version.txt"));
        Assert.False(StreamingAssets.Existed("assetbundle/version.txt"));
        Assert.Equal("1.0??", StreamingAssets.ReadAllText("AssetBundle/version.txt"));
        Assert.ThrowsAny<IOException>(() => StreamingAssets.ReadAllText("../../user/preferences.json"));
    }

    [Fact]
    public void Copying_a_folder_over_another_replaces_files_on_all_levels()
    {
        FilesUtility.WriteAllText(User + "/a/b/c.txt", "new");
        FilesUtility.WriteAllText(User + "/d/b/c.txt", "old");
        FilesUtility.CopyDirectory(User + "/a", User + "/d", overwritten: true);
        Assert.Equal("new", File.ReadAllText(User + "/d/b/c.txt"));
        FilesUtility.CopyDirectory(User + "/a", User + "/a/copy", overwritten: false);
        Assert.Equal("new", File.ReadAllText(User + "/a/copy/b/c.txt"));
        FilesUtility.DeleteDirectory(User + "/a", includeRootDir: false);
        Assert.Empty(Directory.GetFileSystemEntries(User + "/a"));
    }

    [Fact]
    public void Paths_are_cut_from_both_ends()
    {
        const string path = "one/two/three/file.txt";
        Assert.Equal("one/two", FilesUtility.GetL2RDirPath(path, 2));
        Assert.Equal("one/two/three", FilesUtility.GetL2RDirPath(path, 9));
        Assert.Equal("one/two/three", FilesUtility.GetR2LDirPath(path, 1));
        Assert.Equal("three", FilesUtility.GetR2LDirName(path, 1));
        Assert.Equal(path, FilesUtility.GetL2RDirPath(path, 0));
    }
}
