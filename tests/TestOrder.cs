using System.Security.Cryptography;
using System.Text;
using Xunit.Sdk;
using Xunit.v3;

[assembly: TestCollectionOrderer(typeof(TestOrder))]
[assembly: TestMethodOrderer(typeof(TestOrder))]
[assembly: TestCaseOrderer(typeof(TestOrder))]

namespace Testing;

/// <summary>
/// Shuffles the tests by their names and the variable <c>TEST_SEED</c> alone. The runner's own order depends on the folder of the
/// checkout, so a test that leaves state behind would fail its successors on one machine and not on another.
/// </summary>
public sealed class TestOrder : ITestCollectionOrderer, ITestMethodOrderer, ITestCaseOrderer
{
    private static readonly string? Seed = Environment.GetEnvironmentVariable("TEST_SEED");

    // Each class is a collection of its own. A collection's display name ends with an ID that is derived from the folder.
    public IReadOnlyCollection<T> OrderTestCollections<T>(IReadOnlyCollection<T> testCollections) where T : ITestCollection =>
        Shuffled(testCollections, static collection => collection.TestCollectionDisplayName.Split(" (id: ")[0]);

    public IReadOnlyCollection<T?> OrderTestMethods<T>(IReadOnlyCollection<T?> testMethods) where T : ITestMethod =>
        Shuffled(testMethods, static method => method?.MethodName);

    public IReadOnlyCollection<T> OrderTestCases<T>(IReadOnlyCollection<T> testCases) where T : ITestCase =>
        Shuffled(testCases, static testCase => testCase.TestCaseDisplayName);

    private static T[] Shuffled<T>(IEnumerable<T> items, Func<T, string?> nameOf) =>
        [.. items.OrderBy(item => BitConverter.ToUInt64(SHA256.HashData(Encoding.UTF8.GetBytes($"{Seed}/{nameOf(item)}"))))];
}
