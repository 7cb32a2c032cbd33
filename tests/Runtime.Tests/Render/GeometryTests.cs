using System.Numerics;
using SrpEngine;

namespace Runtime.Tests.Render;

public sealed class GeometryTests : EngineTest
{
    [Fact]
    public void Circles_and_spheres_enclose_all_points_and_no_more()
    {
        var random = new Random(5);
        for (var count = 1; count < 12; count++)
        {
            var points = Enumerable.Range(0, count).Select(_ => new Vector3(random.NextSingle(), random.NextSingle(), random.NextSingle()) * 10).ToList();
            var sphere = new EnclocingSphere().GetEnclosingSphere(points);
            Assert.All(points, point => Assert.True(Vector3.Distance(point, sphere.center) <= sphere.radius + 0.01f));
            // On the smallest sphere lie at least two points.
            Assert.True(count < 2 || points.Count(point => Vector3.Distance(point, sphere.center) > sphere.radius - 0.01f) >= 2);
            var circle = EnclocingCircle.GetEnclosingCircle([.. points.Select(point => point with { Y = 0 })]);
            Assert.True(circle.radius <= sphere.radius + 0.11f);
            Assert.True(EnclocingCircle.isValidCircle(circle, [.. points.Select(point => point with { Y = 0 })]));
        }
        Assert.Equal(0.1f, EnclocingCircle.GetEnclosingCircle([Vector3.One]).radius);
        Assert.Equal(1.1f, EnclocingCircle.GetEnclosingCircle([Vector3.Zero, new Vector3(2, 0, 0)]).radius, 1e-5f);
    }

    [Fact]
    public void Samples_fill_the_rectangle_and_keep_the_minimum_distance()
    {
        RandomNumbers.Seed(1);
        var sampler = new PoissonDiskSamplingGeneric<PoissonDiskSamplingPositionData>();
        sampler.Sample();
        Assert.Equal((15, 15), (sampler.gridWidth, sampler.gridHeight));
        var points = sampler.sampleList;
        Assert.InRange(points.Count, 50, 110);
        for (var i = 0; i < points.Count; i++)
        {
            for (var j = 0; j < i; j++)
                Assert.True(Vector2.Distance(points[i].position, points[j].position) >= 1f);
        }
    }

    [Fact]
    public void Packed_values_round_trip()
    {
        Assert.Equal(65538, Packing.Pack1616To32((1, 2)));
        Assert.Equal((0xffff, 7), Packing.UnPack32To1616(Packing.Pack1616To32((-1, 7))));
        Assert.Equal(1023u + (3u << 30), Packing.PackToR10G10B10A2(new Vector4(1, 0, 0, 1)));
        Assert.Equal(new Vector4(1, 0, 0, 1), Packing.UnpackFromR10G10B10A2(1023u + (3u << 30)));
        Assert.Equal(1f, Packing.UnpackUIntToFloat(65280, 8, 8), 1e-6f);
        var normal = new Vector3(0.6f, -0.3f, 0.8f).Normalized();
        Assert.True(Packing.UnpackNormalHemiOctEncode(Packing.PackNormalHemiOctEncode(normal)).IsNear(normal));
    }
}
