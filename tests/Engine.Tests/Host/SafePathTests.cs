/*
 * Checks that SafePath joins a folder only with names that end up below it, however the folder is
 * spelled, and that Join throws where TryJoin returns false.
 */
namespace Engine.Tests;

public sealed class SafePathTests
{
    /// <summary>
    /// The path ../cache2/b.txt begins with the folder's own text once resolved, so comparing bare
    /// prefixes would let it pass. A name that resolves to the folder itself, like a/.., is refused
    /// too.
    /// </summary>
    [Theory]
    [InlineData("a/b.txt", "/data/cache/a/b.txt")]
    [InlineData("a/../b.txt", "/data/cache/b.txt")]
    [InlineData("..a/b", "/data/cache/..a/b")]
    [InlineData("../cache2/b.txt", null)]
    [InlineData("a/../../b.txt", null)]
    [InlineData("/etc/passwd", null)]
    [InlineData("", null)]
    [InlineData(".", null)]
    [InlineData("a/..", null)]
    [InlineData("a\0b", null)]
    public void Only_names_below_the_folder_are_joined(string name, string? expected)
    {
        foreach (var folder in new[] { "/data/cache", "/data/cache/", "/data/x/../cache" })
        {
            Assert.Equal(expected is not null, SafePath.TryJoin(folder, name, out var path));
            Assert.Equal(expected, path);
        }
        if (expected is null)
            Assert.Throws<IOException>(() => SafePath.Join("/data/cache", name));
    }
}
