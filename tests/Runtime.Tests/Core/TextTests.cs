using System.Numerics;
using System.Text;

namespace Runtime.Tests.Core;

public sealed class TextTests
{
    public static TheoryData<string, Func<StringBuilder, StringBuilder>> Numbers => new()
    {
        { "00FF", text => text.Concat(255u, 4, '0', 16) },
        { "-007", text => text.Concat(-7, 3) },
        { "-2147483648", text => text.Concat(int.MinValue) },
        { "1.05", text => text.Concat(1.05f, 2) },
        { "-0.5", text => text.Concat(-0.5f, 1) },
        { "2.00", text => text.Concat(1.999f, 2) },
        { "3", text => text.Concat(2.5f, 0) },
        { "  7.00100", text => text.Concat(7.001f, 5, 3, ' ') },
        { "NaN", text => text.Concat(float.NaN) },
    };

    [Theory]
    [MemberData(nameof(Numbers))]
    public void Numbers_are_appended(string expected, Func<StringBuilder, StringBuilder> append) =>
        Assert.Equal(expected, append(new StringBuilder()).ToString());

    [Fact]
    public void Values_can_be_read_from_their_text_forms()
    {
        var bounds = new Bounds(new Vector3(1, -2.5f, 3), new Vector3(0.5f));
        Assert.Equal(bounds, BoundsExtensions.Parse(bounds.ToString()));
        var rect = new Rect(1, 2, 3.25f, 4);
        Assert.Equal(rect, RectExtensions.Parse(rect.ToString()));
        Assert.Equal("The string (1) can not convert to Rect.", Assert.Throws<FormatException>(() => RectExtensions.Parse("(1)")).Message);
        Assert.Equal(new Vector3(1, 2, 3), Vector3Extensions.Parse("(1.0, 2, 3)"));
        Assert.False(Vector3Extensions.TryParse("(1, 2)", out _));
        Assert.Throws<FormatException>(() => Vector3Extensions.TryParse("(1, b, 3)", out _));
        Assert.Equal(new Quaternion(0, 0, 0, 1), QuaternionExtensions.Parse("(0, 0, 0, 1)"));
        var curve = new AnimationCurve(new Keyframe(0, 1.5f, 0, 1), new Keyframe(2, 0.1f)) { PostWrapMode = WrapMode.Loop };
        var data = curve.ToData();
        Assert.Equal(13, data.Split(',').Length);
        Assert.Equal(data, AnimationCurveExtensions.TryParseFromData(data)!.ToData());
        Assert.Null(AnimationCurveExtensions.TryParseFromData(data + ",1"));
        Assert.Equal("""a\t\"\\""", "a\t\"\\".ToLiteral());
    }

    [Fact]
    public void The_version_of_a_manifest_depends_on_the_hashes_of_its_bundles()
    {
        Assert.Equal("018D", new BundleManifest([]).CalculateVersion());
        // 397 × 397 = 0x267A9, with the lowest bit turned by the hash 1.
        Assert.Equal("267A8", new BundleManifest([("a", new Hash128(0, 1), [])]).CalculateVersion());
    }

    [Fact]
    public void Brackets_are_matched_and_digests_are_the_usual_ones()
    {
        Assert.Equal("{a{b}c}", MiscUtilities.GetContentInBracket("x head {a{b}c} {d}", "head", '{', '}'));
        Assert.Equal("d41d8cd98f00b204e9800998ecf8427e", MD52.GetMD5(""));
        Assert.Equal(0xd98c1dd4u, MD5.GetMD5FromString(""));
    }
}
