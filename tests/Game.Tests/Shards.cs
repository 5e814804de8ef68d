using Xunit.Sdk;
using Xunit.v3;

[assembly: TestCaseOrderer(typeof(Game.Tests.Shards))]

namespace Game.Tests;

/// <summary>With ZOZI_TEST_SHARD=2/8 this process runs the third of eight shares of the tests, so that eight run side by side.</summary>
public sealed class Shards : ITestCaseOrderer
{
    public IReadOnlyCollection<T> OrderTestCases<T>(IReadOnlyCollection<T> testCases) where T : notnull, ITestCase
    {
        if (Environment.GetEnvironmentVariable("ZOZI_TEST_SHARD")?.Split('/').Select(int.Parse).ToArray() is not [int share, int shares])
            return testCases;
        return [.. testCases.OrderBy(test => test.TestCaseDisplayName, StringComparer.Ordinal)
            .Where((test, index) => (index + test.TestClassName!.Sum(letter => letter)) % shares == share)];
    }
}
