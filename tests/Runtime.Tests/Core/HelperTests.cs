using System.Diagnostics;
using System.Numerics;
using System.Reflection;
using SrpEngine;

namespace Runtime.Tests.Core;

public sealed class HelperTests : RuntimeTest
{
    [Fact]
    public void Vectors_are_parsed_only_with_their_own_number_of_parts()
    {
        Assert.Equal(new Vector2(1, -2.5f), Vector2Extensions.Parse("(1, -2.5)"));
        Assert.Equal(new Vector4(1, 2, 3, 4), Vector4Extensions.Parse("(1, 2, 3, 4)"));
        Assert.Throws<FormatException>(() => Vector2Extensions.Parse("(1, 2, 3)"));
        Assert.Throws<FormatException>(() => Vector4Extensions.Parse("(1, 2, 3)"));
    }

    [Fact]
    public void A_private_field_of_a_base_class_is_listed_and_a_public_one_only_once()
    {
        var fields = typeof(Derived).GetFieldInfosIncludingBaseClasses(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic);
        Assert.Equal(["own", "shared", "hidden"], fields.Select(static field => field.Name));
        Assert.Equal([typeof(Vector3)], new[] { typeof(Vector3), typeof(int), typeof(DayOfWeek), typeof(string) }.Where(static type => type.IsStruct()));
    }

    [Fact]
    public void A_profile_file_keeps_the_finished_names_of_an_earlier_run()
    {
        foreach (var line in new[] { "town,16.5", "hills,20,3" })
        {
            var run = new QZFile();
            run.Init("frames");
            run.WriterLine(line);
        }
        var file = new QZFile();
        file.Init("frames");

        Assert.Equal(["hills", "town"], file.ReaderFinishedSet().Order());
        Assert.ThrowsAny<IOException>(() => file.Init("../user/frames"));
    }

    [Fact]
    public void Bounds_of_positions_dont_include_the_origin()
    {
        var bounds = BoundsUtility.CalcBoundsInPositions([new(1, 5, 2, 99), new(3, 4, 8, -99)]);
        Assert.Equal(Bounds.FromMinMax(new Vector3(1, 4, 2), new Vector3(3, 5, 8)), bounds);
        Assert.Equal(default, BoundsUtility.CalcBoundsInPositions([]));
    }

    [Fact]
    public void Bytes_are_reversed_within_the_width_of_their_type() =>
        Assert.Equal(((ushort)0x0201, 0x02010000u, 0x0201000000000000ul), (Endian.ReverseBytes((ushort)0x0102), Endian.ReverseBytes(0x0102u), Endian.ReverseBytes(0x0102ul)));

    [Theory]
    [InlineData(TextureFormat.RGBA32, true)]
    [InlineData(TextureFormat.RGB24, false)]
    public void A_textures_format_says_whether_it_has_alpha(TextureFormat format, bool expected) =>
        Assert.Equal(expected, new Texture2D(1, 1, format).HasAlpha());

    [Fact]
    public void The_hardware_address_is_bare_hexadecimal_and_never_the_loopbacks() =>
        Assert.Matches("^(?!0+$)([0-9A-F]{2})*$", NetworkInfo.GetMacAddress());

    [Fact]
    public void A_stopwatch_is_read_in_whole_milliseconds()
    {
        var watch = Stopwatch.StartNew();
        Thread.Sleep(2);
        watch.Stop();
        Assert.Equal((int)watch.Elapsed.TotalMilliseconds, watch.GetElapsedMilliseconds());
    }

    [Fact]
    public void Asset_identities_are_keys_by_their_names()
    {
        var known = new HashSet<AssetID>(AssetIDComparer.Default) { new("props", "gate") };
        Assert.False(known.Add(new AssetID("props", "gate")));
        Assert.True(known.Add(new AssetID("gate", "props")));
    }

    private class Base
    {
        public int shared = 1;
        private readonly int hidden = 2;

        public int Sum => shared + hidden;
    }

    private sealed class Derived : Base
    {
        public int own = 3;
    }
}
